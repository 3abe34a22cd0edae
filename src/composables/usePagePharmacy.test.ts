/*
 * Checks that coming back to a page restores the pharmacy it was opened with, as long as the same
 * user is signed in.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { expect, it } from 'vitest'
import { getCurrentPharmacyId, setCurrentPharmacy } from '@/common/pharmacyStorage'
import { beginSession, forceLogout } from '@/common/session'
import { storage } from '@/platform/storage'
import { usePagePharmacy } from './usePagePharmacy'

it("makes the page's own pharmacy current again, but not for another account", () => {
  storage.set('Authorization', 'bearer')
  beginSession({ id: 1, phone_user_id: 11 })
  setCurrentPharmacy({ id: 1 })
  inPage(usePagePharmacy)
  const comeBackFrom = (id: number) => {
    phone.turnPage('hide')
    setCurrentPharmacy({ id })
    phone.turnPage('show')
    return getCurrentPharmacyId()
  }
  expect(comeBackFrom(2)).toBe(1)

  // Signing in again as the same user does not count as leaving, so pharmacy 1 returns; with
  // account 7 the page leaves pharmacy 2 alone.
  forceLogout()
  beginSession({ id: 1, phone_user_id: 11 })
  expect(comeBackFrom(2)).toBe(1)

  beginSession({ id: 7, phone_user_id: 17 })
  expect(comeBackFrom(2)).toBe(2)
})
