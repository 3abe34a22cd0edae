import { asNumber } from '@/utils/loose'

/** In per cent with two decimals; a plain "0" when nobody finished, or nobody came. */
export function completionRate(completed: unknown, attended: unknown) {
  const rate = (asNumber(completed) / asNumber(attended)) * 100
  return rate && Number.isFinite(rate) ? rate.toFixed(2) : '0'
}

/** 90 seconds as "1.50分钟", and 120 as "2分钟". */
export function watchMinutes(seconds: unknown) {
  const minutes = asNumber(seconds) / 60
  return `${Number.isInteger(minutes) ? minutes : minutes.toFixed(2)}分钟`
}
