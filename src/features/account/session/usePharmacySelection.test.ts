/*
 * Runs the check after a sign-in on a page other than the login page, with a simulated server, and
 * looks at whether the sheet opens and which pharmacy ends up current.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { setCurrentPharmacy } from '@/common/pharmacyStorage'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { usePharmacySelection } from './usePharmacySelection'

/**
 * Two are needed, because a single approved pharmacy becomes current without a question about the
 * default.
 */
const PHARMACIES = [7, 8].map((id) => ({ id, name: `药店${id}`, status: 'approved' }))

it.each([
  ['a default pharmacy', 8, undefined, { asked: false, current: 8 }],
  ['a pharmacy chosen meanwhile', 8, 7, { asked: false, current: 7 }],
  ['neither', undefined, undefined, { asked: true, current: undefined }],
])('away from the login page, staff who sign in with %s', async (_, defaultId, chosen, expected) => {
  storage.set('Authorization', 'bearer')
  useUserStore().SET_USERINFO({ id: 4, phone_user_id: 104 })
  const answers = {
    'user/info/me': () => ({ id: 4, roles: ['shop'] }),
    'pharmacy/me': () => PHARMACIES,
    // Choosing inside the handler places the choice between the request for the default and its
    // answer. In the second row 7 is already current when 8 arrives, and 7 must stay.
    default_pharmacy() {
      setCurrentPharmacy({ id: chosen })
      return { id: defaultId }
    },
  }
  phone.server = ({ url }) => {
    const answer = Object.entries(answers).find(([path]) => url.includes(path))?.[1]
    return { body: { code: 200, data: answer?.() } }
  }

  const { result: sheet } = inPage(() => usePharmacySelection(vi.fn()))
  await sheet.checkAfterSignIn(false)
  expect({ asked: sheet.shown, current: storage.get('drugStoreId') }).toEqual(expected)
})
