import { reactive, ref } from 'vue'
import { usePageTimer } from '@/composables/usePageTimer'
import { roundSeconds } from '@/utils/watchSeconds'
import type { Course } from './course'
import type { Video } from './video'

const TICK_MS = 1000

const toMinutes = (seconds: number) => roundSeconds(seconds / 60)

/**
 * Counts down the time that must be watched before the quiz opens. An ordinary video counts by the clock. A
 * "fake_live" counts by its position, or by the watch time on a phone whose player tells no position.
 */
export function useWatchGate(course: Course, video: Video, onOpen: () => void) {
  const { rules } = course
  const timers = usePageTimer()
  /** The seconds to go; 0 while no countdown runs. */
  const left = ref(0)
  let requiredMinutes = 0
  let isHidden = false

  /** Some seconds may be left when the video ends. A viewer who has seen all of it need not start it again for them. */
  const isWatching = () => !rules.hasSafeguards || video.isPlaying || video.isWatchedOut()
  const isCounting = () => left.value > 0 && !isHidden && isWatching()

  function open() {
    timers.clear()
    left.value = 0
    onOpen()
  }

  function setLeft(seconds: number) {
    if (seconds > 0) left.value = roundSeconds(seconds)
    else open()
  }

  function start(minutes: number) {
    if (!(minutes > 0)) return
    requiredMinutes = minutes
    if (video.watched >= minutes * 60) open()
    else if (rules.gateRetryMs && !(video.position > 0 && video.length > 0)) timers.after(rules.gateRetryMs, countDown)
    else countDown()
  }

  const unwatchedSeconds = () => roundSeconds((requiredMinutes - toMinutes(video.credited)) * 60)

  function countDown() {
    if (!course.isFakeLive) return countByClock()
    const isUntimed = video.doing === 'untimed'
    if (!isUntimed && video.credited > 0 && video.length > 0 && video.position >= video.end()) return open()
    timers.every(TICK_MS, countByWatchTime)
    setLeft(isUntimed ? unwatchedSeconds() : requiredMinutes * 60)
  }

  function countByClock() {
    timers.every(TICK_MS, () => isCounting() && setLeft(left.value - 1))
    setLeft(unwatchedSeconds())
  }

  /** The backup timer may take over at any play, such as a slow one after a return to the app. */
  function countByWatchTime() {
    if (video.doing === 'untimed' && isCounting()) setLeft(Math.ceil(unwatchedSeconds()))
  }

  function countByPosition() {
    if (!course.isFakeLive || !isCounting() || !video.isPlaying) return
    setLeft(requiredMinutes * 60 - Math.floor(video.position))
  }

  return reactive({
    left,
    start,
    open,
    countByPosition,
    onHide: () => void (isHidden = true),
    onShow: () => void (isHidden = false),
  })
}
