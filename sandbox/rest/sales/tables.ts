/*
 * Serves the health tables that staff share with customers: showing one, confirming it and listing
 * them for a sales desk. A handler that takes a table id passes through ownTable or staffTable
 * before it reads or writes a field. Confirming binds the account to the member, copies the
 * answers to a family member and then updates the table. What the customer may still do follows
 * from the stored status together with recipe_id and order_id.
 */
import { isDeepStrictEqual } from 'node:util'
import type { DeliveryAddress } from '@/api/types/address'
import type { MemberShareRecord } from '@/api/types/member'
import type { ShareTableInfo, TableConfirmation } from '@/api/types/share'
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { asNumber, sameId } from '@/utils/loose'
import { isStaff, requireStaffOf } from '../../core/access'
import { notFound, paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { addresses, addressesOf } from '../../seed/account/addresses'
import type { User } from '../../seed/account/users'
import { shares, type Share } from '../../seed/archives/shares'
import { doctors } from '../../seed/health/doctors'
import { familyMembers, personsOf, verifiedBy } from '../../seed/health/family'
import { recipeImage } from '../../seed/health/recipes'
import { numberOf } from '../../seed/orders/medicineOrders'
import { bindAccount, memberOf, memberOfAccount } from '../../seed/sales/members'
import { salesOrderRecord } from '../../seed/sales/orders'
import { orderOfTable, ownerOfTable, recipeOfTable } from '../../seed/sales/tasks'
import { staffName } from '../../seed/sales/team'
import { medicines } from '../../seed/shop/medicines'
import { packages } from '../../seed/shop/packages'
import { now } from '../../seed/time'
import { currentDesk } from './access'

const NOT_THE_CUSTOMER = 400111

const STATUS_TEXTS = { running: '未确认', confirmed: '已确认', cancelled: '已取消', expired: '已失效' }
const RECIPE_TEXTS = { pending: '待审核', approved: '审核通过', rejected: '审核不通过' }

/** The table of a member who is not bound yet belongs to the first customer who confirms it. */
function isCustomerOf(table: Share, user: User) {
  const bound = memberOf(table.sale_customer_id)?.customer_id
  // A bound member admits one account only. For an unbound one, staff are turned away, and so is a
  // user for whom memberOfAccount already finds a member, so that an account does not claim a
  // second one.
  return bound ? bound === user.id : !isStaff(user) && !memberOfAccount(user.id)
}

/**
 * Returns the table or refuses, so callers need no check of their own. recipeOrders.ts also relies
 * on it before it links a recipe.
 */
export function ownTable(user: User, id: unknown) {
  const table = shares().get(id)
  return isCustomerOf(table, user) ? table : refuse('这份健康信息表不是发给您的', { code: NOT_THE_CUSTOMER })
}

/**
 * The right to see a table follows from the pharmacy of its owner, as ownerOfTable finds it, not
 * from the table's own pharmacy_id.
 */
export function staffTable(user: User, id: unknown) {
  const table = shares().get(id)
  requireStaffOf(user, ownerOfTable(table).pharmacy_id)
  return table
}

/** Until the prescription is requested, the customer may confirm again. */
const isOpen = ({ status, recipe_id, order_id }: Share) =>
  status === 'running' || (status === 'confirmed' && !recipe_id && !order_id)

/**
 * Joins the table with its family member, package, doctor and order. The status given here is not
 * the stored one: 'pending' means that the customer can still confirm, and the rest is 'expired'.
 * A confirmed table without recipe_id and order_id is 'pending'; with recipe_id 7 it becomes
 * 'expired'.
 */
export function tableInfo(table: Share): ShareTableInfo {
  const { id, quote_id = 0, quote_num, quote_is_rx, pay_method, deposit, doctor_id, relation, address } = table
  // A table may have no family member yet. The empty object then leaves the personal fields
  // undefined.
  const { name, id_card, sex, age, phone, birth_date } = familyMembers().find(table.family_member_id) ?? {}
  const [mainMedicine] = packages().find(quote_id)?.items ?? []
  return {
    id,
    quote_id,
    quote_num,
    quote_is_rx,
    pay_method,
    deposit,
    doctor_id,
    relation,
    address,
    name,
    id_card,
    sex,
    age,
    phone,
    birth_date,
    info_json: table.info_json,
    replenish: table.replenish,
    pharmacy_id: table.pharmacy_id,
    custom_quote_set: Boolean(table.custom_quote_set),
    quotes: table.quotes ?? [],
    diagnosis: medicines().find(mainMedicine?.medicine_id)?.disease?.split(' ')[0],
    doctor_seat_no: doctors().find(doctor_id)?.seat_no,
    status: isOpen(table) ? 'pending' : 'expired',
    order_id: orderOfTable(table)?.id,
    task_id: table.transferred ? 0 : id,
  }
}

on('getShareTableInfo', ({ params, user }) => {
  if (isStaff(user)) {
    // Staff get the two ids only. The full table is given to them by getShareTableInfoPower, which
    // refuses customers.
    const { id, task_id } = tableInfo(staffTable(user, params.id))
    return { id, task_id, is_customer: false }
  }
  return { ...tableInfo(ownTable(user, params.id)), is_customer: true }
})

on('getShareTableInfoPower', ({ params, user }) =>
  isStaff(user) ? tableInfo(staffTable(user, params.id)) : refuse('没有查看权限', { code: NOT_THE_CUSTOMER }),
)

on('editMemberShare', ({ params, user }) => {
  Object.assign(staffTable(user, params.id), { relation: asNumber(params.relation), info_json: params.info_json })
})

/** Copies the form to the medication person, which is where the doctor reads the answers. */
function savePerson(table: Share, user: User, form: TableConfirmation) {
  const { name, phone, sex, age, relation, id_card, birth_date, replenish, info_json } = form
  const family = personsOf(user.id)
  // The first match wins: the table's own person, then the same id_card, then the same name, and
  // last a new row. The name counts only if at least one side lacks an id_card. With card A in the
  // form and card B on a namesake, a new person is inserted.
  const person =
    // A broadcast's table is made for the customer, who may name somebody else.
    (table.is_live ? undefined : familyMembers().find(table.family_member_id)) ??
    family.find((known) => id_card && known.id_card === id_card) ??
    family.find((known) => known.name === name && !(id_card && known.id_card)) ??
    familyMembers().insert({ userId: user.id, name, relation })
  // A broadcast's table asks for the sign data. The doctor reads them as the latest form, as for any other table.
  const answers = { info_json, ...(table.is_live && { health_json: info_json }) }
  // What verifiedBy returns is spread last and so replaces the sex, birth_date and age typed into
  // the form. If the form has no id_card, the one already stored for the person is used.
  const identity = { sex, birth_date, age: asNumber(age), ...verifiedBy(id_card || person.id_card) }
  return Object.assign(person, { name, phone, replenish }, identity, answers)
}

function saveAddress(user: User, address: DeliveryAddress) {
  // Stored rows also carry user_id and is_default, which would make a strict comparison of the
  // whole row fail. Comparing through deliveryAddressOf lets a repeated confirmation reuse the
  // address it saved before.
  const isSame = (known: DeliveryAddress) => isDeepStrictEqual(deliveryAddressOf(known), address)
  return addressesOf(user.id).find(isSame) ?? addresses().insert({ ...address, user_id: user.id, is_default: false })
}

on('confirmShareTableInfo', ({ params, user }) => {
  // A JSON body keeps its numbers and flags.
  const form = params as TableConfirmation
  const table = ownTable(user, form.id)
  // This has to come before the first write, since binding, person and table are changed one after
  // another below.
  if (!isOpen(table)) refuse('分享链接已失效')

  bindAccount(memberOf(table.sale_customer_id) ?? notFound('会员不存在'), user)
  const family_member_id = savePerson(table, user, form).id
  const { info_json, replenish, address } = form
  // Keeping family_member_id lets a later confirmation update the same person, except for a
  // broadcast's table, where savePerson ignores it. The address stays on the table as typed, while
  // saveAddress adds it to the user's address book if it is not there yet.
  Object.assign(table, { family_member_id, info_json, replenish, address, status: 'confirmed', date_confirmed: now() })
  return { family_member_id, address_id: address ? saveAddress(user, address).id : undefined }
})

/**
 * Recipe and order are looked up separately, and either may be absent. The doctor's name is taken
 * from the order's record, so a recipe without an order shows none.
 */
function shareRecord(table: Share): MemberShareRecord {
  const recipe = recipeOfTable(table)
  const order = orderOfTable(table)
  const shown = order && salesOrderRecord(order)
  return {
    id: table.id,
    sharer: staffName(table.sharer_id),
    sharer_date: table.date_created,
    status: STATUS_TEXTS[table.status],
    sale_customer_name: memberOf(table.sale_customer_id)?.name,
    quote_set_name: table.custom_quote_set ? '自定义套餐' : (packages().find(table.quote_id)?.title ?? '无产品'),
    order: shown && { id: shown.id, code: shown.order_code, status: shown.status },
    recipe: recipe && {
      code: `CF${numberOf(recipe.id, table.date_created)}`,
      status: RECIPE_TEXTS[recipe.status],
      doctor: shown?.doctor,
      image: recipeImage(recipe),
    },
  }
}

on('memberShare', (request) => {
  const { id, search } = request.params
  const { sees } = currentDesk(request)
  // The filter makes a new array, so the sort below does not reorder the stored rows. The text
  // search comes after shareRecord because it compares the customer name that is looked up there,
  // and paging comes last so that it counts only matching rows.
  const rows = shares()
    .rows.filter((table) => sees(ownerOfTable(table)))
    .filter((table) => !id || sameId(memberOf(table.sale_customer_id)?.customer_id, id))
    .sort((a, b) => b.date_created.localeCompare(a.date_created))
    .map(shareRecord)
    .filter((row) => matches(search, row.sale_customer_name))
  return paged(rows, request.params)
})
