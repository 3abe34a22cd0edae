/*
 * Checks against a mocked server that an address the customer picks covers the one in the preview.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { beginSession } from '@/common/session'
import { storage } from '@/platform/storage'
import { useCheckout } from './useCheckout'

vi.mock('@/composables/usePageShow')
vi.mock('@/common/imSession')

it("keeps the customer's own address over a binding, also without a user id, and drops it with the session", async () => {
  // Each request gets this same body, so the preview's address has id 1.
  phone.server = () => ({ body: { data: { address: { id: 1 }, items: [] } } })
  storage.set('Authorization', 'bearer')
  beginSession({ phone: '13800000001', token: 'bearer' })
  // `qid` and `num` make one line; without a line no preview would be asked for.
  const checkout = inPage(() => useCheckout({ qid: '5', num: '1' })).result
  await vi.waitFor(() => expect(checkout.address.id).toBe(1))

  checkout.chooseAddress({ id: 2, name: '张丽', phone: '13800000011', region: '浙江省', address: '文三路 1 号' })
  expect(checkout.address.id).toBe(2)
  beginSession({ id: 7, token: 'bearer' })
  expect(checkout.address.id).toBe(1)
})
