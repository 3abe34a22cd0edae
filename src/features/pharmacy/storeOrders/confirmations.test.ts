/*
 * Checks what the user reads when the server refuses a confirmation. The order is then fetched
 * again: if it has moved past the awaited step, the refusal counts as success, otherwise the
 * server's own message shows.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import type { MedicineOrderRecord } from '@/api/types/order'
import { storage } from '@/platform/storage'
import { OrderStatus } from '@/features/orders/medicineOrders/codes'
import { confirmForCustomer, confirmForPharmacy } from './confirmations'

const { placed, accepted, awaitingCustomer, awaitingPharmacy, afterSaleApplied } = OrderStatus
const forCustomer = () => confirmForCustomer(1, 2)
const forPharmacy = () => confirmForPharmacy(1, { allowed: true, doneText: '确认订单成功' })

// A placed order with `can_confirm_user_order` still waits for the customer, and one in after-sale
// has left the pharmacy's step without being confirmed, so both keep the error.
it.each<[string, () => Promise<boolean>, MedicineOrderRecord, string]>([
  ['the customer', forCustomer, { order_status: awaitingPharmacy }, '代用户确认成功'],
  ['the customer', forCustomer, { order_status: awaitingCustomer }, '服务繁忙'],
  ['the customer', forCustomer, { order_status: placed, can_confirm_user_order: true }, '服务繁忙'],
  ['the pharmacy', forPharmacy, { order_status: accepted }, '确认订单成功'],
  ['the pharmacy', forPharmacy, { order_status: afterSaleApplied }, '服务繁忙'],
])('a refused confirmation for %s is judged by the order', async (_, confirm, order, message) => {
  storage.set('Authorization', 'bearer')
  // Reading the order works, while any other request is refused with 400.
  phone.server = ({ method }) =>
    method.toUpperCase() === 'GET' ? { body: { data: order } } : { status: 400, body: { code: 400, msg: '服务繁忙' } }
  const confirmation = confirm().catch(() => false)
  await vi.waitFor(() => phone.modals[0]?.close(true))
  await confirmation
  expect(phone.toasts).toEqual([message])
})
