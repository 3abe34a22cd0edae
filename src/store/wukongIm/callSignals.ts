import type { ImMessage } from '@/api/types/im'
import { emit } from '@/platform/events'
import { sleep } from '@/utils/async'
import { END_TEXTS, isCallEndText, parseCallInvite } from '@/utils/callSignal'
import { ChannelType, imMessageKey, MessageType, readContent } from '@/utils/imMessage'
import { sameImUid, SYSTEM_UID, unionIdOfChannel, withoutImPrefix } from '@/utils/imUid'
import { isUserHeld } from '@/platform/leadAway'
import { useVoiceCallStore } from '../voiceCall'
import type { Senders } from './senders'

/** A slow server must not keep a call from ringing. */
const LONGEST_NAMING_MS = 2000

function endOpenCall(channelId: string, text: string) {
  const call = useVoiceCallStore()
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
export async function routeCallSignal(message: ImMessage, selfUid: string, { findSender, cachedSender }: Senders) {
  const { fromUID, channel } = message
  const { type, text } = readContent(message)
  if (type !== MessageType.callSignal || !fromUID || sameImUid(fromUID, selfUid)) return
  // An invite sent to a live room would ring on every viewer's phone.
  if (!channel || channel.channelID === SYSTEM_UID || channel.channelType === ChannelType.group) return
  if (isRepeat(message, selfUid)) return

  // The name and the picture in an invite are the caller's own words, and could be anyone's.
  await Promise.race([findSender(fromUID), sleep(LONGEST_NAMING_MS)])
  const call = useVoiceCallStore()
  while (call.opening) await call.opening
  if (isCallEndText(text.trim())) return endOpenCall(channel.channelID, text.trim())

  const { isInvite, callType, ...room } = parseCallInvite(text)
  if (!isInvite) return
  const peerUnionId = withoutImPrefix(fromUID)
  // In another call, or on air: the live's viewers would listen, since both would use the microphone.
  if (isUserHeld()) return call.sendEndSignal({ unionId: peerUnionId, reason: 'busy' })
  const { nick_name, avatar } = cachedSender(fromUID)
  await call.handleIncomingInvite({
    ...room,
    channelId: channel.channelID,
    selfUid,
    peerUnionId,
    peerName: nick_name,
    peerAvatar: avatar,
    callMode: callType,
  })
}
