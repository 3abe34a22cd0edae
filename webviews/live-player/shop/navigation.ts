import type { Id } from '@/api/types/common'
import { ignoreApiError } from '@/utils/failure'
import { firstText } from '@/utils/loose'
import { toast } from '../../shared/feedback'
import { liveAppStorage, livePlayerNavigateTo } from '../bridge'
import type { RoomState } from '../room/state'

/** With a live id, an order placed on that page is credited to the live. */
export function navigateCivilianProductDetail(productId: Id | undefined, liveId = '') {
  const id = firstText(productId)
  if (!id) return toast('暂无商品信息')
  livePlayerNavigateTo('/pages/index/civilianProductDetail/index', { id, ...(liveId && { live_id: liveId }) })
}

export function grabProduct(room: RoomState, productId: Id | undefined) {
  if (room.isLiveSession) navigateCivilianProductDetail(productId, room.liveId)
  else toast('直播未开始')
}

/** The order list reads both keys as it shows, so they have to be in the app's storage by then. */
export async function openCivilianOrderList() {
  await Promise.all([
    liveAppStorage.set('orderListMode', 'civilian').catch(ignoreApiError),
    liveAppStorage.set('openCivilianOrderList', '1').catch(ignoreApiError),
  ])
  livePlayerNavigateTo('/pages/mine/myOrders/index')
}
