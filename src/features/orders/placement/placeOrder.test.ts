/*
 * Places an order through the real `placeOrder` on a simulated phone, whose `server` decides the
 * answer, and checks which modal, toast or page follows.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { deferred } from '@testing/scope'
import { apiRequest } from '@/common/request'
import { storage } from '@/platform/storage'
import { ignore } from '@/utils/async'
import { placeOrder } from './placeOrder'

function order() {
  storage.set('Authorization', 'bearer')
  return placeOrder({ send: () => apiRequest('editOrder', { medicines: [] }), list: 'civilian' }).catch(ignore)
}

// After a lost answer or a 504 without JSON the order may exist, so a modal leads to the list. A
// 400 with a code of its own is a clear no, and a success needs no modal.
it.each([
  [{ errMsg: 'request:fail' }, true],
  [{ errMsg: 'request:fail timeout' }, true],
  [{ status: 504, body: '<html>' }, true],
  [{ status: 400, body: { code: 400, msg: '库存不足' } }, false],
  [{ body: { code: 200 } }, false],
])('after %j, leads to the list in which the order may stand already: %s', async (outcome, leads) => {
  phone.server = () => outcome
  await order()
  expect(phone.modals.map(({ content }) => content)).toEqual(leads ? [expect.stringContaining('以免重复下单')] : [])
  phone.modals[0]?.close(true)
  await vi.waitFor(() => expect(phone.navigations).toEqual(leads ? ['navigateTo /pages/mine/myOrders/index'] : []))
})

it('tells a user who has left the page where the order is, and opens their orders on its kind', async () => {
  const answer = deferred<{ body: object }>()
  phone.server = () => answer.promise
  const ordering = order()
  // `placeOrder` noted the top page when `order()` ran, so a page pushed before the answer counts
  // as having left.
  phone.pages.push({ route: 'pages/another' })
  answer.resolve({ body: { code: 200 } })
  await ordering
  expect(phone.toasts).toEqual(['订单已提交，可在订单列表中查看'])
  expect(storage.get('orderListMode')).toBe('civilian')
})
