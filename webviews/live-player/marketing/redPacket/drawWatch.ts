import { computed, ref, type Ref } from 'vue'
import { createLatest } from '@/utils/async'
import { createTimerSlot, type Clock } from '../../../shared/clock'
import { getLiveRedPacketDetailSnapshot, type LiveRedPacketDetail } from './detail'

const TICK_MS = 1000
const AFTER_DEADLINE_MS = 1000
const LIVE_RED_PACKET_DETAIL_RETRY_MAX = 4
const LIVE_RED_PACKET_DETAIL_RETRY_DELAY_MS = 4000

interface DrawWatchParts {
  clock: Clock
  detail: Ref<LiveRedPacketDetail | undefined>
  hasSignedUp(): boolean
  fetchSilently(): Promise<LiveRedPacketDetail | undefined>
  /** The result has not come with the last retry either. */
  onGivenUp(): void
}

/** Counts down to a packet's deadline, and asks for the draw's result until the server has it. */
export function createDrawWatch({ clock, detail, hasSignedUp, fetchSilently, onGivenUp }: DrawWatchParts) {
  const ticker = createTimerSlot(clock)
  const afterDeadline = createTimerSlot(clock)
  const retry = createTimerSlot(clock)
  const refreshes = createLatest()
  const now = ref(clock.now())
  let hasAskedAfterDeadline = false

  /** Undefined unless the packet waits for an automatic draw at a known time. */
  const remainSec = computed(() => {
    const { isIssued, drawType, drawAtMs } = detail.value ?? {}
    if (!isIssued || drawType !== 'auto' || !drawAtMs) return undefined
    return Math.max(0, Math.ceil((drawAtMs - now.value) / 1000))
  })

  function tick() {
    now.value = clock.now()
    if (remainSec.value) return
    ticker.stop()
    if (remainSec.value === undefined || !hasSignedUp() || hasAskedAfterDeadline) return
    hasAskedAfterDeadline = true
    afterDeadline.after(AFTER_DEADLINE_MS, refreshDetail)
  }

  /** A running ticker is left alone: restarted often enough, it would never fire. */
  function startDrawCountdownTimer() {
    now.value = clock.now()
    if (remainSec.value !== undefined && !ticker.isRunning()) ticker.every(TICK_MS, tick)
  }

  function stop() {
    for (const timer of [ticker, afterDeadline, retry]) timer.stop()
    refreshes.cancel()
  }

  function refreshDetail() {
    stop()
    const isCurrent = refreshes.begin()
    const before = detail.value && getLiveRedPacketDetailSnapshot(detail.value)

    async function attempt(retriesLeft: number) {
      const fresh = await fetchSilently()
      // At the draw all viewers ask in the same second, so some get no answer, and others one from before the draw.
      const isNews = fresh && (before ? getLiveRedPacketDetailSnapshot(fresh) !== before : fresh.isDrawn)
      if (!isCurrent() || isNews) return
      if (retriesLeft === 0) return onGivenUp()
      retry.after(LIVE_RED_PACKET_DETAIL_RETRY_DELAY_MS, () => attempt(retriesLeft - 1))
    }
    void attempt(LIVE_RED_PACKET_DETAIL_RETRY_MAX)
  }

  return { remainSec, startDrawCountdownTimer, refreshDetail, stop }
}
