import { onScopeDispose, watch } from 'vue'
import { usePageTimer } from '@/composables/usePageTimer'
import { useSilenced } from '@/composables/useSilenced'
import { asNumber } from '@/utils/loose'
import { useBackupTimer } from './backupTimer'
import { QUIET, type Course, type Quiet } from './course'
import type { Progress } from './progress'
import { createReports } from './reports'
import type { Video } from './video'

const SAMPLE_EVERY_UPDATES = 4
const REPORT_EVERY_UPDATES = 20
const BEGINNING_SECONDS = 3
/** A video that still comes from its beginning after so many time updates cannot be sought. */
const LOST_UPDATES = 8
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
  const backup = useBackupTimer(video, progress, () => {
    remindToRest()
    void reports.report(video.position)
  })

  let seek: 'none' | 'running' | 'completed' = 'none'
  /** Where the player has been sent, until a time update comes from there. */
  let goal = 0
  let lostUpdates = 0
  let lastPosition = 0
  let advances = 0
  let updates = 0
  let restsTaken = 0

  const hasResumed = () => seek === 'completed'
  const restsDue = () => Math.floor(video.watched / REST_EVERY_SECONDS)

  async function resume(quiet?: Quiet) {
    const start = await progress.restore(quiet)
    if (!start) return
    video.watched = video.credited = start.watched
    restsTaken = restsDue()
    if (video.isPlaying) startCounting({ afresh: true })

    seek = 'running'
    seekTo(start.position)
    if (rules.hasSafeguards) timers.after(SEEK_WATCHDOG_MS, completeSeek)
    timers.after(rules.playAfterSeekMs, video.play)
  }

  function seekTo(position: number) {
    // Android takes whole seconds only.
    goal = Math.floor(position)
    lostUpdates = 0
    video.seek(goal)
  }

  /** An iPhone forgets a seek that comes before its first play, and starts from the beginning. */
  function hasLostSeek(position: number) {
    const isLost = goal > BEGINNING_SECONDS && position < BEGINNING_SECONDS && lostUpdates < LOST_UPDATES
    if (!isLost) goal = 0
    else if (lostUpdates++ % SAMPLE_EVERY_UPDATES === 0) video.seek(goal)
    return isLost
  }

  function completeSeek() {
    if (seek !== 'running') return
    seek = 'completed'
    listener.onResumed()
  }

  function startCounting(options?: { afresh: boolean }) {
    video.startCounting(options)
    if (rules.hasSafeguards && progress.status === 'restored') backup.arm()
  }

  function stopCounting() {
    video.stopCounting()
    backup.stop()
  }

  function onPlay() {
    // A browser's failed player still tells that it plays, but it never advances.
    if (video.isResting || video.hasFailed) return
    video.isPlaying = true
    if (video.run === 'ended') video.run = 'again'
    startCounting({ afresh: !rules.hasSafeguards })
    if (video.rate !== 1) video.applyRate()
  }

  /** A phone may play on by itself without a play event. One late time update of a paused video does not mean that. */
  function noticePlaying(position: number) {
    const step = position - lastPosition
    lastPosition = position
    if (video.isPlaying || step < 0 || step > LONGEST_ADVANCE_SECONDS) advances = 0
    else if (step && ++advances === ADVANCES_UNTIL_PLAYING) {
      video.hasFailed = false
      onPlay()
    }
  }

  function onFailure() {
    onPause()
    video.hasFailed = true
  }

  /** For a tap on our play button, and for a return to the page. */
  function play() {
    if (!video.hasFailed) return video.play()
    video.hasFailed = false
    video.player++
    const position = Math.max(goal, video.position)
    timers.after(NEW_PLAYER_MS, () => {
      seekTo(position)
      timers.after(rules.playAfterSeekMs, video.play)
    })
  }

  function onPause() {
    if (video.isResting) return
    video.isPlaying = false
    stopCounting()
  }

  function onEnded() {
    if (video.isResting) return
    video.isPlaying = false
    video.run = 'ended'
    goal = 0
    stopCounting()
    reports.allowBackwards()
    listener.onEnd()
  }

  /** Does not set `isPlaying`: a browser may refuse to play, so only the play event does that. */
  function onMetadata() {
    if (course.isFakeLive && !video.isPlaying) video.play()
  }

  function onTimeUpdate({ currentTime, duration }: { currentTime?: number; duration?: number }) {
    if (video.isResting) return
    const position = asNumber(currentTime)
    if (video.isOnBackup) return void hasLostSeek(position)
    noticePlaying(position)
    if (progress.status !== 'restored') return
    backup.noteTimeUpdate()
    video.length ||= asNumber(duration)
    if (hasLostSeek(position)) return

    // The player has no event for a completed seek, so its next time update stands for one.
    if (seek === 'running') {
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
    if (!rules.hasSafeguards || !course.record.enabled_afk_restriction || restsDue() <= restsTaken) return
    restsTaken = restsDue()
    // Set before pausing, so that the pause handler knows it for a rest and leaves `isPlaying` alone.
    video.isResting = true
    if (video.isPlaying) video.pause()
    stopCounting()
  }

  function endRest() {
    video.isResting = false
    if (!video.isPlaying) return
    startCounting()
    timers.after(PLAY_AGAIN_MS, play)
  }

  function learnAgain() {
    video.run = 'again'
    progress.clear()
    reports.allowBackwards()
    video.position = rules.firstSecond
    seekTo(video.position)
    timers.after(PLAY_AGAIN_MS, play)
  }

  /** A video that has ended would start over, and the next visit would resume from there. */
  function onShow() {
    if (hasResumed() && video.run !== 'ended') play()
  }

  // Nothing counts until the room has resumed, so a video that plays all the same keeps asking for its progress.
  timers.every(RESUME_AGAIN_MS, () => progress.status === 'failed' && video.isPlaying && resume(QUIET))

  // The video goes on when the room shows again.
  watch(useSilenced(), (silenced) => silenced && video.pause())

  // The error page removes the player before it can send a pause event, so stop counting here.
  watch(
    () => course.failure,
    () => {
      stopCounting()
      video.disconnect()
    },
  )

  onScopeDispose(() => video.position > 0 && progress.save(video.position, video.watched))

  return {
    hasResumed,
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
