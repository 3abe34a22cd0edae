import { toPath, type NavigationMethod } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { ALL_TAB, ORDER_TABS, type OrderListMode } from './list/tabs'

export const MedicineTab = { all: 0, toConfirm: 2 } as const

/** The list reads both keys as it shows. Writing only one would leave it in the mode of its last user. */
export function openOrders(mode: OrderListMode, tab = 0, method?: NavigationMethod) {
  storage.set('orderListMode', mode)
  storage.set('switchOrderType', tab)
  return toPath('/pages/mine/myOrders/index', {}, { method })
}

/** Opens the order list on a tab of medicine orders, whichever mode it was left in. */
export const openMedicineOrders = (tab: number, method?: NavigationMethod) => openOrders('medicine', tab, method)

/** For the account centre: a tab of the kind that was ordered or seen last. A state that only medicine orders have opens those. */
export function openOrdersOfMine(name = ALL_TAB.label) {
  const placeIn = (mode: OrderListMode) => ORDER_TABS[mode].findIndex(({ label }) => label === name)
  const mode = storage.get('orderListMode') === 'civilian' && placeIn('civilian') >= 0 ? 'civilian' : 'medicine'
  storage.set('orderListMode', mode)
  // A text on purpose: the number 0 would open all orders with the tab bar.
  storage.set('switchOrderType', String(placeIn(mode)))
  return toPath('/pages/mine/myOrders/subOrder')
}

/** Opens the order list on all consumer orders. */
export const openConsumerOrders = () => openOrders('civilian')
