import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { storage } from '@/platform/storage'
import { useRootStore } from '@/store'
import { useCartStore } from '@/store/cart'
import { useCreateRecordStore } from '@/store/orderTargets'
import { useUserStore } from '@/store/user'
import { useVideoProgressStore } from '@/store/videoProgress'
import { restoreRestartSnapshot, saveRestartSnapshot } from './appRestartPersist'
import { endSession } from './session'

const inMemory = () => ({
  user: useUserStore().userId,
  cross: useRootStore().userCross,
  cart: useCartStore().cartList,
  idCard: useCreateRecordStore().target.drugUser.id_card,
  videos: Object.keys(useVideoProgressStore().allVideoProgress),
})

const AT_WORK = { user: 4, cross: true, cart: [1], idCard: '3301', videos: ['12:3'] }
const NOTHING = { user: null, cross: false, cart: undefined, idCard: undefined, videos: [] }

beforeEach(() => {
  vi.useFakeTimers()
  storage.set('token', 't')
  storage.set('app_push_enabled', false)
  useUserStore().SET_USERINFO({ id: 4, permissions: { 1: ['all'] } })
  useRootStore().SET_DRUGSTORE({ id: 1 })
  useCartStore().SET_CART([1])
  useCreateRecordStore().SET_TARGET({ drugUser: { id_card: '3301' } })
  useVideoProgressStore().SET_VIDEO_PROGRESS({ videoId: 12, periodId: ' 3 ', progress: 5 })
})

it('leaves the next account nothing but the keys to keep', async () => {
  await endSession({ keep: ['app_push_enabled'] })
  expect(inMemory()).toEqual(NOTHING)
  expect([...phone.storage]).toEqual([['app_push_enabled', 'false']])
})

it.each([
  [600_000, true, AT_WORK],
  [600_001, false, NOTHING],
])('after a restart of %d ms, restoring gives %s, once', (age, applied, state) => {
  saveRestartSnapshot('wgt')
  storage.clear({ keep: ['_app_restart_snapshot'] })
  setActivePinia(createPinia())
  inMemory()
  vi.advanceTimersByTime(age)

  expect(restoreRestartSnapshot()).toBe(applied)
  expect(inMemory()).toEqual(state)
  expect(storage.get('token')).toBe(applied ? 't' : undefined)
  expect(restoreRestartSnapshot()).toBe(false)
})
