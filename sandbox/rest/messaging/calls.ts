/*
 * Sets up voice and video calls between a customer-service account and another account. A call is
 * a channel opened by openCallRoom, which both sides then join with a token issued for that
 * channel and their uid. The request opens a channel for a call the app places itself, while the
 * control rings an account from outside by sending it an invite as a chat message.
 */
import { buildCallInvite, type CallType } from '@/utils/callSignal'
import { MessageType } from '@/utils/imMessage'
import { toImUid } from '@/utils/imUid'
import { asNumber } from '@/utils/loose'
import { notFound } from '../../core/answers'
import { control, oneOf } from '../../core/controls'
import { on } from '../../core/rest'
import { postToPerson, profileOf, userOfImUid } from '../../im'
import { issueRtcToken, openCallRoom } from '../../media/callRooms'
import { anAccount, userOf, type Account } from '../../seed/account/users'

on('createSessionRoom', ({ params, user }) => {
  const calleeUid = toImUid(params.union_id)
  const callee = profileOf(calleeUid) ?? notFound('对方账号不存在')
  return {
    // Nobody can sign in as a guest, so a stand-in picks up.
    channel_name: openCallRoom({ hasStandIn: !userOfImUid(calleeUid) }),
    customer_service_uid: user.phone_user_id,
    wechat_user_uid: callee.wechat_user_id,
  }
})

// The token is bound to both the channel and the numeric uid, so it has to be asked for after the
// channel exists.
on('getSessionToken', ({ params }) => ({ token: issueRtcToken(params.channel_name, asNumber(params.uid)) }))

export const ringUp = control(
  'messaging/call-ring',
  'Call an account; once it picks up, a stand-in plays its own sound and picture back',
  {
    from: anAccount('From', 'service'),
    to: anAccount('To'),
    callType: oneOf<CallType>('Kind', () => [
      ['voice', 'voice'],
      ['video', 'video'],
    ]),
  },
  ({ from, to, callType }: { from: Account; to: Account; callType?: CallType }) => {
    const [caller, callee] = [userOf(from), userOf(to)]
    const content = buildCallInvite({
      callType,
      nickName: caller.nick_name,
      avatar: caller.head_img_url,
      channel_name: openCallRoom({ hasStandIn: true }),
      customer_service_uid: caller.phone_user_id,
      wechat_user_uid: callee.wechat_user_id,
    })
    postToPerson(callee, { type: MessageType.callSignal, content }, { from: caller })
  },
)
