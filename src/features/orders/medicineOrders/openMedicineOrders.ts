import { toPath, type NavigationMethod } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import type { OrderListMode } from './list/tabs'

const ORDER_LIST_PATH = '/pages/mine/myOrders/index'

export const MedicineTab = { all: 0, toPay: 1, toConfirm: 2 } as const

/** The list reads both keys as it shows. Writing only one would leave it in the mode of its last user. */
function openOrders(mode: OrderListMode, tab: number | string, path = ORDER_LIST_PATH, method?: NavigationMethod) {
  storage.set('orderListMode', mode)
  storage.set('switchOrderType', tab)
  return toPath(path, {}, { method })
}

/** Opens the order list on a tab of medicine orders, whichever mode it was left in. */
export const openMedicineOrders = (tab: number, method?: NavigationMethod) =>
  openOrders('medicine', tab, ORDER_LIST_PATH, method)

/** The same from the account centre, by a route of its own. */
export const openOrdersOfMine = (tab: number | string) => openOrders('medicine', tab, '/pages/mine/myOrders/subOrder')

/** Opens the order list on all consumer orders. */
export const openConsumerOrders = () => openOrders('civilian', 0)
