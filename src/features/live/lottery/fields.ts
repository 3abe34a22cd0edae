import { formatTime } from '@/utils/date'
import { asNumber, asText, isPresent, type LooseRecord } from '@/utils/loose'

// The marketing server names one thing in several ways. These read a row under all of them.

export const firstSet = (row: LooseRecord, ...fields: string[]) => fields.map((field) => row[field]).find(Boolean)
export const firstPresent = (row: LooseRecord, ...fields: string[]) => fields.map((field) => row[field]).find(isPresent)

export const isDenial = (flag: unknown) => [false, 'false', '0', 0].includes(flag as string)
export const isPrizeId = (id: unknown) => asNumber(id) > 0

/** "" for no time; what is not a text shows as it came. */
export const timeText = (time: unknown, mode = 7) => (typeof time === 'string' ? formatTime(time, mode) : asText(time))
