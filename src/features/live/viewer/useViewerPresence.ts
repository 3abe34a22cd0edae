import { onScopeDispose, watch } from 'vue'
import { usePageHide, usePageReturn } from '@/composables/usePageShow'
import { usePageTimer } from '@/composables/usePageTimer'
import { toWire } from '@/utils/bridge'
import { createRoomChannel } from '@/features/live/room/roomChannel'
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
  const channel = createRoomChannel((batch) => bridge.call('__liveChatDeliver', toWire(batch)))
  let reporter: WatchReporter | undefined
  let hidden = false

  const joinChannel = (room: HostedRoom) => void channel.joinLiveRoomChannel(room, isViewerLiveManager(room.managers))

  function open({ room, standing }: ViewerOpening) {
    const syncPage = (seconds: number) => bridge.call('__livePlayerSyncWatchTime', seconds)
    reporter?.stop()
    reporter = standing.hostReports ? createShellWatchReporter(room, standing.watchTime ?? 0, syncPage) : undefined
    reporter?.start()
    joinChannel(room)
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

  function leave({ forGood }: { forGood: boolean }) {
    if (opening()) pausePage()
    reporter?.stop({ finalReport: !hidden })
    channel.leaveLiveRoomChannel({ forGood })
    hidden = true
  }

  function comeBack() {
    hidden = false
    const room = opening()?.room
    if (!room || !mayShow()) return
    joinChannel(room)
    resumePage()
    reporter?.resume()
  }

  // Runs after the render, when the web view of the previous opening has been removed.
  watch(opening, (next) => next && open(next), { flush: 'post' })
  usePageHide(() => leave({ forGood: false }))
  usePageReturn(comeBack)
  onScopeDispose(() => leave({ forGood: true }))
}
