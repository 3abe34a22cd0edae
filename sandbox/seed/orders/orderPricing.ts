/*
 * Turns quote lines into the goods and amounts of an order, for seeded orders among others.
 * `priceOrder` sends each line through `priceLine`, which finds the package or single quote and
 * refuses what cannot be sold, then adds up goods, freight, discount and the share due online.
 * Amounts are in yuan and go through `preciseCalc` and `sum`, not plain operators.
 */
import type { MedicinePayMethod, OrderLine, QuoteLine } from '@/api/types/order'
import { preciseCalc } from '@/utils/money'
import { refuse } from '../../core/answers'
import { picture } from '../../media/pictures'
import { medicines, topCategoryOf } from '../shop/medicines'
import { packages, type Package } from '../shop/packages'
import { medicineSummary, quoteIdOf, quotes } from '../shop/quotes'

const FREE_SHIPPING_FROM = 49
const SHIPPING = 6
const DISCOUNT_FROM = 199
const DISCOUNT = 10
const USUAL_DEPOSIT = 20

/**
 * Plain addition would drift, as 0.1 + 0.2 does in floating point. An empty list gives 0.
 */
export const sum = (values: number[]) => values.reduce((total, value) => preciseCalc(total, value, '+'), 0)

export function orderMedicine(id: number) {
  const medicine = medicines().get(id)
  return { ...medicineSummary(medicine), category_1: topCategoryOf(medicine) }
}

/**
 * The prices inside `set_items` are the medicines' list prices, for show; they need not add up to
 * what the package costs, which `priceLine` sets.
 */
export function packageContents({ title, desc, make_recipe, medicine_set_id, pharmacy_id, items }: Package): OrderLine {
  return {
    is_set: true,
    title,
    desc,
    make_recipe,
    medicine_set: { id: medicine_set_id, title, desc, images: [picture('product', title)] },
    set_items: items.map(({ medicine_id, num }) => ({
      id: quoteIdOf(medicine_id, pharmacy_id),
      num,
      price: medicines().get(medicine_id).list_price,
      medicine: orderMedicine(medicine_id),
    })),
  }
}

/**
 * Packages are looked up before single quotes, so an id found in both would count as a package.
 * `refuse` has to break off by throwing, since the lines after it use `offer` and `num` as valid.
 * Only packages have a live price, and a missing or zero one falls back to the usual price. A
 * limit of 0 means none.
 */
function priceLine({ quote_id, num }: QuoteLine, inLiveRoom: boolean) {
  const set = packages().find(quote_id)
  const offer = set ?? quotes().find(quote_id) ?? refuse('商品已下架')
  if (!Number.isInteger(num) || num < 1) refuse('购买数量有误')
  if (num > offer.stock) refuse('库存不足')
  if ('limit' in offer && offer.limit && num > offer.limit) refuse(`每单限购${offer.limit}件`)

  const price = (inLiveRoom && set?.live_price) || offer.price
  const contents = 'medicine_id' in offer ? { medicine: orderMedicine(offer.medicine_id) } : packageContents(offer)
  return { pharmacyId: offer.pharmacy_id, item: { ...contents, id: offer.id, price, num } }
}

interface PricingOptions {
  inLiveRoom?: boolean
  /** What a representative has settled with the customer; it replaces shipping and discount. */
  agreedPrice?: number
  /** Due online when the pay method asks for a deposit. */
  deposit?: number
}

/** The goods and amounts of an order. Prices come from the catalogue, never from the app. */
export function priceOrder(
  lines: QuoteLine[],
  pay_method: MedicinePayMethod,
  { inLiveRoom = false, agreedPrice, deposit }: PricingOptions = {},
) {
  // A product link sells one package at its own price, whatever count the app sends.
  const link = packages().find(lines[0]?.quote_id)
  // A shared package's own price beats an agreed one. An `agreedPrice` of 0 still counts as a
  // price, because only `undefined` means there is none.
  const onePrice = link?.sharer_id ? link.price : agreedPrice
  const priced = (link?.sharer_id ? [{ quote_id: link.id, num: 1 }] : lines).map((line) => priceLine(line, inLiveRoom))
  // An order without lines has no first item and is refused here.
  const pharmacy_id = priced[0]?.pharmacyId ?? refuse('请选择商品')
  if (priced.some((line) => line.pharmacyId !== pharmacy_id)) refuse('不同药店请分开下单')

  const items = priced.map(({ item }): OrderLine & { price: number; num: number } => item)
  const count = sum(items.map(({ num }) => num))
  const goods = sum(items.map(({ price, num }) => preciseCalc(price, num, '*')))
  // Without a fixed price, goods of 40 cost 6 in freight, so `amount` is 46; goods of 49 ship
  // free. Goods of 200 get 10 off and come to 190.
  const shipping_charges = onePrice === undefined && goods < FREE_SHIPPING_FROM ? SHIPPING : 0
  const usualDiscount = goods < DISCOUNT_FROM ? 0 : DISCOUNT
  // With a fixed price the reduction is only the difference: goods of 100 agreed at 80 show 20
  // off. Agreed at 120 they show 0, never a negative reduction, and the total is still 120.
  const premium_reduce_price = onePrice === undefined ? usualDiscount : Math.max(sum([goods, -onePrice]), 0)
  const total_price = onePrice ?? sum([goods, -premium_reduce_price])
  // The buyer's pages show the freight beside `total_price`, so only `amount` includes it.
  const amount = sum([total_price, shipping_charges])
  // A missing or zero deposit becomes 20, and none exceeds the amount. For an amount of 46, 20 is
  // paid online and 26 on delivery; for 16, all of it is paid online.
  const advance = Math.min(deposit || USUAL_DEPOSIT, amount)
  const online_pay_amount = { online: amount, deposit: advance, intention_deposit: advance, cod: 0 }[pay_method]

  return {
    pharmacy_id,
    items,
    pay_method,
    shipping_charges,
    premium_reduce_price,
    total_price,
    amount,
    online_pay_amount,
    cash_on_delivery_amount: sum([amount, -online_pay_amount]),
    total_num: count,
    item_num: count,
    set_num: sum(items.flatMap(({ set_items, num }) => (set_items ?? []).map((content) => (content.num ?? 0) * num))),
  }
}
