import { reactive, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { hasToken } from '@/common/request/tokens'
import { watchSession } from '@/common/session'
import { useVideoProgressStore, videoProgressKey } from '@/store/videoProgress'
import { ignoreApiError } from '@/utils/failure'
import { asNumber } from '@/utils/loose'
import { roundSeconds } from '@/utils/watchSeconds'
import type { Course } from './course'

export type Progress = ReturnType<typeof useProgress>

/** Where the user left off: on the phone, else on the server. */
export function useProgress({ id, periodId, params, rules }: Course) {
  const store = useVideoProgressStore()
  const key = { videoId: id, periodId: rules.savesPerPeriod ? periodId : '' }
  const status = ref<'pending' | 'restored' | 'failed'>('pending')
  const accountHasLeft = watchSession()

  const stored = () => store.getVideoProgressById(videoProgressKey(key.videoId, key.periodId))

  /**
   * Saves nothing before the restore: a watch time counted from 0 would mask the server's from then on. A guest's would
   * do the same to whoever signs in next.
   */
  function save(progress: number, watchTime: number) {
    if (!id || status.value !== 'restored' || !hasToken() || accountHasLeft()) return
    void store.setVideoProgress({ ...key, progress, watchTime })
  }

  /** Nobody resumes further into a video than they have watched. */
  const earned = (progress: number, watchTime: number) =>
    rules.hasSafeguards ? Math.min(progress, watchTime) : progress

  function fromPhone() {
    const entry = stored()
    if (!entry) return undefined
    const progress = earned(asNumber(entry.progress), asNumber(entry.watchTime))
    // A room that was only looked into leaves an entry of no progress. The student may have watched elsewhere since.
    if (rules.hasSafeguards && !(progress > 0)) return undefined
    // Lower the stored entry too, or the next reports would seem to go backwards and be dropped.
    entry.progress = progress
    status.value = 'restored'
    return { position: entry.progress, watched: roundSeconds(asNumber(entry.watchTime)) }
  }

  async function fromServer() {
    const { data } = await apiRequest('progressLive', params)
    const watched = roundSeconds(asNumber(data?.watch_time))
    const position = Math.max(earned(asNumber(data?.progress), watched), 0) || rules.firstSecond
    status.value = 'restored'
    save(position, watched)
    return { position, watched }
  }

  /** Resolves with undefined when the server fails. */
  async function restore() {
    status.value = 'pending'
    try {
      return fromPhone() ?? (await fromServer())
    } catch (error) {
      status.value = 'failed'
      return ignoreApiError(error)
    }
  }

  return reactive({ status, stored, save, restore, clear: () => void store.clearVideoProgress(key) })
}
