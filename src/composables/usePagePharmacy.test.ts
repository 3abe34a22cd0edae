import { inPage } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { getCurrentPharmacyId, setCurrentPharmacy } from '@/common/pharmacyStorage'
import { beginSession, forceLogout } from '@/common/session'
import { storage } from '@/platform/storage'
import { usePagePharmacy } from './usePagePharmacy'

const page = vi.hoisted(() => ({ show: [] as (() => void)[], hide: [] as (() => void)[] }))
vi.mock('@dcloudio/uni-app', () => ({
  onShow: (hook: () => void) => page.show.push(hook),
  onHide: (hook: () => void) => page.hide.push(hook),
}))

it("makes the page's own pharmacy current again, but not for another account", () => {
  storage.set('Authorization', 'bearer')
  beginSession({ id: 1, phone_user_id: 11 })
  setCurrentPharmacy({ id: 1 })
  inPage(usePagePharmacy)
  const comeBackFrom = (id: number) => {
    page.hide.forEach((hook) => hook())
    setCurrentPharmacy({ id })
    page.show.forEach((hook) => hook())
    return getCurrentPharmacyId()
  }
  expect(comeBackFrom(2)).toBe(1)

  forceLogout()
  beginSession({ id: 1, phone_user_id: 11 })
  expect(comeBackFrom(2)).toBe(1)

  beginSession({ id: 7, phone_user_id: 17 })
  expect(comeBackFrom(2)).toBe(2)
})
