import type { Id } from '@/api/types/common'
import type { MedicineOrderRecord } from '@/api/types/order'
import { apiRequest, type ApiCallOptions } from '@/common/request'
import { createLogger } from '@/utils/logger'
import { assignExisting } from '@/utils/object'

const log = createLogger('orders')

/** An order as its pharmacy sees it, with the receiver's fields gathered into `address`. */
export async function fetchStoreOrder(id: Id, options?: ApiCallOptions): Promise<MedicineOrderRecord | undefined> {
  const { data } = await apiRequest('getStoreDetail', { id, ...options })
  if (!data) return undefined
  const { name, phone, region, address, ...order } = data
  return { ...order, address: { name, phone, region, address } }
}

/** Brings the fields that a list's row already has up to date. Nobody has asked for that, so a failure is not told. */
export async function refreshOrderRow(id: Id, row: object) {
  try {
    assignExisting(row, await fetchStoreOrder(id, { noMessage: true }))
  } catch (error) {
    log.error('更新订单失败：', error)
  }
}
