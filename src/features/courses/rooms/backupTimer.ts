import { usePageTimer } from '@/composables/usePageTimer'
import { log } from './log'
import type { Progress } from './progress'
import type { Video } from './video'

const SILENCE_MS = 3000
const TICK_MS = 5000

/** Some phones play without ever sending a time update. There the wall clock moves position and watch time. */
export function useBackupTimer(video: Video, progress: Progress, onTick: () => void) {
  const timers = usePageTimer()
  let hasHeardPlayer = false

  /** Call it at each play. The backup timer takes over if the player sends no time update within `SILENCE_MS`. */
  function arm() {
    stop()
    hasHeardPlayer = false
    timers.after(SILENCE_MS, () => video.isPlaying && !hasHeardPlayer && takeOver())
  }

  function takeOver() {
    log.warn('no time update since the play event; counting by the clock')
    const stored = progress.stored()
    video.position ||= stored?.progress ?? 0
    video.credited = video.watched ||= stored?.watchTime ?? 0
    video.startCounting({ afresh: true })
    video.doing = 'untimed'
    timers.every(TICK_MS, () => (video.isPlaying ? tick() : stop()))
  }

  function tick() {
    const reached = video.position + video.count() * video.rate
    video.position = Math.min(reached, video.length || Infinity)
    video.credited = video.watched
    onTick()
  }

  function stop() {
    timers.clear()
    if (video.doing !== 'untimed') return
    video.credited = video.watched
    video.doing = 'playing'
  }

  return { arm, stop, noteTimeUpdate: () => void (hasHeardPlayer = true) }
}
