/*
 * Checks how the order and archive wizards start for a trainee, against a simulated phone whose
 * server and pages the tests set and whose requests, navigations and toasts they read. Before each
 * test a token is stored and pharmacy 1 becomes the current one. The cases follow a start from the
 * link request through the reset of the target to the opened page, and cover the points where it
 * must stop.
 */
import { phone } from '@testing/phone'
import { beforeEach, expect, it } from 'vitest'
import { setCurrentPharmacy } from '@/common/pharmacyStorage'
import { storage } from '@/platform/storage'
import { useCreateRecordStore, useNonDrugStore, usePlaceOrderStore } from '@/store/orderTargets'
import { useUserStore } from '@/store/user'
import { decodeValue } from '@/utils/url'
import { startTraineeArchive, startTraineeOrder } from './startWizards'

/**
 * May order but has no customer yet, so a start must first ask the server for the link.
 */
const unlinked = () => ({ id: 303, can_order: true, sale_customer_id: 0 })
const answerLink = (data: object) => (phone.server = () => ({ body: { code: 200, data } }))

beforeEach(() => {
  storage.set('Authorization', 'token')
  setCurrentPharmacy({ id: 1 })
})

// Each order kind runs twice: with a right that leads to the pharmacy page and leaves the target's
// pharmacy empty, and without rights, where pharmacy 1 is filled in and that step is skipped.
it.each([
  ['药品下单', ['all'], usePlaceOrderStore, 'pharmacy?type=下单', {}],
  ['药品下单', [], usePlaceOrderStore, 'combo?type=下单', { id: 1 }],
  ['非药品下单', ['cross_pharmacy_order'], useNonDrugStore, 'pharmacy?type=非药品下单', {}],
  ['非药品下单', [], useNonDrugStore, 'selectProduct', { id: 1 }],
] as const)('starts %s with the rights %j from an empty target', async (kind, rights, useStore, page, pharmacy) => {
  useUserStore().SET_USERINFO({ permissions: { 1: rights } })
  // Leftovers of an earlier trainee; neither this address nor pharmacy 2 may survive the start.
  useStore().SET_TARGET({ pharmacy: { id: 2 }, address: { name: '上一位学员' } })
  answerLink({ sale_customer_id: 5, user_id: 105 })

  await startTraineeOrder(unlinked(), kind)
  const { user, address, pharmacy: written } = useStore().target
  expect([user, address, written]).toEqual([{ ...unlinked(), sale_customer_id: 5, user_id: 105 }, {}, pharmacy])
  expect(phone.navigations.map((address) => decodeValue(address).split('/').pop())).toEqual([page])
})

it('needs no link for a trainee who has one', async () => {
  await startTraineeArchive({ ...unlinked(), sale_customer_id: 9 })
  expect([phone.requests, useCreateRecordStore().target.user.id]).toEqual([[], 303])
})

it('tells at once that nothing can be ordered for a trainee', async () => {
  await expect(startTraineeOrder({ ...unlinked(), can_order: false }, '药品下单')).rejects.toThrow()
  expect([phone.requests, phone.navigations, phone.toasts]).toEqual([[], [], ['该学员暂不能下单或建档']])
})

it('keeps the cart for the same trainee in the same pharmacy', async () => {
  const startFor = async (id: number, pharmacyId = 1) => {
    setCurrentPharmacy({ id: pharmacyId })
    await startTraineeOrder({ id, sale_customer_id: 9 }, '非药品下单')
    return useNonDrugStore().target.items.length
  }
  await startFor(303)
  useNonDrugStore().ADD_COMBO({ id: 1 })
  // The array's calls run in order: the first keeps the one combo, the second changes only the
  // pharmacy and finds the cart empty.
  expect([await startFor(303), await startFor(303, 2)]).toEqual([1, 0])
  useNonDrugStore().ADD_COMBO({ id: 1 })
  expect(await startFor(304, 2)).toBe(0)
})

it('stops when the link names no customer', async () => {
  // The request itself succeeds; it is the missing sale_customer_id that must reject the start
  // before the target is touched.
  answerLink({})
  await expect(startTraineeArchive(unlinked())).rejects.toThrow()
  expect([phone.navigations, useCreateRecordStore().target.user]).toEqual([[], {}])
})

it('opens nothing and keeps the targets when the user has moved on during the link step', async () => {
  usePlaceOrderStore().SET_TARGET({ user: { id: 301 } })
  answerLink({ sale_customer_id: 5, user_id: 105 })
  // Both starts are left pending, so that the page pushed next appears while they are still
  // linking. allSettled lets the test go on however they end.
  const starts = Promise.allSettled([startTraineeOrder(unlinked(), '药品下单'), startTraineeArchive(unlinked())])
  phone.pages.push({ route: 'pages/another' })
  await starts
  expect([phone.navigations, usePlaceOrderStore().target.user.id]).toEqual([[], 301])
})
