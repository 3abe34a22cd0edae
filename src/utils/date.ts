import dayjs from 'dayjs'
import { createLogger } from './logger'

export type DateInput = Date | string | number | null | undefined

export interface ServerTimeOptions {
  /** Schedules are set in Beijing time, wherever the phone is. Without this, a text with no zone is local time. */
  zone?: 'beijing'
}

export interface FormatDateOptions {
  /** Reads a time stamp as milliseconds however short it is. */
  milliseconds?: boolean
  /** Writes "2024年03月05日 08时09分10秒" in place of "2024-03-05 08:09:10". */
  chinese?: boolean
  /** Drops the leading zeros of every field. */
  noZeros?: boolean
}

const log = createLogger('date')

const BEIJING_ZONE = '+08:00'
const FIRST_MILLISECOND_STAMP = 1e12
const DIGITS = /^\d+$/
const DATE_TEXT =
  /^(\d{4})[-/](\d\d?)(?:[-/](\d\d?))?(?:[T ](\d\d?):(\d\d)(?::(\d\d)(?:\.(\d+))?)?\s?(Z|[+-]\d\d:?\d\d)?)?$/
/** The texts that a `Date` writes of itself, such as "Tue, 05 Mar 2024 08:09:10 GMT". */
const WRITTEN_DATE = /^[A-Z][a-z]{2},? .+ \d{4} \d\d:\d\d/

const TIME_PATTERNS = new Map([
  [2, 'MM-DD'],
  [3, 'M月D日'],
  [4, 'YYYY-MM-DD HH:mm:ss'],
  [5, 'YYYY-MM'],
  [6, 'YYYY/MM'],
  [7, 'MM.DD HH:mm'],
])

/** Rewrites the text in the one form that every phone reads alike: iOS refuses "2024-03-05 08:09:10". */
function parseDateText(text: string, defaultZone: string): number {
  if (WRITTEN_DATE.test(text)) return Date.parse(text)
  const match = DATE_TEXT.exec(text)
  if (!match) return NaN

  const [, year = '', month = '', day = '1', hours = '0', minutes = '00', seconds = '00', fraction = '', zone] = match
  const yearMonth = `${year}-${month.padStart(2, '0')}`
  if (Number(day) > dayjs(yearMonth).daysInMonth()) return NaN

  const time = `${hours.padStart(2, '0')}:${minutes}:${seconds}.${fraction.padEnd(3, '0').slice(0, 3)}`
  const offset = zone?.replace(/(\d\d)(\d\d)/, '$1:$2') ?? defaultZone
  return Date.parse(`${yearMonth}-${day.padStart(2, '0')}T${time}${offset}`)
}

function toStamp(value: unknown): number | undefined {
  if (typeof value === 'number') return value
  return typeof value === 'string' && DIGITS.test(value.trim()) ? Number(value) : undefined
}

/** The server writes a missing time as the first moment of the year 1. */
function realTime(milliseconds: number): number | undefined {
  return new Date(milliseconds).getUTCFullYear() > 1 ? milliseconds : undefined
}

/** Milliseconds since the epoch, from a date text or a stamp in seconds or milliseconds; undefined for no time. */
export function parseServerTime(value: unknown, { zone }: ServerTimeOptions = {}): number | undefined {
  if (value instanceof Date) return realTime(value.getTime())
  const stamp = toStamp(value)
  if (stamp !== undefined) return realTime(stamp < FIRST_MILLISECOND_STAMP ? stamp * 1000 : stamp)
  if (typeof value !== 'string') return undefined
  return realTime(parseDateText(value.trim(), zone === 'beijing' ? BEIJING_ZONE : ''))
}

/** Fills the tokens YYYY, MM, DD, HH, mm and ss in local time. A value that is no date gives the empty text. */
export function formatDate(value: DateInput, pattern = 'YYYY-MM-DD', options: FormatDateOptions = {}): string {
  const stamp = toStamp(value)
  const time = options.milliseconds && stamp !== undefined ? realTime(stamp) : parseServerTime(value)
  if (time === undefined) return ''

  const text = pattern.replace(/YYYY|MM|DD|HH|mm|ss/g, (token) => {
    const field = dayjs(time).format(token)
    return options.noZeros ? String(Number(field)) : field
  })
  if (!options.chinese) return text
  return text.replace(/(\d{4})-(\d\d)-(\d\d)/, '$1年$2月$3日').replace(/(\d\d):(\d\d):(\d\d)/, '$1时$2分$3秒')
}

/** One of the app's fixed layouts, by its number in `TIME_PATTERNS`; any other mode gives the day alone. */
export function formatTime(value: DateInput, mode = 1): string {
  const time = parseServerTime(value)
  return time === undefined ? '' : dayjs(time).format(TIME_PATTERNS.get(mode) ?? 'YYYY-MM-DD')
}

/** Local time with the phone's offset, as the server wants date ranges. Only a 13-digit stamp counts milliseconds. */
export function toISO8601(value: DateInput, withTime = true): string {
  const stamp = toStamp(value)
  const time =
    stamp === undefined ? parseServerTime(value) : realTime(String(stamp).length === 13 ? stamp : stamp * 1000)
  return time === undefined ? '' : dayjs(time).format(withTime ? 'YYYY-MM-DDTHH:mm:ss.SSSZ' : 'YYYY-MM-DD')
}

/** "2024-03-05" as "2024/03/05", the form that the date parser of iOS accepts. */
export function formatIOSDate(text: string): string {
  const parts = text.split('-')
  return parts.length < 3 ? '' : parts.slice(0, 3).join('/')
}

/** Whether goods expire soon: from now up to `months` calendar months ahead, both ends included. */
export function expireDateVerify(value: DateInput, months = 6): boolean {
  const time = parseServerTime(value)
  if (time === undefined) {
    log.error('Error validating date:', value)
    return false
  }
  const now = dayjs()
  return time >= now.valueOf() && time <= now.add(months, 'month').valueOf()
}

/** Two days ("2025-03-01") or two months ("2025-03"), both included. */
export interface DateRange {
  start: string
  end: string
}

/** The first and the last second of a range, in milliseconds of local time. */
export function dayBounds({ start, end }: DateRange) {
  const unit = end.length > 'YYYY-MM'.length ? 'day' : 'month'
  return { start: dayjs(start).valueOf(), end: dayjs(end).endOf(unit).millisecond(0).valueOf() }
}

/** From the first of this month, or of one before it, to today. */
export const monthToDate = (monthsBack = 0): DateRange => ({
  start: dayjs().subtract(monthsBack, 'month').format('YYYY-MM-01'),
  end: dayjs().format('YYYY-MM-DD'),
})

export const dateUtils = { expireDateVerify, formatDate, formatIOSDate, formatTime, toISO8601 }
