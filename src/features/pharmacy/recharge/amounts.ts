import type { Yuan } from '@/utils/money'

export const OTHER_AMOUNT = '其他金额'
export const PRESETS = ['￥1000', '￥2000', '￥3000', '￥5000', '￥10000', OTHER_AMOUNT]

const LEAST: Yuan = 100
const MOST: Yuan = 20_000

export const isRechargeable = (amount: Yuan) => amount >= LEAST && amount <= MOST

/** What may stand in the amount field: one point, two decimals, no leading zeros and no more than the most. */
export function cleanAmountText(typed: string) {
  const [whole = '', ...decimals] = typed.replace(/[^\d.]/g, '').split('.')
  const integer = whole.length > 1 ? whole.replace(/^0+/, '') : whole
  const text = decimals.length ? `${integer}.${decimals.join('').slice(0, 2)}` : integer
  return Number(text) > MOST ? String(MOST) : text
}
