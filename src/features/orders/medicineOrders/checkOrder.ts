import type { Id } from '@/api/types/common'
import type { MedicineOrderRecord } from '@/api/types/order'
import { apiRequest } from '@/common/request'

/** For `takeStep` and payments: the question how an order stands at the server now. Its failure is not told. */
export const checkOrder = (id: Id, test: (order: MedicineOrderRecord) => boolean) => async () => {
  const { data } = await apiRequest('getOrderDetail', { id, noMessage: true })
  return data ? test(data) : false
}
