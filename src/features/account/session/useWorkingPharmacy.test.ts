import { phone } from '@testing/phone'
import { expect, it, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { inPage } from '../../../../tests/unit/scope'
import { useWorkingPharmacy } from './useWorkingPharmacy'

it('raises no modal over the next page when the answer comes after its own was left', async () => {
  storage.set('Authorization', 'bearer')
  phone.server = () => ({ body: { data: [] } })
  const { result: pharmacy, leave } = inPage(() => useWorkingPharmacy(vi.fn()))

  const loading = pharmacy.load()
  leave()
  await loading
  expect(phone.modals).toEqual([])
})
