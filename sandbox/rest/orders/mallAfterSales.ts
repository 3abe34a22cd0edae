/*
 * Handles after-sales on consumer-product orders, from the buyer's application to the refund. A
 * plain refund goes from pending_review to completed on approval. A return passes through
 * return_shipping and return_received and needs a second approval before it completes. The moves
 * go through one guard that checks the current status first.
 */
import type { Id } from '@/api/types/common'
import type { MallAfterSaleStatus } from '@/api/types/mallOrder'
import { refuse } from '../../core/answers'
import { control, oneOf } from '../../core/controls'
import { on } from '../../core/rest'
import {
  mallAfterSaleRecord,
  mallAfterSales,
  mallOrderRecord,
  mallOrders,
  type MallAfterSale,
} from '../../seed/orders/mallOrders'
import { now } from '../../seed/time'
import type { User } from '../../seed/account/users'
import { mallOrderInWords } from './mallOrderControls'
import { ownMallOrder } from './mallOrders'

function ownAfterSale(id: unknown, user: User) {
  const afterSale = mallAfterSales().get(id)
  // Called for its check alone: an after-sale belongs to whoever owns its order, and a stranger's
  // order stops here as not found.
  ownMallOrder(afterSale.order_id, user)
  return afterSale
}

function move(afterSale: MallAfterSale, from: MallAfterSaleStatus[], to: MallAfterSaleStatus) {
  // Refusing before the change means a stale page or a repeated click cannot push an after-sale
  // through a step twice.
  if (!from.includes(afterSale.status)) refuse('售后状态已变化')
  afterSale.status = to
}

on('createMallAfterSale', ({ params: { order_id, type, reason, description, evidence }, user }) => {
  // The record is used rather than the stored row because has_ongoing_after_sale is read from it.
  const order = mallOrderRecord(ownMallOrder(order_id, user))
  if (order.order_status === 'pending_payment' || order.order_status === 'closed') refuse('该订单不能申请售后')
  if (order.has_ongoing_after_sale) refuse('该订单已在售后中')
  mallAfterSales().insert({
    order_id: order.id,
    type,
    reason,
    description,
    evidence,
    status: 'pending_review',
    applied_order_status: order.order_status,
    date_created: now(),
  })
})

on('getAfterSaleDetail', ({ params, user }) => mallAfterSaleRecord(ownAfterSale(params.aid, user)))

on('cancelMallAfterSale', ({ params, user }) => move(ownAfterSale(params.aid, user), ['pending_review'], 'canceled'))

on('shipReturnMallAfterSale', ({ params, user }) => {
  const afterSale = ownAfterSale(params.aid, user)
  // The move comes first, so a refused request leaves the express details untouched.
  move(afterSale, ['return_shipping'], 'return_received')
  afterSale.express_company = params.express_company
  afterSale.express_number = params.express_number
})

const awaitingApproval = () =>
  mallAfterSales()
    .rows.filter(({ status }) => status === 'pending_review' || status === 'return_received')
    .map(({ id, order_id }) => [id, mallOrderInWords(mallOrders().get(order_id))] as const)

control(
  'orders/approve-mall-after-sale',
  'Approve a consumer-product after-sale: goods to be returned are then awaited, anything else is refunded',
  { id: oneOf('After-sale', awaitingApproval, 'None waits: apply for one in the app first.') },
  ({ id }: { id: Id }) => {
    const afterSale = mallAfterSales().get(id)
    // Approving a pending return_refund gives return_shipping. Once the buyer has shipped, the
    // status is return_received, so the same control yields completed; other types complete at the
    // first approval.
    const awaitsGoods = afterSale.status === 'pending_review' && afterSale.type === 'return_refund'
    move(afterSale, ['pending_review', 'return_received'], awaitsGoods ? 'return_shipping' : 'completed')
  },
)
