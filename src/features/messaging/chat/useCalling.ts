/*
 * Starts a voice or video call from a chat. A call first passes the checks for missing ids, then
 * asks the server for a room, and only with a usable room does the invite go to the peer as an
 * ordinary direct message while the call page opens. Refusals and failures end in a toast, so
 * callers need not handle them.
 */
import type { CallRoom } from '@/api/types/call'
import { apiRequest } from '@/common/request'
import { toast } from '@/platform/feedback'
import { userHasLeft, whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { useVoiceCallStore } from '@/store/voiceCall'
import { buildCallInvite, type CallType } from '@/utils/callSignal'
import { MessageType } from '@/utils/imMessage'
import { asRecord, firstText } from '@/utils/loose'
import { log } from './log'
import type { Parties } from './parties'
import { sendDirect } from './sendDirect'

/** Returns the function that calls the peer: it asks for a room, sends the invite and opens the call page. */
export function useCalling(parties: Parties) {
  const { self, peer, ownUid } = parties
  const call = useVoiceCallStore()

  // Returns the first reason against the call, or undefined. The order decides the text: a peer
  // lacking both channelId and unionId gives the general one, not the one about the account.
  function obstacleTo(callType: CallType, userId: string) {
    if (call.isCallOpen) return '您正在通话中'
    if (!peer.channelId || !ownUid()) return callType === 'video' ? '暂无法发起视频' : '暂无法发起语音'
    if (!peer.unionId) return '缺少对方账号信息'
    return userId ? undefined : '缺少当前用户ID'
  }

  async function invite(room: CallRoom, callType: CallType) {
    const user = useUserStore().userInfo
    // Read when the invite goes out, by which time the history may have filled in the nickname.
    const nickName = firstText(self.nickname, user?.nickname, user?.nick_name)
    const content = buildCallInvite({ ...room, nickName, avatar: self.avatar, callType })
    await sendDirect(parties, { type: MessageType.callSignal, content })
  }

  // What the call page gets. A voice call is the default there, so callMode is 'video' or left
  // undefined.
  const callerQuery = (room: CallRoom, callType: CallType) => ({
    role: 'caller',
    channelId: peer.channelId,
    peerName: peer.nickname || peer.name,
    selfUid: ownUid(),
    unionId: peer.unionId,
    channel_name: room.channel_name,
    channelUid: room.customer_service_uid ?? '',
    peerAvatar: peer.avatar || undefined,
    callMode: callType === 'video' ? callType : undefined,
  })

  async function begin(callType: CallType, user_id: string) {
    try {
      // The peer may be calling at the same moment, and the page for that call may still be opening.
      const asked = apiRequest('createSessionRoom', { user_id, union_id: peer.unionId }).finally(() => call.opening)
      const answer = await whileHere(asked)
      // The room may come under data or be the answer itself.
      const room: CallRoom = asRecord(answer.data ?? answer)
      if (!room.wechat_user_uid || !room.channel_name) return toast('创建通话房间失败')
      // The invite is an argument, so its request is already on its way when openCallPage runs,
      // which receives the promise and not the result.
      const opens = call.openCallPage(callerQuery(room, callType), invite(room, callType))
      if (!(await whileHere(opens))) toast('发起失败')
    } catch (error) {
      // Leaving the chat rejects the wait too. That is no failed call, so it is neither logged nor
      // shown.
      if (userHasLeft(error)) return
      log.error('发起通话失败', error)
      toast('发起失败')
    }
  }

  return async function startCall(callType: CallType) {
    const user_id = firstText(useUserStore().userInfo?.phone_user_id)
    const obstacle = obstacleTo(callType, user_id)
    if (obstacle) return toast(obstacle)
    await withLoading(() => begin(callType, user_id), '发起中…')
  }
}
