/*
 * Checks that a staff page stays quiet once it has been left, and that it follows a pharmacy
 * switch made elsewhere.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { setCurrentPharmacy } from '@/common/pharmacyStorage'
import { storage } from '@/platform/storage'
import { useWorkingPharmacy } from './useWorkingPharmacy'

it('raises no modal over the next page when the answer comes after its own was left', async () => {
  storage.set('Authorization', 'bearer')
  phone.server = () => ({ body: { data: [] } })
  const { result: pharmacy, leave } = inPage(() => useWorkingPharmacy(vi.fn()))

  // Not awaited yet, so the page is left while the request is under way. On an open page, the
  // empty list would raise the alert about having no pharmacy.
  const loading = pharmacy.load()
  leave()
  await loading
  expect(phone.modals).toEqual([])
})

it('loads its page again for a pharmacy that was chosen on another one', async () => {
  storage.set('Authorization', 'bearer')
  phone.server = () => ({ body: { data: [{ id: 1, status: 'approved' }] } })
  const shown: unknown[] = []
  const { result: pharmacy } = inPage(() => useWorkingPharmacy(({ id }) => shown.push(id)))

  await pharmacy.load()
  setCurrentPharmacy({ id: 2, name: '滨江店' })
  // No await is needed after the switch, because the watcher runs synchronously and has already
  // reported 2.
  expect([shown, pharmacy.chosen?.name]).toEqual([[1, 2], '滨江店'])
})
