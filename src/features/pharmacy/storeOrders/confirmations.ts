import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { alert, confirm, toast, toastSuccess } from '@/platform/feedback'
import { useUserStore } from '@/store/user'
import { hasPharmacyPermission } from '@/utils/roles'

// Both confirmations ask the user first, and resolve with whether the order was confirmed.

export async function confirmForCustomer(id: Id, pharmacy_id: Id) {
  if (!(await confirm({ title: '提示', content: '是否代用户确认订单？' }))) return false
  await apiRequest('replaceUserConfirm', { pharmacy_id, id })
  toastSuccess('代用户确认成功')
  return true
}

export const mayReviewOrders = (pharmacyId: Id) =>
  hasPharmacyPermission(pharmacyId, 'order_review', useUserStore().userInfo?.permissions)

/** `doneText` is toasted unless the pharmacy's ERP system takes the order over, which a modal tells. */
export async function confirmForPharmacy(id: Id, { allowed, doneText }: { allowed: boolean; doneText?: string }) {
  if (!allowed) return Boolean(toast('暂无审核订单权限'))
  if (!(await confirm({ title: '提示', content: '是否确认订单？' }))) return false
  const { data } = await apiRequest('editStoreOrderState', { id })
  if (data?.hasSync) void alert({ content: '订单已经提交给ERP系统，请在ERP系统继续操作发货。' })
  else if (doneText) toastSuccess(doneText)
  return true
}
