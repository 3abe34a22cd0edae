import dayjs from 'dayjs'
import { parseServerTime } from '@/utils/date'

export function chatTimeTag(stamp: number, nowMs = Date.now()) {
  const ms = stamp ? parseServerTime(stamp) : undefined
  if (ms === undefined) return ''
  const [time, now] = [dayjs(ms), dayjs(nowMs)]
  if (time.isSame(now, 'day')) return time.format('今天 HH:mm')
  if (time.isSame(now.subtract(1, 'day'), 'day')) return time.format('昨天 HH:mm')
  return time.format(time.isSame(now, 'year') ? 'M月D日 HH:mm' : 'YYYY年M月D日 HH:mm')
}

const hourOf = (ms: number) => new Date(ms).setMinutes(0, 0, 0)

/** The first line has a tag, and so has each that begins another hour of the clock. */
export function needsTimeTag(time: number, timeAbove?: number) {
  if (timeAbove === undefined) return true
  return time > 0 && timeAbove > 0 && hourOf(time) !== hourOf(timeAbove)
}
