/*
 * Runs the order steps against a mocked phone and server to see that the address can change while
 * a payment hangs, and that the confirmation then carries the new one. `reload` does nothing here,
 * so the new address can reach the order only through `show`.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { beforeEach, expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import type { MedicineOrderRecord } from '@/api/types/order'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { useOrderSteps } from './useOrderSteps'

vi.mock('@/composables/usePageShow')

const unpaid = { order_id: 7, order_status: 1, pay_status: 1, online_pay_amount: 20, status: '待付款' }
const other = { id: 2, name: '张丽', phone: '13800000009', region: '上海市', address: '世纪大道 8 号' }

/**
 * Gives the request bodies, in the order of sending, for the urls that match.
 */
const sent = (path: RegExp) => phone.requests.filter(({ url }) => path.test(url)).map(({ data }) => data)

function openOrder(record: MedicineOrderRecord) {
  const order = shallowRef(record)
  const show = (now: MedicineOrderRecord) => (order.value = now)
  const options = { reload: async () => {}, show, confirmsForStaff: false }
  return inPage(() => useOrderSteps(order, options)).result
}

beforeEach(() => storage.set('Authorization', 'token'))

it('sends another address while WeChat keeps silent, and confirms the order with it though no reload came', async () => {
  // A url with /pay gets WeChat parameters, the others this unpaid order.
  phone.server = ({ url }) => ({ body: { data: url.includes('/pay') ? { wechat: { timeStamp: '1' } } : unpaid } })
  // A promise that never settles keeps the pay step running for the whole test.
  const wechat = vi.spyOn(device.payment, 'request').mockReturnValue(new Promise(() => {}))
  const steps = openOrder(unpaid)
  void steps.take('pay')
  await vi.waitFor(() => expect(wechat).toHaveBeenCalled())
  await steps.changeAddress(other)
  expect(sent(/order\/address/)).toEqual([expect.objectContaining({ address: other.address })])

  const prepared = openOrder({ ...unpaid, status: '待确认', address: { ...other, id: 1, address: '文三路 1 号' } })
  await prepared.changeAddress(other)
  void prepared.take('confirm')
  await vi.waitFor(() => expect(phone.modals).toHaveLength(1))
  // Answers yes to the question that `confirmOrder` waits for.
  phone.modals[0]?.close(true)
  // The outer address is the receiver in the body, the inner one its street text.
  await vi.waitFor(() => expect(sent(/user_order$/).at(-1)).toMatchObject({ address: { address: other.address } }))
})
