import { onScopeDispose } from 'vue'
import type { LiveRoomInfo } from '@/api/types/live'
import { hideLoading, showLoading } from '@/platform/feedback'
import { createLatest, sleep } from '@/utils/async'
import { liveStatusOf } from '@/utils/liveRoom'
import { logFailure } from '@/features/live/room/log'
import { fetchRoomRecord } from '@/features/live/room/roomRequests'

const ATTEMPTS = 5
const ATTEMPT_EVERY_MS = 3000

/** Waits for the live to start: a broadcaster may enter before the server has seen their encoder's stream. */
export function useWatchOnlyPoll(bindId: string) {
  const latest = createLatest()
  let polling = false

  function stop() {
    latest.cancel()
    if (polling) hideLoading()
    polling = false
  }

  /** Resolves with the room's record once it is no longer a draft, or with undefined when the poll ends first. */
  async function pollWatchOnlyDraftStatus(): Promise<LiveRoomInfo | undefined> {
    const isCurrent = latest.begin()
    polling = true
    let started: LiveRoomInfo | undefined
    for (let left = ATTEMPTS; left > 0 && !started && isCurrent(); left--) {
      // Shown again at every poll, because each answer hides the overlay.
      showLoading('开播中…')
      await sleep(ATTEMPT_EVERY_MS)
      if (!isCurrent()) break
      const record = await fetchRoomRecord(bindId, { noMessage: true }).catch(logFailure('watch-only poll'))
      if (record?.status && liveStatusOf(record.status) !== 'draft') started = record
    }
    if (!isCurrent()) return undefined
    stop()
    return started
  }

  onScopeDispose(stop)
  return { pollWatchOnlyDraftStatus, stop }
}
