import { asNumber } from '@/utils/loose'
import { formatYuanAmount } from '@/utils/money'

/** In per cent with two decimals; a plain "0" when nobody finished, or nobody came. */
export function completionRate(completed: unknown, attended: unknown) {
  const rate = (asNumber(completed) / asNumber(attended)) * 100
  return rate && Number.isFinite(rate) ? rate.toFixed(2) : '0'
}

/** 123456 fen as "1,234.56". */
export const groupedYuan = (fen: unknown) => formatYuanAmount(asNumber(fen) / 100).replace(/\B(?=(\d{3})+\.)/g, ',')

/** 90 seconds as "1.50分钟", and 120 as "2分钟". */
export function watchMinutes(seconds: unknown) {
  const minutes = asNumber(seconds) / 60
  return `${Number.isInteger(minutes) ? minutes : minutes.toFixed(2)}分钟`
}
