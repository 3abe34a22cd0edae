import type { MarketingTaskLogRecord, MarketingTaskRecord } from '@/api/types/sales'
import { hasLeftPharmacy, isAnyOf, OrderStatus } from '@/features/orders/medicineOrders/codes'
import { FINISHED, TaskState } from '@/features/sales/desk/tasks'
import { sameId } from '@/utils/loose'
import { defineState } from '../../core/state'
import { users } from '../account/users'
import type { Share } from '../archives/shares'
import { recipes } from '../health/recipes'
import { medicineOrders, PARCEL_ROUTE } from '../orders/medicineOrders'
import { now } from '../time'
import { memberOf } from './members'
import { staffName } from './team'

// A marketing task is a shared table seen from the desk, under the same id. Its log is read off the table, its
// prescription and its order, so it follows them whichever handler or control has moved them.

type Step = [status: string, desc: string, time?: string]

export const recipeOfTable = (table: Share) => recipes().find(table.recipe_id)

/** A table without goods gets its order only when the doctor has prescribed some. */
export const orderOfTable = ({ order_id, recipe_id }: Share) =>
  medicineOrders().rows.find((order) => order.id === order_id || sameId(order.recipe_id, recipe_id))

const CALLED_OFF = [OrderStatus.cancelled, OrderStatus.cancelledByPharmacy, OrderStatus.refunded]
const WITH_PHARMACY = [OrderStatus.awaitingPharmacy, OrderStatus.accepted]
const RECEIVED = [OrderStatus.awaitingReview, OrderStatus.completed]

function* stepsOf(table: Share): Generator<Step> {
  const recipe = recipeOfTable(table)
  const order = orderOfTable(table)
  const state = order?.order_status

  yield [TaskState.unconfirmed, `${staffName(table.sharer_id)}分享了健康信息采集表`, table.date_created]
  if (table.status === 'cancelled') yield [TaskState.cancelled, '客服取消了任务']
  if (table.date_confirmed) yield [TaskState.awaitingPrescription, '客户已确认健康信息', table.date_confirmed]
  if (recipe?.status === 'rejected')
    yield [TaskState.prescriptionRefused, `医生拒绝开方：${recipe.decision?.invalid_reason}`]
  if (recipe?.status === 'approved') yield [TaskState.awaitingConfirmation, '医生已开处方，等待客户确认订单']
  if (!order) return

  const [shipping, arrival] = [order.traces?.[0], order.traces?.[PARCEL_ROUTE.length - 1]]
  if (isAnyOf(state, ...WITH_PHARMACY, ...RECEIVED)) yield [TaskState.unshipped, '客户已确认订单，等待药店发货']
  if (hasLeftPharmacy(order)) yield [TaskState.shipped, `药店已发货：${order.express_company}`, shipping?.time]
  if (isAnyOf(state, ...RECEIVED)) yield [TaskState.awaitingReview, '客户已收货', arrival?.time]
  if (state === OrderStatus.completed)
    yield [FINISHED, '客户已评价，订单完成', order.review ? undefined : arrival?.time]
  if (isAnyOf(state, ...CALLED_OFF)) yield [TaskState.cancelled, '订单已取消']
}

const stepTimes = defineState(() => new Map<string, string>())

/** Newest first. A step that brings no time of its own is dated when it is first seen, but never after the next one. */
export function logOf(table: Share): MarketingTaskLogRecord[] {
  const order_id = orderOfTable(table)?.id
  let latest = now()
  return [...stepsOf(table)].reverse().map(([status, desc, time = latest]) => {
    const key = `${table.id}:${status}`
    latest = stepTimes().get(key) ?? time
    stepTimes().set(key, latest)
    return { status, desc, date_updated: latest, customer_info_id: table.id, order_id }
  })
}

export function taskOf(table: Share) {
  const member = memberOf(table.sale_customer_id)
  const account = users().find(member?.customer_id)
  const [{ status = '', date_updated = '' } = {}] = logOf(table)
  return {
    id: table.id,
    status,
    date_updated,
    remark: table.remark,
    customer_service_name: staffName(table.sharer_id),
    customer_name: member?.name || account?.nick_name,
    wechat_user_id: account?.wechat_user_id,
  } satisfies MarketingTaskRecord
}

/** Whose work the table is. Another pharmacy than the member's may fill its order. */
export const ownerOfTable = ({ sale_customer_id, pharmacy_id, sharer_id }: Share) => ({
  pharmacy_id: memberOf(sale_customer_id)?.pharmacy_id ?? pharmacy_id,
  service_id: sharer_id,
})
