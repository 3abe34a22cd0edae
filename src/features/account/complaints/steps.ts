import { firstText } from '@/utils/loose'

// The pages of a complaint hand their choices on in the query.

export const FORM_PATH = '/pages/live/files/complain/detail'
export const CHOOSER_PATH = '/pages/live/files/complain/transactionComplaint'
export const ORDER_PICKER_PATH = '/pages/live/files/complain/orderList'

export const OTHER = '其他'
/** The `state` of a transaction complaint that names no order. */
export const NO_ORDER = 'noProductOrders'
export const TRANSACTION_NOTE = '若遇退款、退货退款、商品等问题,可向平台投诉。投诉内容将会同步给商家。'

type LiveContextKey = 'live_id' | 'period_id' | 'sharer_id'
export type StepKey = LiveContextKey | 'type' | 'state' | 'category' | 'orderId' | 'entrance' | 'source'
export type StepQuery = Partial<Record<StepKey, string>>

/** What the opener knew of the live that the user came from. */
export const liveContextOf = ({ live_id, period_id, sharer_id }: StepQuery) => ({
  live_id: firstText(live_id) || undefined,
  period_id: firstText(period_id) || undefined,
  sharer_id: firstText(sharer_id) || undefined,
})

export const titleOfType = (type: string) => (type === 'order' ? '订单投诉' : '违规投诉')
