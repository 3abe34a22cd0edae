/*
 * Manages a pharmacy's medicine packages and the health questionnaire that belongs to each. Lists
 * work on records made from the stored packages, and both writing requests build their fields in
 * `packageFields`, which checks the staff and the chosen products. An edit generates the
 * questionnaire anew when the products change, and the control at the end takes it away, so that
 * reading it can be tried in that state.
 */
import type { Id } from '@/api/types/common'
import type { PackageRequest } from '@/api/types/packages'
import { TEMPLATE_NOT_READY } from '@/features/health/questions/template'
import { asNumber, isTrue, sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { paged, refuse } from '../../core/answers'
import { ask, control, oneOf } from '../../core/controls'
import { on, type RestRequest } from '../../core/rest'
import { matches } from '../../core/search'
import { generateQuestionnaire, questionnaireOf, questionnaires } from '../../seed/pharmacy/questionnaires'
import { medicines } from '../../seed/shop/medicines'
import { packageRecord, packages, type Package } from '../../seed/shop/packages'
import { quotes } from '../../seed/shop/quotes'

/**
 * Written by `withdrawQuestionnaire` and tested by `healthCollect`, so both have to use this very
 * text.
 */
const GENERATING = '生成中'

type Row = ReturnType<typeof packageRecord>

/**
 * A field without an entry falls back to the title. `num` searches the number of different
 * medicines, not the pieces of each.
 */
const SEARCHED: Record<string, (row: Row) => unknown[]> = {
  price: (row) => [row.price],
  id: (row) => [row.id],
  num: (row) => [row.medicines.length],
  product_name: (row) => row.medicines.flatMap((medicine) => [medicine.medicine_name, medicine.product_name]),
}

const packagesOf = (pharmacyId: unknown) =>
  packages()
    .rows.filter((row) => sameId(row.pharmacy_id, pharmacyId))
    .map(packageRecord)

on('getComboList', ({ params, pharmacyId }) => {
  const rows = packagesOf(params.pharmacy_id || pharmacyId)
    .filter((row) => matches(params.search, ...(SEARCHED[params.search_field ?? '']?.(row) ?? [row.title])))
    .filter((row) => !isTrue(params.on_sale) || row.status !== 'out-of-stock')
    .filter((row) => !isTrue(params.not_medicine) || row.type === '非药品')
  // Sorts in place, but on the array the filters have made. Any other `order_field` keeps the
  // stored order.
  if (params.order_field === 'name') rows.sort((a, b) => a.title.localeCompare(b.title, 'zh'))
  return paged(rows, params)
})

on('getMarketingQuote', ({ params, pharmacyId }) => {
  const rows = packagesOf(params.pharmacy_id || pharmacyId)
  // A negative page size asks for everything and gets a bare array instead of a page.
  return asNumber(params.page_size) < 0 ? rows : paged(rows, params)
})

function packageFields({ params, user }: RestRequest<PackageRequest>, pharmacy_id: number) {
  requireStaffOf(user, pharmacy_id)
  const { title = '', desc = '', status = 'retail', pay_method = 'cod' } = params
  // `num` comes last so that the count per package wins over a field of that name in the quote.
  const lines = params.medicines.map(({ quote_id, num }) => ({ ...quotes().get(quote_id), num }))
  // The comparison is strict, which is why `addCombo` turns the pharmacy's id into a number first.
  if (!lines.length || lines.some((line) => line.pharmacy_id !== pharmacy_id)) refuse('请选择本店的产品')
  // The stock is what the scarcest product allows: 10 in stock at 3 per package and 8 at 2 give 3
  // and 4, so 3 packages. One prescription medicine is enough to make the whole package need a
  // recipe.
  return {
    title,
    desc,
    status,
    pay_method,
    pharmacy_id,
    price: asNumber(params.price),
    min_discount: asNumber(params.min_discount),
    deposit: asNumber(params.deposit),
    stock: status === 'out-of-stock' ? 0 : Math.min(...lines.map(({ stock, num }) => Math.floor(stock / num))),
    make_recipe: lines.some(({ medicine_id }) => medicines().get(medicine_id).is_rx),
    items: lines.map(({ medicine_id, num }) => ({ medicine_id, num })),
  }
}

const medicineOfPicture = (imageId: unknown) => medicines().rows.find((row) => sameId(row.image_id, imageId))?.id

/**
 * Sorted, so that the order of the items does not matter. Counts are left out: a package with 2
 * boxes instead of 1 has the same products.
 */
const productsOf = ({ items }: Package) => String(items.map(({ medicine_id }) => medicine_id).sort())

on('addCombo', (request) => {
  // The new `medicine_set_id` is one above the highest in use: after 3 and 7 comes 8.
  packages().insert({
    ...packageFields(request, asNumber(request.params.pharmacy_id)),
    medicine_set_id: Math.max(...packages().rows.map((row) => row.medicine_set_id)) + 1,
    cover_medicine_id: medicineOfPicture(request.params.image[0]),
  })
})

on('editCombo', (request) => {
  const set = packages().get(request.params.id)
  const [cover] = request.params.image
  // Has to be read before the assignment below overwrites the items and with them the state to
  // compare.
  const before = { products: productsOf(set), cover: packageRecord(set).image[0]?.id }
  // The pharmacy is taken from the stored package, so an edit can't move it to another one and the
  // staff check applies to its owner.
  Object.assign(set, packageFields(request, set.pharmacy_id))
  // An unchanged picture is not looked up again, so the stored cover medicine stays.
  if (!sameId(cover, before.cover)) set.cover_medicine_id = medicineOfPicture(cover)
  // Changes to the price, the texts or the counts keep the questionnaire, including prompts edited
  // by hand.
  if (productsOf(set) !== before.products) generateQuestionnaire(set)
})

on('healthCollect', ({ params }) => {
  const questionnaire = questionnaireOf(packages().get(params.id))
  // The code lets the app tell a questionnaire still being generated from other refusals.
  return questionnaire.status === GENERATING
    ? refuse('健康表尚未生成完毕', { code: TEMPLATE_NOT_READY })
    : questionnaire
})

on('resethealthCollect', ({ params }) => generateQuestionnaire(packages().get(params.id)))

on('edithealthCollect', ({ params: { id, male_prompt, female_prompt }, user }) => {
  const set = packages().get(id)
  // The request names just the package, so the pharmacy to check against is read from it.
  requireStaffOf(user, set.pharmacy_id)
  Object.assign(questionnaireOf(set), { male_prompt, male_template: male_prompt, female_template: female_prompt })
})

/**
 * The new entry holds a status and nothing else, so earlier prompts and templates are not carried
 * over.
 */
export const withdrawQuestionnaire = control(
  'pharmacy/withdraw-questionnaire',
  "Take a package's questionnaire away until it is generated anew",
  {
    id: oneOf('Package', () => packages().rows.map(({ id, title }) => [id, title])),
    generating: ask('It is being generated, so reading it is refused', false),
  },
  ({ id, generating }: { id: Id; generating?: boolean }) =>
    void questionnaires().set(packages().get(id).id, { status: generating ? GENERATING : '' }),
)
