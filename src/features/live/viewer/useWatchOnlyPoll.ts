import { onScopeDispose } from 'vue'
import type { LiveRoomInfo } from '@/api/types/live'
import { usePageHide } from '@/composables/usePageShow'
import { withLoading } from '@/platform/withLoading'
import { createLatest, ignore, sleep } from '@/utils/async'
import { liveStatusOf } from '@/utils/liveRoom'
import { logFailure } from '@/features/live/room/log'
import { fetchRoomRecord } from '@/features/live/room/roomRequests'

const ATTEMPTS = 5
const ATTEMPT_EVERY_MS = 3000

/** Waits for the live to start: a broadcaster may enter before the server has seen their encoder's stream. */
export function useWatchOnlyPoll(bindId: string) {
  const latest = createLatest()
  let uncover: () => void = ignore

  function stop() {
    latest.cancel()
    uncover()
  }

  async function findStarted(isCurrent: () => boolean): Promise<LiveRoomInfo | undefined> {
    for (let left = ATTEMPTS; left > 0; left--) {
      await sleep(ATTEMPT_EVERY_MS)
      if (!isCurrent()) return undefined
      const record = await fetchRoomRecord(bindId, { noMessage: true }).catch(logFailure('watch-only poll'))
      if (!isCurrent()) return undefined
      if (record?.status && liveStatusOf(record.status) !== 'draft') return record
    }
    return undefined
  }

  /** Resolves with the room's record once it is no longer a draft, or with undefined when the poll ends first. */
  function pollWatchOnlyDraftStatus() {
    const started = findStarted(latest.begin())
    const uncovered = new Promise<void>((resolve) => (uncover = resolve))
    void withLoading(() => Promise.race([started, uncovered]), '开播中…')
    return started
  }

  onScopeDispose(stop)
  // Whoever looks elsewhere waits no longer, but the poll goes on.
  usePageHide(() => uncover())
  return { pollWatchOnlyDraftStatus, stop }
}
