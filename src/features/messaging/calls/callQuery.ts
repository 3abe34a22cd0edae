/*
 * Turns the query of a call page into one `Call` object. For an incoming call `nameCaller` can
 * overwrite its name and picture in place, and `fetchRtcQuery` trades the room and the user id for
 * a token and builds the query with which the call is run.
 */
import type { RtcCallPageQuery } from '@/api/types/call'
import { apiRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { useWukongImStore } from '@/store/wukongIm'
import { toImUid } from '@/utils/imUid'
import { asNumber, asRecord, firstText } from '@/utils/loose'

type CallQueryKey =
  | 'incoming'
  | 'channelId'
  | 'peerName'
  | 'peerAvatar'
  | 'unionId'
  | 'peerUnionId'
  | 'channel_name'
  | 'channelUid'
  | 'callMode'

export type Call = ReturnType<typeof readCallQuery>

/**
 * Anything but `incoming=1` makes an outgoing call, even a missing value. The peer's id then comes
 * from `unionId`, otherwise from `peerUnionId`.
 */
export function readCallQuery(query: Partial<Record<CallQueryKey, string>>) {
  const isCaller = query.incoming !== '1'
  const isVideo = query.callMode === 'video'
  return {
    isCaller,
    isVideo,
    /** The word for this call in texts. */
    kind: isVideo ? '视频' : '语音',
    channelId: query.channelId ?? '',
    peerName: query.peerName || '对方',
    peerAvatar: firstText(query.peerAvatar),
    peerUnionId: firstText(isCaller ? query.unionId : query.peerUnionId),
    rtcChannel: firstText(query.channel_name, query.channelUid),
    /** Without it there is no room to join. */
    rtcUserId: firstText(query.channelUid),
  }
}

/** The name and the picture in an invitation are the caller's own words, and could be anyone's: the server's replace them. */
export async function nameCaller(call: Call) {
  if (call.isCaller) return
  const { nick_name, avatar = '' } = await useWukongImStore().findSender(toImUid(call.peerUnionId))
  // An empty avatar replaces the invitation's too, so that the server's name does not stand beside
  // a picture from elsewhere. Without a name both stay.
  if (nick_name) Object.assign(call, { peerName: nick_name, peerAvatar: avatar })
}

/**
 * Peels off up to two `data` wrappers: `{ data: { data: { rtc_token: 't' } } }` gives 't', and so
 * does `{ data: 't' }`.
 */
export function readRtcToken(answer: unknown) {
  const outer = asRecord(answer).data ?? answer
  const inner = asRecord(outer).data ?? outer
  const { token, rtc_token, rtcToken, access_token } = asRecord(inner)
  return typeof inner === 'string' ? inner : firstText(token, rtc_token, rtcToken, access_token)
}

/**
 * Copies the name and the picture as they are once the token is there; a later `nameCaller` does
 * not reach the result.
 */
export async function fetchRtcQuery(call: Call): Promise<RtcCallPageQuery> {
  const answer = await apiRequest('getSessionToken', { channel_name: call.rtcChannel, uid: asNumber(call.rtcUserId) })
  return {
    appId: settings.rtcAppId,
    channel: call.rtcChannel,
    uid: call.rtcUserId,
    token: readRtcToken(answer),
    peerName: call.peerName,
    peerAvatar: call.peerAvatar || undefined,
    callMode: call.isVideo ? 'video' : undefined,
  }
}
