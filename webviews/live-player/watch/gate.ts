import { computed, shallowReactive, shallowRef, watch } from 'vue'
import { roundSeconds } from '@/utils/watchSeconds'
import { createTimerSlot, type Clock } from '../../shared/clock'
import type { WatchTime } from './watchTime'

const UI_TICK_MS = 1000

type Counting = Pick<WatchTime, 'getCurrentWatchSeconds' | 'flushWatchTimeAccumulation' | 'startAudienceWatchIntervals'>

export type WatchGate = ReturnType<typeof createWatchGate>

/**
 * Compares watch thresholds with the seconds watched. Every call gives the current figure. Templates and computed
 * values that call it update every second while a popup registered with `tickWhile` shows.
 */
export function createWatchGate(watchTime: Counting, clock: Clock) {
  const uiTick = createTimerSlot(clock)
  const revision = shallowRef(0)
  const popups = shallowReactive<(() => boolean)[]>([])
  const visiblePopups = computed(() => popups.filter((isVisible) => isVisible()).length)

  function getCurrentWatchSeconds() {
    void revision.value
    return watchTime.getCurrentWatchSeconds()
  }

  /** The whole seconds still to watch; 0 when the threshold is met or there is none. */
  const secondsLeft = (threshold: number) => Math.max(0, Math.ceil(roundSeconds(threshold - getCurrentWatchSeconds())))

  function refresh() {
    watchTime.flushWatchTimeAccumulation()
    revision.value++
  }

  function syncWatchUiTickForPopups() {
    refresh()
    if (visiblePopups.value === 0) return uiTick.stop()
    watchTime.startAudienceWatchIntervals()
    if (!uiTick.isRunning()) uiTick.every(UI_TICK_MS, refresh)
  }

  watch(visiblePopups, syncWatchUiTickForPopups)

  return {
    getCurrentWatchSeconds,
    secondsLeft,
    isMet: (threshold: number) => secondsLeft(threshold) === 0,
    tickWhile: (isVisible: () => boolean) => void popups.push(isVisible),
    refresh,
    syncWatchUiTickForPopups,
    suspend: uiTick.stop,
  }
}
