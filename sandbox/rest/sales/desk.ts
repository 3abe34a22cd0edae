/*
 * Feeds the sales desk with key figures, order lists, a visitor log and tasks. The lists start
 * from `deskOf`, whose `sees` lets a manager through to all rows of the pharmacy and others to
 * their own; request filters then narrow them further and `paged` comes last. A single task is
 * fetched through `staffTable` instead. At load time a listener is also added that reads task logs
 * when a recipe is decided.
 */
import type { SalesOrderFilter } from '@/api/types/sales'
import { isAnyOf, OrderStatus, PayStatus } from '@/features/orders/medicineOrders/codes'
import { FINISHED, RUNNING, TaskState } from '@/features/sales/desk/tasks'
import { paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { shares } from '../../seed/archives/shares'
import { awaitsShipping, isUnderWay, medicineOrders, type MedicineOrder } from '../../seed/orders/medicineOrders'
import { sum } from '../../seed/orders/orderPricing'
import { ownerOfOrder, salesOrderRecord } from '../../seed/sales/orders'
import { logOf, ownerOfTable, taskOf } from '../../seed/sales/tasks'
import { COMMISSION_RATIO, isStaffId, staffName, teamOf } from '../../seed/sales/team'
import { visitors } from '../../seed/sales/visitors'
import { recipeDecidedListeners } from '../workbench/recipes'
import { deskOf } from './access'
import { staffTable } from './tables'

/**
 * The groups differ from the pharmacy's own list: waiting for confirmation covers both the
 * pharmacy's and the customer's, and orders awaiting a review are kept apart from completed ones.
 */
const FILTERS: Record<SalesOrderFilter, (order: MedicineOrder) => boolean> = {
  all: () => true,
  wait_confirm: (order) => isAnyOf(order.order_status, OrderStatus.awaitingPharmacy, OrderStatus.awaitingCustomer),
  wait_deliver: awaitsShipping,
  send: isUnderWay,
  wait_comment: (order) => order.order_status === OrderStatus.awaitingReview,
  finish: (order) => order.order_status === OrderStatus.completed,
}

/**
 * A request for running tasks means every status not listed here, not just the one called
 * `RUNNING`.
 */
const ENDED: string[] = [FINISHED, TaskState.cancelled]

/** Newest first. With `staffId`, those of that representative alone. */
function ordersAt({ sees }: ReturnType<typeof deskOf>, staffId?: unknown) {
  // An order without an owner is left out. Since `sees` must hold as well, a `staffId` can narrow
  // what the user may see but never widen it.
  const counts = (owner: ReturnType<typeof ownerOfOrder>) =>
    owner && sees(owner) && (!staffId || isStaffId(owner.service_id, staffId))
  return medicineOrders()
    .rows.filter((order) => counts(ownerOfOrder(order)))
    .sort((a, b) => b.order_time.localeCompare(a.order_time))
}

on('getAllOverview', (request) => {
  const desk = deskOf(request)
  const orders = ordersAt(desk)
  const count = (filter: SalesOrderFilter) => orders.filter(FILTERS[filter]).length
  // Only paid orders bring revenue, and a missing amount counts as 0, while `orderCount` below
  // takes in unpaid and cancelled orders too.
  const revenue = sum(orders.filter((order) => order.pay_status === PayStatus.paid).map(({ amount = 0 }) => amount))
  // The ratio is a percentage: with a ratio of 5, a revenue of 200 would give 10 for `sales`.
  return {
    manager_name: teamOf(request.user, desk.pharmacyId)[0]?.manager ?? '',
    wait_confirm_order_count: count('wait_confirm'),
    wait_deliver_order_count: count('wait_deliver'),
    wait_reviler_order_count: count('send'),
    wait_evaluation_order_count: count('wait_comment'),
    revenue,
    sales: (revenue * COMMISSION_RATIO) / 100,
    orderCount: orders.length,
  }
})

on('getMarketingList', (request) => {
  const { order_status = 'all', search, phone_user_id, created_time_start, created_time_end } = request.params
  // Both bounds are needed and both are inclusive. `Date.parse` gives NaN for a date it cannot
  // read, and no order passes a comparison with NaN.
  const [start, end] = [Date.parse(created_time_start), Date.parse(created_time_end)]
  const rows = ordersAt(deskOf(request), phone_user_id)
    .filter(FILTERS[order_status as SalesOrderFilter] ?? refuse('订单状态有误'))
    .filter(({ order_time }) => Date.parse(order_time) >= start && Date.parse(order_time) <= end)
    .map(salesOrderRecord)
    .filter((row) => matches(search, row.customer?.name))
  return paged(rows, request.params)
})

on('medicationPersonnelOrder', (request) => {
  // The search here looks at `sale_customer`, while getMarketingList looks at `customer`. Both are
  // read from the finished record, so the mapping has to come first.
  const rows = ordersAt(deskOf(request), request.params.customer_service_user_id)
    .map(salesOrderRecord)
    .filter((row) => matches(request.params.search, row.sale_customer?.name))
  return paged(rows, request.params)
})

on('getVisterLog', (request) => {
  // The name stays empty on the user's own rows, so a name appears only where a colleague served
  // the visitor.
  const rows = visitors()
    .filter(deskOf(request).sees)
    .map((row) => ({
      ...row,
      customer_service_name: row.service_id === request.user.id ? '' : staffName(row.service_id),
    }))
  return paged(rows, request.params)
})

on('getMarketingTask', (request) => {
  const { status: wanted, search } = request.params
  const { sees } = deskOf(request)
  // Transferred tables are left out, and the right to see one goes by its owner. The status
  // compared is that of the task, so `taskOf` has to run before that filter.
  const rows = shares()
    .rows.filter((table) => !table.transferred && sees(ownerOfTable(table)))
    .map(taskOf)
    .filter(({ status }) => (wanted === RUNNING ? !ENDED.includes(status) : status === wanted))
    .filter((task) => matches(search, task.customer_name, task.customer_service_name))
    .sort((a, b) => b.date_updated.localeCompare(a.date_updated))
  return paged(rows, request.params)
})

on('getMarketingTaskDetail', ({ params, user }) => logOf(staffTable(user, params.id)))

// A step of a log gets its time when the log is first read. Reading it now gives the doctor's decision its true time.
recipeDecidedListeners.push(({ id }) =>
  shares()
    .rows.filter(({ recipe_id }) => recipe_id === id)
    .forEach(logOf),
)
