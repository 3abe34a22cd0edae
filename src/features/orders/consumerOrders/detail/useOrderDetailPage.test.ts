/*
 * Runs the order detail page against a faked phone and server, and checks when a failure is shown
 * and when it stays quiet. The page query always names order 7, and the server's answer is swapped
 * between steps, so that a test decides which request fails.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { useOrderDetailPage } from './useOrderDetailPage'
import { useReceiving } from './useOrderSteps'

/**
 * Vitest lifts `vi.mock` above the imports, so the array that the factory uses must be hoisted
 * too. It collects the return tasks for the test to run by hand.
 */
const page = vi.hoisted(() => ({ comeBack: [] as (() => unknown)[] }))
vi.mock('@/composables/usePageShow', () => ({ usePageReturn: (task: () => unknown) => page.comeBack.push(task) }))
vi.mock('@/composables/usePageQuery', () => ({ usePageQuery: () => ({ id: '7' }) }))

it('keeps quiet when it cannot look up the order at a return or after a failed step', async () => {
  for (const key of ['Authorization', 'token'] as const) storage.set(key, 'token')
  phone.server = () => ({ body: { data: { id: 7, order_status: 'pending_payment' } } })
  const { order, receiving } = inPage(() => {
    const { order } = useOrderDetailPage()
    return { order, receiving: useReceiving(order) }
  }).result
  await vi.waitFor(() => expect(order.data).toBeDefined())

  phone.server = () => ({ status: 400, body: { code: 400, msg: '请稍后再试' } })
  page.comeBack.forEach((task) => task())
  await vi.waitFor(() => expect(phone.requests).toHaveLength(2))
  expect([order.failed, phone.toasts, phone.modals]).toEqual([false, [], []])

  void receiving.start()
  phone.modals.pop()?.close(true)
  // Two requests came before: the first load and the return. The refused step and the look at the
  // order after it make four.
  await vi.waitFor(() => expect(phone.requests).toHaveLength(4))
  await vi.waitFor(() => expect(receiving.action.active).toBe(false))
  // A Set lets the same text be toasted more than once, but allows no other text.
  expect([new Set(phone.toasts), phone.modals]).toEqual([new Set(['请稍后再试']), []])
})

it('explains by one dialog why an order was refused', async () => {
  for (const key of ['Authorization', 'token'] as const) storage.set(key, 'token')
  phone.server = () => ({ status: 400, body: { code: 400222, msg: '请用下单的手机号登录' } })
  const { order } = inPage(useOrderDetailPage).result
  await vi.waitFor(() => expect(order.failed).toBe(true))
  expect(phone.modals.map(({ content }) => content)).toEqual(['请用下单的手机号登录'])
})
