/*
 * Checks, against a server faked through `phone.server`, that the chosen pharmacy is stored in
 * step and that the user's roles follow it. Each case starts with a bearer and a stored user, over
 * which answers are merged. The later ones vary or delay those answers to show which refresh may
 * still write.
 */
import { beforeEach, expect, it } from 'vitest'
import { phone } from '@testing/phone'
import { deferred } from '@testing/scope'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import {
  currentPharmacy,
  getCurrentPharmacyId,
  pickApprovedPharmacy,
  refreshUserInfoAfterAccountSwitch,
  refreshUserInfoForPharmacy,
  setCurrentPharmacy,
} from './pharmacyStorage'
import { endSession } from './session'

const pharmacy = (id: number, status = 'approved') => ({ id, name: `药店${id}`, status })
const answer = (data: unknown) => ({ body: { code: 200, data } })

beforeEach(() => {
  storage.set('Authorization', 'bearer')
  useUserStore().SET_USERINFO({ id: 4, roles: ['applicant'] })
})

it('keeps record, id and store in step, and stores no record without an id', () => {
  // A blank id counts as none, so the current id reads as the empty string.
  storage.set('drugStoreId', ' ')
  expect(setCurrentPharmacy({ name: '无名' })).toBeNull()
  expect(getCurrentPharmacyId()).toBe('')
  setCurrentPharmacy({ id: 7 })
  expect([currentPharmacy().id, storage.get('drugStore')?.id, storage.get('drugStoreId')]).toEqual([7, 7, 7])
})

// The text '3' matches the number 3 and beats the default 2. Pharmacy 1 is pending, so the default
// 3 serves, or, where the default is 1 too, the first approved one, 2.
it.each([
  ['3', 2, 3],
  [1, 3, 3],
  [1, 1, 2],
  [9, undefined, 2],
])('with %j current and %j the default, picks %j', (current, defaultId, picked) => {
  storage.set('drugStoreId', current)
  pickApprovedPharmacy([pharmacy(1, 'pending'), pharmacy(2), pharmacy(3)], defaultId)
  expect(storage.get('drugStoreId')).toBe(picked)
})

it.each([
  [{ roles: 'manager' }, ['manager']],
  [{ roles: null }, []],
  [{}, ['applicant']],
])('makes one request for two refreshes, and reads %j as the roles %j', async (data, roles) => {
  phone.server = () => answer(data)
  // The id 5 and a record with id 5 both come down to '5', so the second call joins the pending
  // request.
  const users = await Promise.all([refreshUserInfoForPharmacy(5), refreshUserInfoForPharmacy(pharmacy(5))])
  expect(users).toEqual([
    { id: 4, roles },
    { id: 4, roles },
  ])
  expect(phone.requests.map(({ header }) => header.pharmacyid)).toEqual(['5'])
})

it.each([
  ['a refresh for another pharmacy', () => refreshUserInfoForPharmacy(6), { id: 4, roles: ['shop'] }],
  ['a sign-out', endSession, undefined],
])('drops an answer that %s has overtaken', async (_, overtake, user) => {
  // Held back until the overtaking step is complete, so that this answer arrives last.
  const late = deferred<ReturnType<typeof answer>>()
  phone.server = ({ header }) => (header.pharmacyid === '5' ? late.promise : answer({ roles: ['shop'] }))
  const first = refreshUserInfoForPharmacy(5)
  await overtake()
  late.resolve(answer({ roles: ['manager'] }))

  expect(await first).toBeNull()
  expect(storage.get('userinfo')).toEqual(user)
})

it('refreshes an account that has no approved pharmacy without choosing one', async () => {
  // The reply about the default pharmacy holds no id, so none is chosen and a plain `getUserInfo`
  // is merged over user 4.
  phone.server = ({ url }) => answer(url.includes('pharmacy/me') ? [pharmacy(1, 'pending')] : { nick_name: '小禾' })
  expect(await refreshUserInfoAfterAccountSwitch()).toMatchObject({ id: 4, nick_name: '小禾' })
  expect(getCurrentPharmacyId()).toBe('')
})
