/*
 * Reads recipes and stores a doctor's decision on them. A decision must come from a doctor and
 * concern a pending recipe; an approval first brings the medicine order into line, then the
 * decision is stored and the recipeDecidedListeners are called. Reads go through recipeRecord,
 * which turns quote ids into medicines or packages and adds the dosages from the stored decision.
 */
import type { RecipeRecord } from '@/api/types/doctor'
import type { QuoteLine } from '@/api/types/order'
import type { RecipeDecision, RecipeLine, RecipePackageItem } from '@/api/types/workbench'
import { DeliveryStatus, OrderStatus, PayStatus } from '@/features/orders/medicineOrders/codes'
import { isDrug, lineRow } from '@/features/workbench/writer/sheet'
import { sameId } from '@/utils/loose'
import { notFound, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { addressesOf } from '../../seed/account/addresses'
import { recipeImage, recipes, type Recipe } from '../../seed/health/recipes'
import { medicineOrders } from '../../seed/orders/medicineOrders'
import { orderMedicine, packageContents, priceOrder } from '../../seed/orders/orderPricing'
import { pharmacies } from '../../seed/pharmacy/pharmacies'
import { packages } from '../../seed/shop/packages'
import { quotes } from '../../seed/shop/quotes'
import { now } from '../../seed/time'
import { priceAtCheckout } from '../orders/medicineOrderControls'
import { orderPlacedListeners } from '../orders/medicineOrders'
import { uploads } from '../sharing/uploads'
import { requireDoctor } from './seats'

/** Called once a doctor's decision is stored and the order has followed it. */
export const recipeDecidedListeners: ((recipe: Recipe) => void)[] = []

/**
 * A quote_id may name a package or a single quote, and packages are tried first. If neither table
 * has it, the line is kept with an undefined quote.
 */
function recipeLine(line: QuoteLine, decision?: RecipeDecision): RecipeLine {
  // The dosage is matched by quote id and stays undefined until there is a decision that lists the
  // item.
  const prescribed = ({ id, num, medicine }: RecipePackageItem) => {
    const recipe_dosage = decision?.medicines.find(({ quote_id }) => sameId(quote_id, id))?.dosage
    return { id, num, medicine: medicine && { ...medicine, recipe_num: num, recipe_dosage } }
  }

  const set = packages().find(line.quote_id)
  if (set) {
    const set_items = packageContents(set).set_items?.map(prescribed)
    return { ...line, quote: { pharmacy_id: set.pharmacy_id, is_set: true, set_items } }
  }
  const quote = quotes().find(line.quote_id)
  const item = quote && prescribed({ id: quote.id, num: line.num, medicine: orderMedicine(quote.medicine_id) })
  return { ...line, quote: item && { pharmacy_id: quote.pharmacy_id, medicine: item.medicine } }
}

function recipeRecord(recipe: Recipe): RecipeRecord {
  // The raw decision is left out of the record; its dosages still reach the client through the
  // lines.
  const { decision, ...fields } = recipe
  const medicines = recipe.medicines.map((line) => recipeLine(line, decision))
  // Images whose upload cannot be found are dropped. The pharmacy is taken from the first line, so
  // a recipe without lines has no pharmacy name.
  return {
    ...fields,
    order_id: medicineOrders().rows.find(({ recipe_id }) => sameId(recipe_id, recipe.id))?.id,
    medicines,
    images: recipe.image_ids?.flatMap((id) => uploads().find(id)?.url ?? []),
    pharmacy_name: pharmacies().find(medicines[0]?.quote?.pharmacy_id)?.name,
    recipe_image: recipeImage(recipe),
  }
}

/**
 * One package line is enough to make the whole recipe count as a package.
 */
const holdsPackage = ({ medicines }: Recipe) => medicines.some((line) => packages().find(line.quote_id))

/** A package is sold as it is. Otherwise the doctor's rows count, beside the goods that need no prescription. */
function prescribedLines(recipe: Recipe, decision: RecipeDecision) {
  if (holdsPackage(recipe)) return recipe.medicines
  const rows = decision.medicines.map(({ quote_id, num }) => ({ quote_id: Number(quote_id), num: Number(num) }))
  // If the customer asked for drug A and plain goods B, and the doctor writes drug C, the result
  // is C and B: the doctor's rows replace the drugs, and the other goods are carried over.
  return [...rows, ...recipe.medicines.filter((line) => !isDrug(lineRow(recipeLine(line))))]
}

/**
 * Used when no order is waiting for this recipe. The address is null if the customer has no
 * default one.
 */
function placeOrderFor(recipe: Recipe, lines: QuoteLine[]) {
  const order = medicineOrders().insert({
    ...priceAtCheckout(lines),
    user_id: recipe.user_id,
    recipe_id: recipe.id,
    order_time: now(),
    order_status: OrderStatus.awaitingPrescription,
    pay_status: PayStatus.unpaid,
    delivery_status: DeliveryStatus.waiting,
    address: addressesOf(recipe.user_id).find((address) => address.is_default) ?? null,
  })
  // The listeners see the order while it still awaits the prescription; approve moves the status
  // on after this returns.
  orderPlacedListeners.forEach((listener) => listener(order, recipe))
  return order
}

function approve(recipe: Recipe, decision: RecipeDecision) {
  // Looked up before anything changes, so an approval without a picture leaves both recipe and
  // order as they were.
  const picture = uploads().find(decision.recipe_image_id) ?? refuse('请上传处方图片')
  const lines = prescribedLines(recipe, decision)
  const waiting = medicineOrders().rows.find(
    (order) => sameId(order.recipe_id, recipe.id) && order.order_status === OrderStatus.awaitingPrescription,
  )
  // The customer buys what the doctor has prescribed, unless the goods have an agreed price or something has been paid.
  if (waiting?.pay_status === PayStatus.unpaid && !recipe.custom_quote_set && !holdsPackage(recipe)) {
    // Prices depend on the pay method, so one already chosen is kept, and online is assumed when
    // there is none.
    Object.assign(waiting, priceOrder(lines, waiting.pay_method ?? 'online'))
  }
  // An order that is already waiting is reused, which keeps one purchase from becoming two orders.
  const order = waiting ?? placeOrderFor(recipe, lines)
  order.order_status = OrderStatus.awaitingCustomer
  // Only the path is kept: the picture was uploaded under the console's origin, and the customer's app has another.
  Object.assign(recipe, { medicines: lines, recipe_image: new URL(picture.url).pathname })
  return order.id
}

on('getRecipe', ({ params, user }) => {
  const recipe = recipes().get(params.id)
  // The owner and any doctor may read it. Others get the not-found answer, not a refusal of
  // access.
  return recipe.user_id === user.id || user.is_doctor ? recipeRecord(recipe) : notFound()
})

on('setRecipe', ({ params, user }) => {
  requireDoctor(user)
  const recipe = recipes().get(params.id)
  // A recipe is decided once. A second approval would otherwise find no waiting order and place
  // another.
  if (recipe.status !== 'pending') refuse('该处方已处理')
  if (params.action === 'rejected' && !params.invalid_reason) refuse('请输入拒绝理由')

  // Runs before the status is stored, so if approve refuses, the recipe stays pending and can be
  // decided again.
  const order_id = params.action === 'approved' ? approve(recipe, params) : undefined
  // The whole request is kept as the decision, because recipeLine later reads the dosages from it.
  Object.assign(recipe, { status: params.action, diagnosis: params.info, decision: params })
  recipeDecidedListeners.forEach((listener) => listener(recipe))
  return { order_id }
})
