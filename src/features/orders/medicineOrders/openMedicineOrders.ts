import { toPath, type NavigationMethod } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import type { OrderListMode } from './list/tabs'

export const MedicineTab = { all: 0, toConfirm: 2 } as const

/** The list reads both keys as it shows. Writing only one would leave it in the mode of its last user. */
function openOrders(mode: OrderListMode, tab: number, method?: NavigationMethod) {
  storage.set('orderListMode', mode)
  storage.set('switchOrderType', tab)
  return toPath('/pages/mine/myOrders/index', {}, { method })
}

/** Opens the order list on a tab of medicine orders, whichever mode it was left in. */
export const openMedicineOrders = (tab: number, method?: NavigationMethod) => openOrders('medicine', tab, method)

/** For the account centre. Its shortcuts are tabs of medicine orders, and "0" is all orders of the kind seen last. */
export function openOrdersOfMine(tab: number | string) {
  if (tab !== '0') storage.set('orderListMode', 'medicine')
  storage.set('switchOrderType', tab)
  return toPath('/pages/mine/myOrders/subOrder')
}

/** Opens the order list on all consumer orders. */
export const openConsumerOrders = () => openOrders('civilian', 0)
