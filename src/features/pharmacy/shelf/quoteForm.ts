/*
 * Turns a stored quote into the texts and choices of an edit form, and the form back into the
 * fields to send. `quoteFormOf` fills gaps and unknown values with defaults, `changeStatus` keeps
 * status and stock in step, and `quoteFields` converts the texts to numbers.
 */
import type { QuoteRecord, SaleStatus } from '@/api/types/medicine'
import { formatDate, toISO8601 } from '@/utils/date'
import { asNumber, asText } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'
import { SALE_STATUSES, saleStatusIndex, saleStatusName } from '../forms/saleStatuses'

export const QUOTE_EDITOR_PATH = '/pages/pharmacy/productShelf/detail'

/**
 * The order matters: the place in this list, counted from 1, is sent as `quality`, so 假一赔千 goes
 * out as 3.
 */
const COMMITMENTS = ['假一赔十', '假一赔百', '假一赔千', '假一赔万'] as const
const FIRST_STOCK = 1000
const RESTOCKED = 999

export const COMMITMENT_OPTIONS = COMMITMENTS.map((name) => ({ id: name, name }))

export const QUOTE_RULES = { price: [{ required: true, message: '请输入零售价格' }, validationRules.positiveNumber] }

export type QuoteForm = ReturnType<typeof quoteFormOf>

/** Without a quote, the form of a new one. */
export const quoteFormOf = (quote?: QuoteRecord) => ({
  status: (SALE_STATUSES[saleStatusIndex(quote?.status)] ?? SALE_STATUSES[0]).id,
  commitment: COMMITMENTS.find((text) => text === quote?.commitment) ?? COMMITMENTS[0],
  price: asText(quote?.price ?? 0),
  stock: asNumber(quote?.stock, FIRST_STOCK),
  limit: asText(quote?.limit || ''),
  expire: formatDate(quote?.expire),
  source: asText(quote?.source),
})

export function changeStatus(form: QuoteForm, status: SaleStatus) {
  // Choosing the current status again must not restock: retail with stock 0 stays at 0.
  if (status === form.status) return
  form.status = status
  form.stock = status === 'out-of-stock' ? 0 : form.stock || RESTOCKED
}

/**
 * The spread comes first so that the converted values replace the form's texts. An empty expiry is
 * sent as null.
 */
export const quoteFields = (form: QuoteForm) => ({
  ...form,
  saleStatus: saleStatusIndex(form.status) + 1,
  quality: COMMITMENTS.indexOf(form.commitment) + 1,
  price: Number(form.price),
  limit: asNumber(form.limit),
  expire: toISO8601(form.expire) || null,
})

/** What orders and colleagues may change while an editor is open. A product that is sold out has no stock. */
export const offerTexts = ({ status, price, stock, limit }: ReturnType<typeof quoteFields>) => [
  saleStatusName(status),
  `${price}元`,
  status === 'out-of-stock' ? '' : `库存${stock}`,
  limit ? `每单限购${limit}` : '不限购',
]
