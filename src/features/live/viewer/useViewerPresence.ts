/*
 * Ties the watch reporter, the chat channel and the page's polls to the current opening and to
 * whether the page is on screen. A new opening joins the channel and, where the host reports,
 * starts a reporter; losing the opening ends both. Hiding the page stops the reporter but keeps
 * it, so that coming back can resume it.
 */
import { onScopeDispose, watch } from 'vue'
import type { LiveChatBatch } from '@/api/types/liveChat'
import { usePageHide, usePageReturn } from '@/composables/usePageShow'
import { useSilenced } from '@/composables/useSilenced'
import { usePageTimer } from '@/composables/usePageTimer'
import { toWire } from '@/utils/bridge'
import { useRoomChannel } from '@/features/live/room/useRoomChannel'
import { isViewerLiveManager } from '@/features/live/room/viewer'
import type { HostedRoom } from './room'
import { createShellWatchReporter } from './shellWatch'
import type { LiveBridge } from './useLiveBridge'
import type { ViewerOpening } from './useRoomLoader'
import type { WatchReporter } from './watchReporter'

const AFTER_SHOW_MS = 80

/** A viewer is in the room only while it is on screen: watch time, chat and the page's polls pause when it is not. */
export function useViewerPresence(
  bridge: LiveBridge,
  opening: () => ViewerOpening | undefined,
  mayShow: () => boolean,
) {
  const timers = usePageTimer()
  const silenced = useSilenced()
  const channel = useRoomChannel(deliver, { onRejoined: () => bridge.call('__livePlayerRejoined') })
  let reporter: WatchReporter | undefined
  let hidden = false

  const joinChannel = (room: HostedRoom) =>
    channel.joinLiveRoomChannel({ ...room, managerView: isViewerLiveManager(room.managers) })

  function deliver(batch: LiveChatBatch) {
    bridge.call('__liveChatDeliver', toWire(batch))
    // The page tells a blacklisted viewer; the refusal of the next report would cover that.
    const isBlacklisted = batch.messages.some(({ liveSelfApply }) => liveSelfApply?.kind === 'im_blacklisted')
    if (isBlacklisted && !batch.replace) endReports()
  }

  function endReports() {
    reporter?.stop()
    // Stopping alone would not be enough: comeBack resumes whatever reporter is still held here,
    // and would restart that of a blacklisted viewer.
    reporter = undefined
  }

  function open({ room, standing }: ViewerOpening) {
    const syncPage = (seconds: number) => bridge.call('__livePlayerSyncWatchTime', seconds)
    // One opening can replace another without a close between them, and a reporter that was merely
    // overwritten could no longer be stopped.
    endReports()
    reporter = standing.hostReports ? createShellWatchReporter(room, standing.watchTime, syncPage) : undefined
    reporter?.start()
    joinChannel(room)
  }

  function close() {
    endReports()
    channel.leaveLiveRoomChannel()
  }

  function pausePage() {
    bridge.call('liveUiMp.stopLikeCountPoll')
    bridge.call('__livePlayerTeardownWatch', true)
  }

  function resumePage() {
    timers.after(AFTER_SHOW_MS, () => {
      bridge.call('__livePlayerPullLotteryOngoing', 'onShow')
      bridge.call('__livePlayerPullPinComment', 'onShow')
    })
    bridge.call('__livePlayerPullOnScreenQuote', 'onShow-resume')
    bridge.call('liveUiMp.startLikeCountPoll')
    bridge.call('__livePlayerResumeWatch')
  }

  function leave() {
    if (opening()) pausePage()
    // Runs on hiding and again when the scope is disposed. Hiding asks for the final report; a
    // disposal while still hidden passes false, so that it is not asked for twice.
    reporter?.stop({ finalReport: !hidden })
    channel.leaveLiveRoomChannel()
    hidden = true
  }

  function comeBack() {
    hidden = false
    const room = opening()?.room
    // The viewer's right to be here is checked again, as the sign-in may have changed while the
    // page was away.
    if (!room || !mayShow()) return
    joinChannel(room)
    resumePage()
    reporter?.resume()
  }

  // Runs after the render, when the web view of the previous opening has been removed.
  watch(opening, (next) => (next ? open(next) : close()), { flush: 'post' })
  // Watches the opening as well, so that the page of a new opening is told the current state and
  // not just the next change.
  watch([opening, silenced], () => bridge.call('__livePlayerSetCalling', silenced.value), { flush: 'post' })
  usePageHide(leave)
  usePageReturn(comeBack)
  onScopeDispose(leave)

  return { sendText: channel.sendText }
}
