import type { Notice } from '@/api/types/notice'
import { CUSTOMER_ORDER_PATH, STORE_ORDER_PATH } from '@/features/orders/medicineOrders/paths'
import { withQuery, type Query } from '@/utils/url'

/** A page, or an address that is opened through a scene code, as a shared link would be. */
export type NoticeTarget = { path: string; query: Query } | { scene: string }

const CUSTOMER_EVENTS = ['merchant_confirm', 'shipped', 'platform_cancel', 'merchant_cancel']
const PHARMACY_EVENTS = ['wait_merchant_confirm', 'received', 'user_cancel']
const LIVE_STARTED = '直播已开始'

export function noticeTarget({ type, sub_type = '', title, param }: Notice): NoticeTarget | undefined {
  const id = param?.orderID
  if (type === 'recipe' || (type === 'order' && CUSTOMER_EVENTS.includes(sub_type))) {
    return { path: CUSTOMER_ORDER_PATH, query: { id } }
  }
  if (type === 'order' && PHARMACY_EVENTS.includes(sub_type)) {
    return { path: STORE_ORDER_PATH, query: { id, handleRegion: true } }
  }
  if (type === 'system' && title === LIVE_STARTED) {
    const live = { live_id: param?.liveID, sharer_id: param?.sharerID }
    return { scene: withQuery('pages/live/files/livePlayer/indexHybrid', live) }
  }
}
