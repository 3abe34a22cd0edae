import type { MedicinePayMethod } from '@/api/types/order'
import { firstText } from '@/utils/loose'
import { formatYuanAmount, preciseCalc, type Yuan } from '@/utils/money'

/** What the customer is to pay, and how. */
export interface PriceTerms {
  /** The agreed price of the whole order ("一口价"). */
  price?: Yuan
  pay_method?: MedicinePayMethod | ''
  deposit?: Yuan
}

/** The terms as they stand in the price dialog. */
export interface TypedTerms {
  price: string
  pay_method: MedicinePayMethod
  deposit: string
}

export const PAY_METHOD_TEXTS: Record<MedicinePayMethod, string> = {
  cod: '货到付款',
  deposit: '预付金 + 货到付款',
  online: '全额预付',
  intention_deposit: '意向金 + 货到付款',
}

/** What a price dialog calls its fields. */
export interface TermsWording {
  price: string
  method: string
  /** The methods on offer, in order. */
  methods: Partial<Record<MedicinePayMethod, string>>
  /** The label of the amount, for each method that asks for one. */
  deposits: Partial<Record<MedicinePayMethod, string>>
  depositHint: string
}

export const TERMS_WORDING: TermsWording = {
  price: '一口价',
  method: '付款方式',
  methods: PAY_METHOD_TEXTS,
  deposits: { deposit: '预付金额', intention_deposit: '意向金' },
  depositHint: '请输入金额',
}

export const COD_ONLY = { methods: { cod: PAY_METHOD_TEXTS.cod } }

const MAX_INTENTION_DEPOSIT = 200
const PLAIN_DECIMAL = /^(?:0|[1-9]\d*)(?:\.\d+)?$/

export const takesDeposit = (method?: string) => method === 'deposit' || method === 'intention_deposit'

/** Two decimals, or the fallback for an amount that is missing or no number. */
export function amountText(amount: unknown, fallback = '--') {
  const text = firstText(amount)
  return text && Number.isFinite(Number(text)) ? formatYuanAmount(text) : fallback
}

export function payMethodText({ pay_method, deposit }: PriceTerms) {
  const text = pay_method && PAY_METHOD_TEXTS[pay_method]
  if (!text) return '—'
  return takesDeposit(pay_method) && deposit ? `（￥${amountText(deposit)}）${text}` : text
}

/** The lowest one-price, or 0 without a limit. It is rounded to the fen, so that the amount shown is accepted. */
export function minimumPrice(reference: Yuan = 0, minDiscount = 0): Yuan {
  return Math.max(Number(formatYuanAmount(preciseCalc(Number(reference), Number(minDiscount) / 100, '*'))), 0)
}

export const typedTerms = ({ price, pay_method, deposit }: PriceTerms): TypedTerms => ({
  price: amountText(price, ''),
  pay_method: pay_method || 'cod',
  deposit: deposit ? String(deposit) : '',
})

function depositProblem({ pay_method, deposit: typed }: TypedTerms, price: Yuan) {
  const deposit = Number(typed)
  if (pay_method === 'deposit') {
    if (deposit <= 0) return '预付金额需大于0'
    if (deposit >= price) return '预付金需小于一口价'
  } else {
    if (deposit <= 0) return '意向金需大于0'
    if (deposit > MAX_INTENTION_DEPOSIT) return '意向金不可超过200元'
    if (deposit >= price) return '意向金需小于一口价'
  }
  return PLAIN_DECIMAL.test(typed) ? '' : '请输入正确的金额'
}

export const minimumProblem = (price: Yuan, minimum: Yuan) =>
  price < minimum ? `价格不能低于￥${amountText(minimum)}` : ''

/** The agreed price stays when staff choose other products, which may cost ten times as much. */
export const PRICE_OF_OTHERS = '产品已更换，请重新确认一口价'

/** What keeps the terms from being saved; empty when nothing does. */
export function termsProblem(typed: TypedTerms, minimum: Yuan = 0) {
  const price = Number(typed.price)
  if (!Number.isFinite(price) || price <= 0) return '请输入正确的一口价'
  return minimumProblem(price, minimum) || (takesDeposit(typed.pay_method) ? depositProblem(typed, price) : '')
}

export const savedTerms = ({ price, pay_method, deposit }: TypedTerms) => ({
  price: Number(price),
  pay_method,
  deposit: takesDeposit(pay_method) ? Number(deposit) : 0,
})

export type SavedTerms = ReturnType<typeof savedTerms>
