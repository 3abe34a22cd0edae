import { toPath, type NavigationMethod } from '@/platform/navigation'
import { storage } from '@/platform/storage'

export const ORDER_LIST_PATH = '/pages/mine/myOrders/index'

export const MedicineTab = { all: 0, toPay: 1, toConfirm: 2 } as const

/** Opens the order list on a tab of medicine orders, whichever mode it was left in. */
export function openMedicineOrders(tab: number, method?: NavigationMethod) {
  storage.set('orderListMode', 'medicine')
  storage.set('switchOrderType', tab)
  return toPath(ORDER_LIST_PATH, {}, { method })
}

/** Opens the order list on all consumer orders. */
export function openConsumerOrders() {
  storage.set('orderListMode', 'civilian')
  storage.set('switchOrderType', 0)
  return toPath(ORDER_LIST_PATH)
}
