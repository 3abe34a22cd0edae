import { isRefusal } from '@/utils/failure'
import { createTimerSlot, type Clock } from '../../shared/clock'
import type { RoomState } from '../room/state'
import { retryPause } from './retryPause'

const DEBOUNCE_MS = 120
const RETRY_DELAYS_MS = [600, 1500]

interface EntryLoaderOptions {
  load(): Promise<unknown>
  onError(source: string, error: unknown): void
  /** Also retry when a later load hangs, not only the page's first. */
  retryEveryLoad?: boolean
}

/**
 * Debounces the many triggers around entering a room into one load, and retries twice while no load has finished. A load
 * that gets no answer is repeated until one does, since the next trigger may be far away.
 */
export function createEntryLoader(
  { room, clock }: { room: RoomState; clock: Clock },
  { load, onError, retryEveryLoad }: EntryLoaderOptions,
) {
  const debounce = createTimerSlot(clock)
  let retries: (() => void)[] = []
  let settled = false
  let failures = 0

  const cancelRetries = () => retries.forEach((cancel) => cancel())

  async function run(source: string) {
    if (retryEveryLoad) settled = false
    try {
      await load()
      failures = 0
    } catch (error) {
      onError(source, error)
      failures++
      if (!isRefusal(error) && !debounce.isRunning()) debounce.after(retryPause(failures), () => run('after-failure'))
    }
    settled = true
    cancelRetries()
  }

  function fetchOnEnter(source = 'unknown') {
    if (room.liveId) debounce.after(DEBOUNCE_MS, () => run(source))
  }

  function armRetries() {
    cancelRetries()
    if (!room.isLiveSession) return
    retries = RETRY_DELAYS_MS.map((ms) => clock.after(ms, () => settled || fetchOnEnter(`auto-retry-${ms}`)))
  }

  return { fetchOnEnter, armRetries }
}
