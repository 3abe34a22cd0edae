import Big from 'big.js'
import { asNumber } from './loose'

/**
 * Consumer-product, marketing and red-packet amounts. `__unit` exists only so that the checker keeps fen and yuan
 * apart.
 */
export type Fen = number & { readonly __unit?: 'fen' }
/** Medicine prices and order amounts. */
export type Yuan = number & { readonly __unit?: 'yuan' }

type FenInput = Fen | string | null | undefined

const OPERATIONS = { '+': 'plus', '-': 'minus', '*': 'times', '/': 'div' } as const
const RESULT_DECIMALS = 12

export type Operator = keyof typeof OPERATIONS

/** Decimal arithmetic, so that 0.1 + 0.2 is 0.3. A sum that has no answer gives NaN rather than breaking a screen. */
export function preciseCalc(a: number, b: number, operator: Operator): number {
  if (!Object.keys(OPERATIONS).includes(operator)) throw new Error('不支持的操作符')
  if (!Number.isFinite(a) || !Number.isFinite(b) || (operator === '/' && b === 0)) return NaN

  const result = new Big(a)[OPERATIONS[operator]](b).round(RESULT_DECIMALS)
  return result.eq(0) ? 0 : result.toNumber()
}

export const preciseCalcModule = { preciseCalc }

/** To the nearest whole fen. */
export const yuanToFen = (yuan: Yuan): Fen => Math.round(preciseCalc(yuan, 100, '*'))

/** Fen are whole, so an amount with a fraction is taken to be in yuan already. */
export function centsToYuan(fen: FenInput): Yuan {
  const amount = Number(fen)
  if (!Number.isFinite(amount)) return 0
  return Number.isInteger(amount) ? amount / 100 : amount
}

/** Yuan with two decimals, rounded half up: `toFixed` would show 1.005 as "1.00". */
export function formatYuanAmount(yuan: Yuan | string | null | undefined): string {
  const amount = Number(yuan)
  return Number.isFinite(amount) ? new Big(amount).round(2).toFixed(2) : '0.00'
}

/** A live red packet's amount; "" unless above zero. Unlike in `centsToYuan`, it is fen even with a fraction. */
export function strictFenToYuanText(fen: unknown): string {
  const yuan = asNumber(fen) / 100
  return yuan > 0 ? formatYuanAmount(yuan) : ''
}

/** 1250 fen as "12.50"; "0.00" unless the amount is above zero. */
export function formatYuan(fen: FenInput): string {
  return formatYuanAmount(Math.max(centsToYuan(fen), 0))
}

/** 123456 fen as "1,234.56". */
export const groupedYuan = (fen: unknown) => formatYuanAmount(asNumber(fen) / 100).replace(/\B(?=(\d{3})+\.)/g, ',')

/** 1250 fen as "¥12.50"; "¥0.00" unless the amount is above zero. */
export function formatPriceYuan(fen: FenInput): string {
  return `¥${formatYuan(fen)}`
}

/** For prices that are left out when there is none. */
export function formatPriceOrEmpty(fen: FenInput): string {
  return centsToYuan(fen) > 0 ? formatPriceYuan(fen) : ''
}

/** Whole yuan without decimals, for the large figure of a coupon or red packet. */
export function formatAmountCompact(fen: FenInput): string {
  const yuan = Math.max(centsToYuan(fen), 0)
  return Number.isInteger(yuan) ? String(yuan) : formatYuanAmount(yuan)
}
