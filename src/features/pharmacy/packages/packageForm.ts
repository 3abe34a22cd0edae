/*
 * Carries a package between its stored record, the editing form and the request that saves it. The
 * form holds amounts as texts for the input fields, and `packageRequest` turns them back into
 * numbers. `addItems` and `chooseMain` change the given form in place. `packageRefusal` is to be
 * asked before the request is built, since the request itself checks nothing.
 */
import type { Id } from '@/api/types/common'
import type { MedicinePayMethod } from '@/api/types/order'
import type { PackageMedicine, PackageRecord, PackageRequest } from '@/api/types/packages'
import { asList, asNumber, asText, isPresent, sameId } from '@/utils/loose'
import { preciseCalc, yuanToFen, type Fen } from '@/utils/money'
import { validationRules } from '@/utils/validationRules'
import { saleStatusIndex, saleStatusName } from '../forms/saleStatuses'

export const PAY_METHODS: { id: MedicinePayMethod; name: string }[] = [
  { id: 'cod', name: '货到付款' },
  { id: 'online', name: '全额预付' },
  { id: 'deposit', name: '预付金 + 货到付款' },
]

export const PACKAGE_RULES = {
  title: [{ required: true, message: '请输入套餐名称' }, validationRules.minLength(2, '套餐名')],
  desc: [{ required: true, message: '请输入套餐描述' }],
  price: [{ required: true, message: '请输入套餐金额' }, validationRules.positiveNumber],
}

export type QuoteSetItem = PackageMedicine & { num: number }

export type PackageForm = ReturnType<typeof packageFormOf>

export function packageFormOf(stored: PackageRecord) {
  // Each item is copied, so changing a quantity in the form leaves the stored record alone. A
  // missing quantity becomes 1.
  const items = asList(stored.medicines).map((item): QuoteSetItem => ({ ...item, num: asNumber(item.num, 1) }))
  const pictureIds: (Id | undefined)[] = asList(stored.image).map(({ id }) => id)
  // The record does not name its main product: it is the one whose picture comes first. With
  // pictures 91 and 95, that is the item with `image_id` 91; without a match there is none.
  const main: Partial<QuoteSetItem> | undefined = items.find((item) => sameId(item.image_id, pictureIds[0]))
  return {
    title: asText(stored.title),
    desc: asText(stored.desc),
    status: stored.status ?? 'retail',
    price: asText(stored.price ?? 0),
    pay_method: stored.pay_method || 'cod',
    deposit: asText(stored.deposit || ''),
    min_discount: asText(stored.min_discount || ''),
    items,
    /** The main product keeps that role, and supplies the cover, even after it is removed from `items`. */
    main,
    pictureIds,
  }
}

/**
 * Each line is turned into fen before adding, so fractions do not pile up: 0.70 × 3 adds 210.
 */
export const itemsTotal = (items: QuoteSetItem[]): Fen =>
  items.reduce((sum, { price, num }) => sum + yuanToFen(preciseCalc(asNumber(price), num, '*')), 0)

export function addItems(form: PackageForm, rows: PackageMedicine[]) {
  // Rows added earlier in the loop are seen by the check too, so a product that occurs twice in
  // `rows` is added once.
  for (const row of rows) if (!form.items.some(({ id }) => sameId(id, row.id))) form.items.push({ ...row, num: 1 })
}

export function chooseMain(form: PackageForm, { id }: Partial<QuoteSetItem>) {
  // Compared strictly, so the id must have the same type as in `items`. An id that is not found
  // changes nothing.
  const main = form.items.find((item) => item.id === id)
  if (!main) return
  form.main = main
  // Replaces all former pictures. A main product without a picture leaves one undefined entry,
  // which still passes the length check in `packageRefusal` and is filtered out of the request.
  form.pictureIds = [main.image_id]
  form.items = [main, ...form.items.filter((item) => item !== main)]
}

/** A key for the set of products, whatever their sequence and quantities. */
export const productsKey = (items: PackageMedicine[]) => String(items.map(({ id }) => asText(id)).sort())

/** What stands in the way of saving, once the fields have passed `PACKAGE_RULES`. */
export function packageRefusal({ items, pictureIds, price, min_discount, pay_method, deposit }: PackageForm) {
  const discount = asNumber(min_discount)
  if (!items.length) return '请先选择产品'
  if (!pictureIds.length) return '请选择主产品'
  // A price equal to the total passes: 210 against 210 fen is no refusal, 211 is.
  if (yuanToFen(asNumber(price)) > itemsTotal(items)) return '套餐金额必须小于产品总额'
  // An empty discount counts as 0 and is refused here; exactly 100 is allowed.
  if (discount <= 0 || discount > 100) return '最低折扣需在0-100之间'
  if (pay_method !== 'deposit') return undefined
  if (asNumber(deposit) <= 0) return '预定金必须大于0'
  return asNumber(deposit) > asNumber(price) ? '预定金不可大于套餐金额' : undefined
}

/**
 * Spreading `stored` first lets fields that the form does not know, such as `medicine_set_id`, go
 * back unchanged, while the form's values override the rest. A deposit left in the form is sent as
 * 0 under another pay method.
 */
export function packageRequest(stored: PackageRecord, form: PackageForm): PackageRequest {
  const { title, desc, status, pay_method } = form
  return {
    ...stored,
    title,
    desc,
    status,
    pay_method,
    saleStatus: saleStatusIndex(status),
    price: asNumber(form.price),
    min_discount: asNumber(form.min_discount),
    deposit: pay_method === 'deposit' ? asNumber(form.deposit) : 0,
    image: form.pictureIds.filter(isPresent),
    medicines: form.items.map(({ quote_id, num }) => ({ quote_id, num })),
  }
}

/** What colleagues may change while an editor is open; the `rows` name the products. */
export const packageTexts =
  (rows: PackageMedicine[]) =>
  ({ title, desc, status, price, pay_method, deposit, min_discount, medicines }: PackageRequest) => {
    const terms = PAY_METHODS.find(({ id }) => id === pay_method)?.name ?? ''
    // A request names its products by `quote_id` alone, so their names are looked up in `rows`.
    const nameOf = (id?: Id) => asText(rows.find(({ quote_id }) => sameId(quote_id, id))?.medicine_name)
    return [
      asText(title),
      asText(desc),
      saleStatusName(status),
      `${asNumber(price)}元`,
      deposit ? `${terms}（预付${deposit}元）` : terms,
      `最低折扣${asNumber(min_discount)}%`,
      medicines.map(({ quote_id, num }) => `${nameOf(quote_id)}×${num}`).join('、'),
    ]
  }
