import { ref, watch } from 'vue'
import type { ImMessage } from '@/api/types/im'
import { usePageHide, usePageShow } from '@/composables/usePageShow'
import { usePageTimer } from '@/composables/usePageTimer'
import { toast } from '@/platform/feedback'
import { useWukongImStore } from '@/store/wukongIm'
import { ChannelType, isSameChannel } from '@/utils/imMessage'
import { isReceipt, lineOfLiveMessage } from './chatLine'
import { log } from './log'
import type { Parties } from './parties'
import type { Timeline } from './timeline'
import type { History } from './useHistory'

const JOIN_DELAY_MS = 300
/** On a cold start the connection is still on its way, which is no failure yet. */
const CONNECT_GRACE_MS = 3000
const READ_MARK_DELAY_MS = 1000

/**
 * Follows the peer's channel. The store holds one channel at a time and only its latest messages,
 * so lines are copied into the timeline. After a time in which none could arrive, the history is loaded again.
 */
export function useLiveLines(
  { peer, isOwn }: Parties,
  timeline: Timeline,
  history: History,
  markRead: (delayMs: number) => void,
) {
  const im = useWukongImStore()
  const channel = { channelID: peer.channelId, channelType: ChannelType.person }
  const pageTimer = usePageTimer()
  const seen = new WeakSet<ImMessage>()
  const shown = ref(true)
  const deliveredBeforeOpening = im.deliveryCount(peer.channelId)
  let started = false
  let joined = false
  /** The connection has been down since the history was fetched. */
  let wasOffline = !im.wukongImConnected

  async function join() {
    try {
      await im.joinChannel(channel)
      joined = true
      await im.clearConversationUnread(channel)
    } catch (error) {
      log.error('进入会话失败', error)
      toast('进入会话失败')
    }
  }

  async function follow() {
    if (!started || !shown.value) return
    const isFollowing = joined && isSameChannel(im.currentChannel, channel)
    // Messages may have been missed: while offline, between the history request and the first join, or while another
    // channel was current. And the last load may have failed.
    const hasMissed = joined
      ? !isFollowing || history.failed
      : im.deliveryCount(peer.channelId) > deliveredBeforeOpening
    const hasGap = wasOffline || hasMissed
    if (!isFollowing) await join()
    if (!hasGap || !im.wukongImConnected) return
    wasOffline = false
    void history.loadNewest()
  }

  function take(message: ImMessage) {
    if (seen.has(message) || !isSameChannel(message.channel, channel)) return
    seen.add(message)
    const line = lineOfLiveMessage(message, isOwn(message.fromUID))
    timeline.addLive(line)
    // Never mark a read receipt as read: the two phones would exchange receipts for ever.
    if (line.flow === 'in' && !isReceipt(line)) markRead(READ_MARK_DELAY_MS)
  }

  function start() {
    pageTimer.after(JOIN_DELAY_MS, () => {
      started = true
      if (im.wukongImConnected) void follow()
      else pageTimer.after(CONNECT_GRACE_MS, () => joined || follow())
    })
  }

  usePageShow(() => (shown.value = true))
  usePageHide(() => (shown.value = false))
  watch(
    () => shown.value && im.wukongImConnected,
    (canListen) => canListen && follow(),
  )
  watch(
    () => im.wukongImConnected,
    (connected) => (wasOffline ||= !connected),
  )
  watch(
    () => im.messageList,
    (messages) => joined && messages.forEach(take),
  )

  return { start }
}
