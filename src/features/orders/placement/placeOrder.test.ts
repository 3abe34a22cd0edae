import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { deferred } from '@testing/scope'
import { apiRequest } from '@/common/request'
import { endSession } from '@/common/session'
import { storage } from '@/platform/storage'
import { ignore, sleep } from '@/utils/async'
import { goodsOf, placeOrder } from './placeOrder'

const openOrders = vi.fn()

function order(ids = [1, 2]) {
  storage.set('Authorization', 'bearer')
  const send = () => apiRequest('editOrder', { medicines: [] })
  return placeOrder({ goods: goodsOf('quote', ids), send, openOrders }).catch(ignore)
}

it.each([
  [{ errMsg: 'request:fail' }, true],
  [{ errMsg: 'request:fail timeout' }, true],
  [{ status: 504, body: '<html>' }, true],
  [{ status: 400, body: { code: 400, msg: '库存不足' } }, false],
  [{ body: { code: 200 } }, false],
])('after %j, warns and asks before the same goods are ordered again: %s', async (outcome, asks) => {
  phone.server = () => outcome
  await order()
  expect(phone.modals.splice(0)).toHaveLength(asks ? 1 : 0)
  phone.closeModals()
  await sleep(0)

  const again = order([2, 1])
  phone.modals[0]?.close(false)
  await again
  expect(phone.requests).toHaveLength(asks ? 1 : 2)
})

it('asks no more once the goods have been ordered again', async () => {
  phone.server = () => ({ errMsg: 'request:fail' })
  await order()
  for (const outcome of [{ status: 400, body: { code: 400, msg: '库存不足' } }, { body: { code: 200 } }]) {
    phone.closeModals()
    await sleep(0)
    phone.server = () => outcome
    const again = order()
    phone.modals.pop()?.close(true)
    await again
  }
  phone.modals = []
  await order()
  expect([phone.requests.length, phone.modals]).toEqual([4, []])
})

it('asks no more on the next day', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  phone.server = () => ({ errMsg: 'request:fail' })
  await order()
  vi.setSystemTime(Date.now() + 25 * 3_600_000)
  phone.modals = []
  phone.server = () => ({ body: { code: 200 } })
  await order()
  vi.useRealTimers()
  expect([phone.requests.length, phone.modals]).toEqual([2, []])
})

it('asks while the first request is under way, but not for other goods or the next account', async () => {
  phone.server = () => deferred<never>().promise
  void order()
  void order([3])
  expect(phone.modals).toEqual([])

  void order()
  phone.modals.pop()?.close(true)
  await vi.waitFor(() => expect(phone.requests).toHaveLength(3))

  void endSession()
  void order()
  expect(phone.modals).toEqual([])
})

it('tells a user who has left the page where the order is', async () => {
  const answer = deferred<{ body: object }>()
  phone.server = () => answer.promise
  const ordering = order()
  phone.pages.push({ route: 'pages/another' })
  answer.resolve({ body: { code: 200 } })
  await ordering
  expect(phone.toasts).toEqual(['订单已提交，可在订单列表中查看'])
})
