import { onScopeDispose, watch } from 'vue'
import { unasked } from '@/common/request'
import { usePageTimer } from '@/composables/usePageTimer'
import { useSilenced } from '@/composables/useSilenced'
import { asNumber } from '@/utils/loose'
import { useBackupTimer } from './backupTimer'
import type { Course } from './course'
import type { Progress } from './progress'
import { createReports } from './reports'
import { createSeeking } from './seeking'
import type { Video } from './video'

const SAMPLE_EVERY_UPDATES = 4
const REPORT_EVERY_UPDATES = 20
const ADVANCES_UNTIL_PLAYING = 3
/** Some players tell their position only once a second, or a little later. A longer step is a seek. */
const LONGEST_ADVANCE_SECONDS = 2
const SEEK_WATCHDOG_MS = 1500
const PLAY_AGAIN_MS = 100
/** A phone is slow to create a player, which until then takes no commands. */
const NEW_PLAYER_MS = 500
const RESUME_AGAIN_MS = 3000
const REST_EVERY_SECONDS = 30 * 60

/** What the watch gate and the quiz hear of the playback. */
export interface PlaybackListener {
  /** The seek to the restored position has completed; once in the page's life. */
  onResumed(): void
  onTimeUpdate(): void
  onEnd(): void
}

/** Resumes the video and follows its events: watch time, reports, the backup timer and the rest reminder. */
export function usePlayback(course: Course, video: Video, progress: Progress, listener: PlaybackListener) {
  const { rules } = course
  const timers = usePageTimer()
  const reports = createReports(course, video, progress)
  const seeking = createSeeking(video)
  const backup = useBackupTimer(video, progress, () => {
    remindToRest()
    void reports.report(video.position)
  })

  let hasResumed = false
  /** The positions through which a video that counts as stopped has advanced. */
  let trail: number[] = []
  let updates = 0
  let restsTaken = 0

  const restsDue = () => Math.floor(video.watched / REST_EVERY_SECONDS)

  async function resume() {
    const start = await progress.restore()
    if (!start) return
    video.watched = video.credited = start.watched
    restsTaken = restsDue()
    if (video.isPlaying) startCounting({ afresh: true })

    hasResumed = false
    seeking.seekTo(start.position)
    if (rules.hasSafeguards) timers.after(SEEK_WATCHDOG_MS, completeSeek)
    timers.after(rules.playAfterSeekMs, video.play)
  }

  function completeSeek() {
    if (hasResumed) return
    hasResumed = true
    listener.onResumed()
  }

  function startCounting(options?: { afresh: boolean }) {
    video.startCounting(options)
    if (rules.hasSafeguards && progress.status === 'restored') backup.arm()
  }

  function halt(doing: 'paused' | 'resting' | 'ended') {
    video.stopCounting()
    backup.stop()
    video.doing = doing
  }

  function onPlay() {
    // A browser's failed player still tells that it plays, but it never advances.
    if (video.doing === 'resting' || video.hasFailed) return
    if (video.doing === 'ended') video.isRepeat = true
    if (!video.isPlaying) video.doing = 'playing'
    startCounting({ afresh: !rules.hasSafeguards })
    if (video.rate !== 1) video.applyRate()
  }

  /** A phone may play on by itself without a play event. One late time update of a paused video does not mean that. */
  function noticePlaying(position: number) {
    const [last = position] = trail.slice(-1)
    const step = position - last
    if (video.isPlaying || step < 0 || step > LONGEST_ADVANCE_SECONDS) trail = []
    if (step || !trail.length) trail.push(position)
    if (trail.length <= ADVANCES_UNTIL_PLAYING) return
    video.hasFailed = false
    onPlay()
  }

  function onFailure() {
    onPause()
    video.hasFailed = true
    // The address may have expired, and the next player needs another.
    void course.refresh()
  }

  /** For a tap on our play button, and for a return to the page. */
  function play() {
    if (!video.hasFailed) return video.play()
    video.hasFailed = false
    video.player++
    const position = Math.max(seeking.goal(), video.position)
    timers.after(NEW_PLAYER_MS, () => {
      seeking.seekTo(position)
      timers.after(rules.playAfterSeekMs, video.play)
    })
  }

  function onPause() {
    if (video.isPlaying) halt('paused')
  }

  function onEnded() {
    if (video.doing === 'resting') return
    halt('ended')
    seeking.giveUp()
    reports.allowBackwards()
    listener.onEnd()
  }

  /** Does not count as playing yet: a browser may refuse to play, so only the play event does that. */
  function onMetadata() {
    if (course.isFakeLive && video.doing === 'paused') video.play()
  }

  function onTimeUpdate({ currentTime, duration }: { currentTime?: number; duration?: number }) {
    if (video.doing === 'resting') return
    const position = asNumber(currentTime)
    if (video.doing === 'untimed') return void seeking.isLost(position)
    noticePlaying(position)
    if (progress.status !== 'restored') return
    backup.noteTimeUpdate()
    video.length ||= asNumber(duration)
    if (seeking.isLost(position)) return

    // The player has no event for a completed seek, so its next time update stands for one.
    if (!hasResumed) {
      video.position = position
      completeSeek()
    }

    updates++
    if (updates % SAMPLE_EVERY_UPDATES === 0) {
      video.position = position
      video.count()
      remindToRest()
    }
    listener.onTimeUpdate()
    if (updates === 1 || updates % REPORT_EVERY_UPDATES === 0) void reports.report(position)
  }

  function remindToRest() {
    if (!rules.hasSafeguards || !course.record.enabled_afk_restriction) return
    if (!video.isPlaying || restsDue() <= restsTaken) return
    restsTaken = restsDue()
    // Before pausing, or the pause event would end the rest.
    halt('resting')
    video.pause()
  }

  function endRest() {
    video.doing = 'playing'
    startCounting()
    timers.after(PLAY_AGAIN_MS, play)
  }

  function learnAgain() {
    video.isRepeat = true
    if (video.doing === 'ended') video.doing = 'paused'
    progress.clear()
    reports.allowBackwards()
    video.position = rules.firstSecond
    seeking.seekTo(video.position)
    timers.after(PLAY_AGAIN_MS, play)
  }

  /** A video that has ended would start over, and the next visit would resume from there. */
  function onShow() {
    if (hasResumed && video.doing !== 'ended') play()
  }

  // Nothing counts until the room has resumed, so a video that plays all the same keeps asking for its progress.
  timers.every(RESUME_AGAIN_MS, () => progress.status === 'failed' && video.isPlaying && unasked(resume))

  // The video goes on when the room shows again.
  watch(useSilenced(), (silenced) => silenced && video.pause())

  // The error page removes the player before it can send a pause event, so stop counting here.
  watch(
    () => course.failure,
    () => {
      halt('paused')
      video.disconnect()
    },
  )

  onScopeDispose(() => video.position > 0 && progress.save(video.position, video.watched))

  return {
    hasResumed: () => hasResumed,
    resume,
    play,
    learnAgain,
    endRest,
    onShow,
    onPlay,
    onPause,
    onEnded,
    onFailure,
    onMetadata,
    onTimeUpdate,
  }
}
