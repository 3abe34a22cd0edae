import type { Id } from '@/api/types/common'
import type { MedicineOrderRecord } from '@/api/types/order'
import { takeStep } from '@/common/request'
import { OrderStatus } from '@/features/orders/medicineOrders/codes'
import { isClosed, isInAfterSale } from '@/features/orders/medicineOrders/detail/rules'
import { fetchStoreOrder } from '@/features/orders/medicineOrders/list/rowUpdates'
import { alert, confirm, toast, toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { hasPharmacyPermission } from '@/utils/roles'

/** Looks at the order after a step that seems to have failed. */
export type LookAtOrder = () => Promise<MedicineOrderRecord | undefined>

const lookAt = (id: Id) => () => fetchStoreOrder(id, { noMessage: true })

const awaitsPharmacy = ({ order_status }: MedicineOrderRecord) => order_status === OrderStatus.awaitingPharmacy

/** The server may also allow this in other states than the one that is named after it. */
const awaitsCustomer = ({ order_status, can_confirm_user_order }: MedicineOrderRecord) =>
  can_confirm_user_order || order_status === OrderStatus.awaitingCustomer

/** The order no longer waits for the confirmation, and goes on. */
async function isPast(awaitsThis: typeof awaitsCustomer, look: LookAtOrder) {
  const order = await look()
  return Boolean(order && !awaitsThis(order) && !isClosed(order) && !isInAfterSale(order))
}

// Both confirmations ask the user first, and resolve with whether the order was confirmed.

export async function confirmForCustomer(id: Id, pharmacy_id: Id, look = lookAt(id)) {
  if (!(await confirm({ title: '提示', content: '是否代用户确认订单？' }))) return false
  await withLoading(() => takeStep('replaceUserConfirm', { pharmacy_id, id }, () => isPast(awaitsCustomer, look)))
  toastSuccess('代用户确认成功')
  return true
}

export const mayReviewOrders = (pharmacyId: Id) =>
  hasPharmacyPermission(pharmacyId, 'order_review', useUserStore().userInfo?.permissions)

interface PharmacyConfirmation {
  allowed: boolean
  /** Toasted unless the pharmacy's ERP system takes the order over, which a modal tells. */
  doneText?: string
  look?: LookAtOrder
}

export async function confirmForPharmacy(id: Id, { allowed, doneText, look = lookAt(id) }: PharmacyConfirmation) {
  if (!allowed) return Boolean(toast('暂无审核订单权限'))
  if (!(await confirm({ title: '提示', content: '是否确认订单？' }))) return false
  const { data } = await withLoading(() => takeStep('editStoreOrderState', { id }, () => isPast(awaitsPharmacy, look)))
  if (data?.hasSync) void alert({ content: '订单已经提交给ERP系统，请在ERP系统继续操作发货。' })
  else if (doneText) toastSuccess(doneText)
  return true
}
