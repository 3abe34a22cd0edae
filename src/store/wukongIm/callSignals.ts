import type { ImMessage } from '@/api/types/im'
import { emit } from '@/platform/events'
import { END_TEXTS, isCallEndText, parseCallInvite } from '@/utils/callSignal'
import { ChannelType, imMessageKey, MessageType, readContent } from '@/utils/imMessage'
import { sameImUid, SYSTEM_UID, unionIdOfChannel, withoutImPrefix } from '@/utils/imUid'
import { isUserHeld } from '@/platform/leadAway'

/** The first load of the web app does without calls. */
export const loadCallStore = async () => (await import('../voiceCall')).useVoiceCallStore()

type CallStore = Awaited<ReturnType<typeof loadCallStore>>

function endOpenCall(call: CallStore, channelId: string, text: string) {
  if (!call.isCallOpen || unionIdOfChannel(call.activeChannelId) !== unionIdOfChannel(channelId)) return
  emit('voiceCallRemoteEnded', { reason: text === END_TEXTS.busy ? 'busy' : 'end' })
}

const handled = new Set<string>()

/** A message may be delivered twice. The caller of the open call would then be told that the user is busy. */
function isRepeat(message: ImMessage, selfUid: string) {
  const key = imMessageKey(message)
  const signal = [selfUid, message.channel?.channelID, key].join()
  const repeated = key !== undefined && handled.has(signal)
  handled.add(signal)
  return repeated
}

/** Acts on a peer's invite or end signal, and ignores every other message. */
export async function routeCallSignal(message: ImMessage, selfUid: string) {
  const { fromUID, channel } = message
  const { type, text } = readContent(message)
  if (type !== MessageType.callSignal || !fromUID || sameImUid(fromUID, selfUid)) return
  // An invite sent to a live room would ring on every viewer's phone.
  if (!channel || channel.channelID === SYSTEM_UID || channel.channelType === ChannelType.group) return
  if (isRepeat(message, selfUid)) return

  const call = await loadCallStore()
  while (call.opening) await call.opening
  if (isCallEndText(text.trim())) return endOpenCall(call, channel.channelID, text.trim())

  const { isInvite, callType, nick, avatar, ...room } = parseCallInvite(text)
  if (!isInvite) return
  const peerUnionId = withoutImPrefix(fromUID)
  // In another call, or on air: the live's viewers would listen, since both would use the microphone.
  if (isUserHeld()) return call.sendEndSignal({ unionId: peerUnionId, reason: 'busy' })
  await call.handleIncomingInvite({
    ...room,
    channelId: channel.channelID,
    selfUid,
    peerUnionId,
    peerName: nick,
    peerAvatar: avatar,
    callMode: callType,
  })
}
