import type { Id } from '@/api/types/common'
import { settings } from '@/common/settings'
import { firstText } from '@/utils/loose'
import { withQuery } from '@/utils/url'

/** The mini program's live viewer; the app's own is another page. */
export const buildMpLivePlayerPath = (liveId: Id, sharerId: Id) =>
  withQuery('pages/live/files/livePlayer/indexMp', { live_id: firstText(liveId), sharer_id: firstText(sharerId) })

/** With `autoPay`, the mini program's order page starts the payment at once. "" without an order id. */
export function buildMallOrderPayPath(orderId: Id | null | undefined, { autoPay = true } = {}) {
  const id = firstText(orderId)
  return id && withQuery('pages/order/civilianOrderDetail', { id, autoPay: autoPay ? 1 : undefined })
}

/** What WeChat opens where it cannot show a mini program. */
export const fallbackWebUrl = (path = '') => `${settings.webFront}/web/#/${path}`
