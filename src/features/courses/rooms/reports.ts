import { getCurrentScope } from 'vue'
import { apiRequest } from '@/common/request'
import { alert } from '@/platform/feedback'
import { isTimeout } from '@/platform/http'
import { ApiError, failureText, hasCode } from '@/utils/failure'
import { NO_WATCH_PERMISSION } from '@/utils/liveRoom'
import { PERIODIC_LIVE_MIN_MS } from '@/utils/watchSeconds'
import type { Course } from './course'
import { log } from './log'
import type { Progress } from './progress'
import type { Video } from './video'

const TIMEOUTS_UNTIL_PAUSE = 4

const isReportTimeout = (error: ApiError) => isTimeout(error) || /超时|timeout/i.test(error.msg || error.message)

/** Tells the server the position and the watch time. A report that a guard stops is dropped, not queued. */
export function createReports(course: Course, video: Video, progress: Progress) {
  const { rules } = course
  const scope = getCurrentScope()
  let isInFlight = false
  let lastSentAt = 0
  let mayGoBackwards = false
  let timeouts = 0

  function passesGuards(second: number) {
    if (video.doing === 'resting' || !course.id || isInFlight) return false
    if (Date.now() - lastSentAt < PERIODIC_LIVE_MIN_MS) return false
    // Viewers cannot seek in a "fake_live", so a position below the last one is a glitch of the player.
    return !course.isFakeLive || mayGoBackwards || second >= Math.floor(progress.stored()?.progress ?? 0)
  }

  async function report(position: number) {
    const second = Math.floor(position)
    if (progress.status !== 'restored' || (rules.excludesStaff && course.isStaff)) return
    if (rules.hasSafeguards && !passesGuards(second)) return

    const { watched } = video
    const period_id = course.periodId || rules.noPeriod.report
    isInFlight = true
    lastSentAt = Date.now()
    mayGoBackwards = false
    try {
      await apiRequest('periodicdLive', {
        id: course.id,
        progress: second,
        watch_time: watched,
        period_id,
        noMessage: true,
      })
      timeouts = 0
      // After the room has closed, do not overwrite the later position that was saved on leaving.
      if (scope?.active === false) return
      // Without safeguards reports overlap and can be answered out of order, so save the present watch time instead.
      progress.save(second, rules.hasSafeguards ? watched : video.watched)
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      void handleFailure(error)
    } finally {
      isInFlight = false
    }
  }

  async function handleFailure(error: ApiError) {
    const isCounted = rules.countsTimeouts && isReportTimeout(error)
    timeouts = isCounted ? timeouts + 1 : 0
    if (isCounted) log.warn(`report timed out (${timeouts}/${TIMEOUTS_UNTIL_PAUSE})`)
    else log.error('report failed', error)

    if (hasCode(error, NO_WATCH_PERMISSION)) return closeRoom(error)
    if (!video.isPlaying || (isCounted && timeouts < TIMEOUTS_UNTIL_PAUSE)) return

    video.pause()
    const modal = { title: '提示', content: failureText(error, '进度上报失败，请稍后重试') }
    if (!isCounted) return alert(modal)
    await alert({ ...modal, confirmText: '继续观看' })
    timeouts = 0
    if (video.doing !== 'resting') video.play()
  }

  function closeRoom(error: ApiError) {
    if (course.failure) return
    video.pause()
    course.refuse('periodicdLive', error)
  }

  return {
    report,
    /** The video starts over, so the next report may lie before the stored position. */
    allowBackwards: () => void (mayGoBackwards = true),
  }
}
