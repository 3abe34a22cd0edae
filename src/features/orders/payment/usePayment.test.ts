/*
 * Runs `usePayment` with the real `useWechatTask` on a mocked `pay` module. The mocked
 * `usePageReturn` hands its task to `page.comeBack`, so calling that plays the user's return.
 */
import { inPage } from '@testing/scope'
import { beforeEach, expect, it, vi } from 'vitest'
import { findPayment, pay } from './pay'
import { usePayment } from './usePayment'

const page = vi.hoisted(() => ({ comeBack: async () => {} }))
vi.mock('@/composables/usePageShow', () => ({ usePageReturn: (task: () => Promise<void>) => (page.comeBack = task) }))
vi.mock('./pay')

const onPaid = vi.fn()
const paymentOf = (id: unknown) => ({ bill: '', request: vi.fn(), isPaid: async () => id === 7 })

beforeEach(() => {
  onPaid.mockClear()
  vi.mocked(pay).mockReset().mockResolvedValue(false)
  vi.mocked(findPayment)
    .mockReset()
    .mockImplementation((isPaid) => isPaid())
})

// Order 7 ends unpaid in `pay` and stays open; the first return finds it paid and the second asks
// nothing more, which leaves a single `onPaid` call.
it('follows a payment that arrives after it was given up', async () => {
  const payment = inPage(() => usePayment(paymentOf, onPaid)).result
  await page.comeBack()
  expect(findPayment).not.toHaveBeenCalled()

  await payment.take(7)
  expect(onPaid).not.toHaveBeenCalled()
  await page.comeBack()
  await page.comeBack()
  expect([onPaid.mock.calls, payment.isPaid(7), payment.isPaid(8)]).toEqual([[[7]], true, false])

  await payment.take(8)
  expect([payment.isPaid(7), payment.isPaid(8)]).toEqual([false, false])
})
