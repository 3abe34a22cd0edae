/*
 * Reads watch times and lottery thresholds out of loosely shaped server answers, and turns
 * remaining seconds into a countdown text.
 */
import { clockText } from '@/utils/duration'
import { asNumber, asRecord, isRecord, unwrapRecord } from '@/utils/loose'
import { readWatchSeconds } from '@/utils/watchSeconds'

const recordOf = (answer: unknown) => unwrapRecord(asRecord(asRecord(answer).data ?? answer))

export const pickProgressLiveWatchTimeSeconds = (answer: unknown) => readWatchSeconds(recordOf(answer).watch_time)

export function pickLotteryDetailWatchThreshold(answer: unknown) {
  const record = recordOf(answer)
  const activity = isRecord(record.activity) ? record.activity : record
  // The record's own threshold wins over its activity's, in either spelling.
  const threshold =
    record.watch_threshold ?? record.watchThreshold ?? activity.watch_threshold ?? activity.watchThreshold
  // A negative threshold of -5 becomes 0, which asks for no watching.
  return Math.max(0, asNumber(threshold))
}

/** Minutes and seconds, rounded up. The minutes go past 59: "62:05". */
export const formatWatchCountdown = (seconds: number) => clockText(Math.ceil(seconds))
