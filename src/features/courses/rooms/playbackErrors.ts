import { tryRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { usePageTimer } from '@/composables/usePageTimer'
import { alert } from '@/platform/feedback'
import { systemInfo } from '@/platform/system'
import { useVideoProgressStore } from '@/store/videoProgress'
import type { Course } from './course'
import { log } from './log'
import type { Video } from './video'

const ERRORS_UNTIL_MAIL = 3
const WATCH_MS = 3000
const WATCH_EVERY_MS = 500
const LEAST_MOVEMENT_SECONDS = 0.1

export interface VideoErrorEvent {
  type?: string
  timeStamp?: number
  detail?: unknown
}

/** Gives the handler of the video's error event. Nothing here tries the playback again: that is left to the user. */
export function usePlaybackErrors(course: Course, video: Video, onFailure: () => void) {
  const store = useVideoProgressStore()
  const timers = usePageTimer()
  const mailing = useBusy()
  let errors = 0

  const show = (eventText: string) => void alert({ content: `视频：${eventText}` })

  /** At most one mail a day for each video; a mail that failed does not count. */
  const mail = (eventText: string) =>
    mailing.run(async () => {
      if (!course.id || (await store.checkErrorReportToday(course.id))) return
      const sent = await tryRequest('sendErrorEmail', {
        title: `liveID：${course.id} / 播放Url：${course.record.play_url}`,
        subject: `视频播放出错-${course.record.title ?? ''}`,
        content: JSON.stringify(systemInfo()) + '='.repeat(32) + eventText,
        noMessageFor: ['dropped'],
      })
      if (sent) await store.setErrorReport(course.id)
      else log.error('the error mail was not sent')
    })

  /** Players also report errors that they recover from, so `task` runs only if playback has stopped moving. */
  function ifStuck(task: () => void) {
    const { position, watched } = video
    // While nothing plays, only the resume moves these, and on the backup timer the clock does.
    const hasMoved = () =>
      video.doing === 'playing' &&
      Math.max(Math.abs(video.position - position), Math.abs(video.watched - watched)) > LEAST_MOVEMENT_SECONDS

    timers.clear()
    timers.every(WATCH_EVERY_MS, () => hasMoved() && timers.clear())
    timers.after(WATCH_MS, () => {
      timers.clear()
      if (!hasMoved()) task()
    })
  }

  return ({ type, timeStamp, detail = {} }: VideoErrorEvent) => {
    // A player that has no address yet may report an error for that; ignore it.
    if (!course.record.play_url) return
    const eventText = JSON.stringify({ type, timeStamp, detail })
    const { playbackErrors } = course.rules

    if (playbackErrors === 'show') show(JSON.stringify(detail))
    if (playbackErrors === 'mailRepeated' && ++errors >= ERRORS_UNTIL_MAIL) void mail(eventText)
    ifStuck(() => {
      onFailure()
      if (playbackErrors !== 'showAndMailIfStuck') return
      show(eventText)
      void mail(eventText)
    })
  }
}
