import { asNumber } from './loose'

interface Wording {
  hourUnit?: string
  minuteUnit?: string
  /** When false, hours are written as minutes: "90分". */
  hours?: boolean
  /** Keeps minutes and seconds that are zero. */
  zeros?: boolean
  /** Stands for a duration that is missing or no number. */
  missing?: string
  negative?: string
}

/** Seconds as "1小时5分30秒", without the parts that are zero. */
export function durationText(duration: unknown, wording: Wording = {}) {
  const { hourUnit = '小时', minuteUnit = '分', hours = true, zeros = false, missing = '', negative = '0秒' } = wording
  const total = Math.floor(asNumber(duration, NaN))
  if (Number.isNaN(total)) return missing
  if (total <= 0) return total < 0 ? negative : '0秒'
  const part = (count: number, unit: string, always = zeros) => (count || always ? `${count}${unit}` : '')
  const wholeHours = hours ? Math.floor(total / 3600) : 0
  const minutes = Math.floor(total / 60) - wholeHours * 60
  return part(wholeHours, hourUnit, false) + part(minutes, minuteUnit) + part(total % 60, '秒')
}

/** A lesson's length on its card: "1小时5分30秒". */
export const formatLessonDuration = (duration: unknown) => durationText(duration)

/** A length among statistics: "1小时5分钟30秒". */
export const formatLiveDuration = (duration: unknown) =>
  durationText(duration, { minuteUnit: '分钟', missing: '无效的时长', negative: '无效的时长' })

/** A science video's length: "1时2分5秒", "2分0秒", or "--" without one. */
export const scienceLength = (duration: unknown) =>
  asNumber(duration) > 0 ? durationText(duration, { hourUnit: '时', zeros: true }) : '--'

/** The time until a quiz opens: "2分钟30秒", "90分钟" or "45秒". */
export const formatCountdown = (left: number) =>
  durationText(left, { minuteUnit: '分钟', hours: false, missing: '0秒' })

/** 125 seconds as "02:05", where the minutes run on past an hour; or with `hours` as "00:02:05". */
export function clockText(duration: unknown, { hours = false, separator = ':' } = {}) {
  const seconds = Math.max(asNumber(duration), 0)
  const parts = hours ? [seconds / 3600, (seconds / 60) % 60, seconds % 60] : [seconds / 60, seconds % 60]
  return parts.map((part) => String(Math.floor(part)).padStart(2, '0')).join(separator)
}
