import { asNumber, asRecord, isRecord, unwrapRecord } from '@/utils/loose'

export const roundSeconds = (seconds: number) => Math.round(seconds * 100) / 100

/** A number of at least 0, with two decimals; anything else is no figure. */
export function readWatchSeconds(value: unknown) {
  const seconds = asNumber(value, -1)
  return seconds >= 0 ? roundSeconds(seconds) : undefined
}

const recordOf = (answer: unknown) => unwrapRecord(asRecord(asRecord(answer).data ?? answer))

export const pickProgressLiveWatchTimeSeconds = (answer: unknown) => readWatchSeconds(recordOf(answer).watch_time)

export function pickLotteryDetailWatchThreshold(answer: unknown) {
  const record = recordOf(answer)
  const activity = isRecord(record.activity) ? record.activity : record
  const threshold =
    record.watch_threshold ?? record.watchThreshold ?? activity.watch_threshold ?? activity.watchThreshold
  return Math.max(0, asNumber(threshold))
}

/** Minutes and seconds, rounded up. The minutes go past 59: "62:05". */
export function formatWatchCountdown(seconds: number) {
  const whole = Math.max(0, Math.ceil(seconds))
  return [Math.floor(whole / 60), whole % 60].map((part) => String(part).padStart(2, '0')).join(':')
}
