import { createTimers } from '@/utils/timers'

const ANSWER_AFTER_RETURN_MS = 5000
const LONGEST_ABSENCE_MS = 5 * 60_000

/**
 * Asks WeChat, which says nothing when it is left by the task switcher. `onSilence` then runs, once: some seconds after
 * the user's return, or after five minutes. The promise stays open for a late answer.
 */
export function askWechat<T>(ask: () => Promise<T>, onSilence: () => void) {
  const timers = createTimers()
  const awaitAnswer = () => void timers.after(ANSWER_AFTER_RETURN_MS, reportSilence)

  function stopWatching() {
    timers.clear()
    uni.offAppShow(awaitAnswer)
  }

  function reportSilence() {
    stopWatching()
    onSilence()
  }

  uni.onAppShow(awaitAnswer)
  timers.after(LONGEST_ABSENCE_MS, reportSilence)
  return ask().finally(stopWatching)
}
