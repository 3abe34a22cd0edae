/*
 * Seeds the shared health tables of one representative, one for each stage a table can be in.
 * Every row states only what sets it apart, and the builder at the end fills in the rest from
 * common defaults. The ids tie the rows to the seeded orders, recipes, packages and members, so
 * those seeds have to hold the same ids.
 */
import type { HealthQuestion } from '@/api/types/healthQuestion'
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { addressesOf } from '../account/addresses'
import { accounts } from '../account/users'
import type { Share } from '../archives/shares'
import { DoctorId } from '../health/doctors'
import { PersonId } from '../health/family'
import { RecipeId } from '../health/recipes'
import { OrderId } from '../orders/medicineOrders'
import { PharmacyId } from '../pharmacy/pharmacies'
import { PackageId } from '../shop/packages'
import { daysAgo } from '../time'
import { StudentId } from '../trainees/students'
import { SaleCustomerId } from './members'

/** The first four wait for the account `customer`; `expired` has become a completed order. */
export const TableId = {
  plain: 11,
  withDeposit: 12,
  designatedDoctor: 13,
  nameless: 14,
  expired: 15,
  awaitingPrescription: 16,
  shipped: 17,
  transferred: 18,
  cancelled: 19,
} as const

/**
 * The `check` and `radio` answers are arrays of chosen options, while an `input` answer is a plain
 * string.
 */
const ANSWERS: HealthQuestion[] = [
  { question: '近一个月有哪些不适？', type: 'check', option: ['头晕', '心悸', '失眠', '无'], input: ['头晕'] },
  { question: '是否每天按时服药？', type: 'radio', option: ['是', '偶尔漏服', '否'], input: ['是'] },
  { question: '最近一次测得的血压', type: 'input', option: [], input: '142/88 mmHg' },
]

/**
 * Replaces the default package. The three fields belong together: price and prescription flag are
 * written out here, not looked up by `quote_id`.
 */
const COLD = { quote_id: PackageId.cold, quote_is_rx: false, price: 59.9 }
/**
 * Overrides the default person, answers and address, for a table on which the customer has yet to
 * give them.
 */
const LEFT_TO_CUSTOMER = { family_member_id: 0, is_manual: true, info_json: '', address: null }

/**
 * Besides linking the order, `order_id` makes the builder below add a `date_confirmed`.
 */
const ordered = (order_id: number, recipe_id?: number): Partial<Share> => ({ status: 'confirmed', order_id, recipe_id })

/** The health tables that the account `service` has shared. */
export function representativesTables(): Share[] {
  const address = deliveryAddressOf(addressesOf(accounts.customer.id)[0])
  const rows: [id: number, daysOld: number, Partial<Share>][] = [
    [TableId.plain, 0.1, { address: { ...address, address: '' }, remark: '客户晚上方便接电话' }],
    [TableId.withDeposit, 0.3, { pay_method: 'intention_deposit', deposit: 30 }],
    [TableId.designatedDoctor, 0.6, { doctor_id: DoctorId.online }],
    [TableId.nameless, 0.9, { ...COLD, ...LEFT_TO_CUSTOMER }],
    [TableId.expired, 7, ordered(OrderId.completed, RecipeId.approved)],
    [TableId.awaitingPrescription, 2.5, ordered(OrderId.needsPrescription, RecipeId.pending)],
    [TableId.shipped, 4.6, { ...COLD, ...ordered(OrderId.shipped) }],
    [TableId.transferred, 8, { ...LEFT_TO_CUSTOMER, sale_customer_id: SaleCustomerId.managers, transferred: true }],
    [TableId.cancelled, 9, { ...LEFT_TO_CUSTOMER, sale_customer_id: SaleCustomerId.unbound, status: 'cancelled' }],
  ]
  // The row's own fields are spread last, so they win over the defaults. An ordered table is
  // confirmed 0.1 day, or 2.4 hours, after it was shared: one that is 7 days old gets a
  // `date_confirmed` of 6.9 days ago.
  return rows.map(([id, daysOld, fields]) => ({
    id,
    pharmacy_id: PharmacyId.live,
    sharer_id: accounts.service.id,
    date_created: daysAgo(daysOld),
    quote_id: PackageId.pressure,
    quote_num: 1,
    quote_is_rx: true,
    price: 258,
    pay_method: 'online',
    deposit: 0,
    sale_customer_id: SaleCustomerId.bound,
    family_member_id: PersonId.self,
    relation: 1,
    address,
    // As the tables of a trainee, they are in the way of none that the builder makes for the same member.
    student_id: StudentId.customerInSecondColumn,
    info_json: JSON.stringify(ANSWERS),
    status: 'running',
    ...(fields.order_id && { date_confirmed: daysAgo(daysOld - 0.1) }),
    ...fields,
  }))
}
