/*
 * Checks what is left of an account in the stores, in storage and on the screen when its session
 * ends, runs out, passes to another user or is restored after a restart. `startWork` fills stores
 * and storage for one user, a test calls the session functions, and `inMemory` reduces the stores
 * to one object. Comparing that with `AT_WORK` or `NOTHING` tells whether the work at hand has
 * survived. Timers are fake, so questions and polling go on only when a test advances them.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import type { AuthTokens } from '@/api/types/common'
import type { UserRecord } from '@/api/types/user'
import { storage } from '@/platform/storage'
import { useRootStore } from '@/store'
import { useCartStore } from '@/store/cart'
import { trackInput } from '@/platform/leadAway'
import { useCreateRecordStore } from '@/store/orderTargets'
import { useUserStore } from '@/store/user'
import { useVideoProgressStore } from '@/store/videoProgress'
import { useVoiceCallStore } from '@/store/voiceCall'
import { useWukongImStore } from '@/store/wukongIm'
import { restoreRestartSnapshot, saveRestartSnapshot } from './appRestartPersist'
import { saveAuthTokens } from './request/tokens'
import { beginSession, declineSignIn, endSession, forceLogout } from './session'

const inMemory = () => ({
  user: useUserStore().userId,
  cross: useRootStore().userCross,
  cart: useCartStore().cartList,
  idCard: useCreateRecordStore().target.drugUser.id_card,
  videos: Object.keys(useVideoProgressStore().allVideoProgress),
})

/**
 * The video key joins `videoId` 12 with `periodId` " 3 " after its spaces are trimmed.
 */
const AT_WORK = { user: 4, cross: true, cart: [1], idCard: '3301', videos: ['12:3'] }
const NOTHING = { user: null, cross: false, cart: undefined, idCard: undefined, videos: [] }

function startWork(user: UserRecord) {
  storage.set('token', 't')
  storage.set('app_push_enabled', false)
  useUserStore().SET_USERINFO(user)
  useRootStore().SET_DRUGSTORE({ id: 1 })
  useCartStore().SET_CART([1])
  useCreateRecordStore().SET_TARGET({ drugUser: { id_card: '3301' } })
  useVideoProgressStore().SET_VIDEO_PROGRESS({ videoId: 12, periodId: ' 3 ', progress: 5 })
}

beforeEach(() => {
  vi.useFakeTimers()
  startWork({ id: 4, permissions: { 1: ['all'] } })
})

afterEach(() => vi.runAllTimersAsync())

it('leaves the next account nothing but the keys to keep', async () => {
  await endSession({ keep: ['app_push_enabled'] })
  expect(inMemory()).toEqual(NOTHING)
  expect([...phone.storage]).toEqual([['app_push_enabled', 'false']])
})

const LOGIN = 'navigateTo /pages/login/index?back=1'

it('asks for the sign-in on top of the open page, but not during a call', () => {
  useVoiceCallStore().enterCall({ channelId: 'im:peer' })
  forceLogout()
  // `forceLogout` returns before it drops the tokens while a call holds the user.
  expect([storage.get('token'), phone.navigations]).toEqual(['t', []])
  useVoiceCallStore().leaveCall()
  forceLogout()
  forceLogout()
  // The second refusal finds `asking` still set and opens no second page. Only the tokens are
  // gone; the stores keep the work for the same user.
  expect([storage.get('token'), phone.navigations, inMemory()]).toEqual([undefined, [LOGIN], AT_WORK])
})

it.each([
  ['stays with a half-filled form', true, AT_WORK, []],
  ['else goes home as a guest', false, NOTHING, ['reLaunch /pages/index/index']],
])('whoever steps back from the login page is asked, and %s', async (_, isFilled, state, navigations) => {
  const input = trackInput(() => isFilled)
  input.note()
  // The first refusal opens the login page. Running the timers lets the polling of 50 times 100 ms
  // end, so the second refusal, on the same page, asks in a modal instead.
  for (let refusals = 0; refusals < 2; refusals++) {
    forceLogout()
    await vi.runAllTimersAsync()
  }
  phone.modals[0]?.close(false)
  await vi.runAllTimersAsync()
  input.forget()
  expect([inMemory(), phone.navigations, phone.modals.length]).toEqual([state, [LOGIN, ...navigations], 1])
  expect(storage.get('app_push_enabled')).toBe(false)
})

it('leaves a guest who does not sign in on the page', async () => {
  await endSession()
  for (let refusals = 0; refusals < 2; refusals++) {
    forceLogout()
    await vi.runAllTimersAsync()
  }
  phone.modals[0]?.close(false)
  await vi.runAllTimersAsync()
  // Without a user record `declineSignIn` has no session to end, so it returns false and navigates
  // nowhere.
  expect([phone.navigations, await declineSignIn()]).toEqual([[LOGIN], false])
})

it('leads whoever signed in by WeChat to WeChat again, but staff to their own form', async () => {
  for (const service of [undefined, '1']) {
    startWork({ id: 4, union_id: 'a' })
    if (service) storage.set('service_login', service)
    // A new page object differs from `askedOver`, so each round goes straight to the login page
    // without the modal.
    phone.pages = [{ route: 'pages/index/index' }]
    forceLogout()
    await vi.runAllTimersAsync()
  }
  expect(phone.navigations).toEqual([`${LOGIN}&loginType=0`, LOGIN])
})

/** Signs the user in as the request function and a caller do it together, and gives what storage then holds. */
function signIn(user: UserRecord | null, tokens: AuthTokens, options?: Parameters<typeof beginSession>[1]) {
  // A fixed clock makes the stored expiry and session time equal in two runs that are compared.
  vi.setSystemTime(0)
  // The tokens go first, as in the app: `beginSession` keeps them while it clears the last
  // account. They are stored before the function first awaits, so there is no need to wait for it.
  void saveAuthTokens(tokens)
  beginSession(user, options)
  return Object.fromEntries([...phone.storage].filter(([, value]) => value !== 'null'))
}

it('ends the chat connection with the session, and the same user gets it back', async () => {
  startWork({ phone_user_id: 104 })
  const im = useWukongImStore()
  im.SET_CONNECT_STATUS({ status: 'connected' })
  forceLogout()
  expect([im.connected, phone.requests]).toEqual([false, []])
  // This answer brings no IM credentials, so `beginSession` calls `connectIm`, which has to ask
  // the server for them.
  signIn({ phone_user_id: 104 }, { token: 'b' })
  await vi.runAllTimersAsync()
  expect(phone.requests[0]?.url).toMatch(/wukong\/refresh_token$/)
})

it.each<Parameters<typeof signIn>>([
  [{ id: 5, token: 'b' }, { token: 'b' }],
  [
    { id: 5, phone_user_id: 105, session_key: 'key' },
    { token: 'b', expires_at: 9, im_uid: 1, im_token: 'im' },
  ],
  [null, { token: 'b' }, { token: 'b' }],
])('leaves %j nothing of the account before it', (user, tokens, options) => {
  // These settings belong to the phone and may survive, so the run on an empty phone below gets
  // them too.
  const phoneSettings = [...phone.storage].filter(([key]) => key === 'app_push_enabled')
  useUserStore().SET_GROUPID(501)
  storage.set('service_login', '1')
  storage.set('session_key', 'a')
  void saveAuthTokens({ token: 'a', expires_at: 1, im_uid: 'im:a', im_token: 'a' })
  const afterAnother = signIn(user, tokens, options)
  expect(inMemory()).toEqual({ ...NOTHING, user: user?.id ?? null })

  // The same sign-in is repeated on an emptied phone with new stores. Any key that the earlier
  // account left behind would make the two results differ.
  phone.reset()
  setActivePinia(createPinia())
  for (const [key, value] of phoneSettings) phone.storage.set(key, value)
  expect(afterAnother).toEqual(signIn(user, tokens, options))
})

// Each row gives the user at work, the answer, and whether the cart survives a binding and any
// other sign-in. Two records with only `id` 4 share no WeChat or phone account, so they go on for
// a binding alone. The phone accounts 104 and '104' agree, so both kinds go on.
it.each<[UserRecord, UserRecord, { binding: boolean; signIn: boolean }]>([
  // The answer may name the account of the phone number, or no account.
  [
    { id: 4, union_id: 'a' },
    { id: 104, phone_user_id: 104 },
    { binding: true, signIn: false },
  ],
  [{ phone_user_id: 104 }, { union_id: 'a' }, { binding: true, signIn: false }],
  [{ id: 4 }, { id: 4 }, { binding: true, signIn: false }],
  [
    { id: 4, union_id: 'a' },
    { id: 5, union_id: 'a', phone_user_id: 104 },
    { binding: true, signIn: true },
  ],
  [{ phone_user_id: 104 }, { phone_user_id: '104', union_id: 'a' }, { binding: true, signIn: true }],
  // The server writes 0 for an account that the user lacks.
  [{ union_id: 'a', phone_user_id: 0 }, { phone_user_id: 104 }, { binding: true, signIn: false }],
  [
    { id: 4, phone_user_id: 0 },
    { id: 5, phone_user_id: 0 },
    { binding: true, signIn: false },
  ],
  [
    { id: 4, union_id: 'a' },
    { id: 4, union_id: 'b' },
    { binding: false, signIn: false },
  ],
  // One person's WeChat may belong to several accounts of a group.
  [
    { union_id: 'a', phone_user_id: 104 },
    { union_id: 'a', phone_user_id: 105 },
    { binding: false, signIn: false },
  ],
])('goes on from %j with the answer %j: %j', (last, answer, goesOn) => {
  for (const binding of [true, false]) {
    startWork(last)
    signIn(answer, { token: 'b' }, { binding })
    expect(inMemory().cart).toEqual(goesOn[binding ? 'binding' : 'signIn'] ? AT_WORK.cart : undefined)
  }
})

it('takes an empty record, which an earlier version left behind, for nobody', () => {
  storage.set('userinfo', {})
  setActivePinia(createPinia())
  // `storage.get` runs before the user store is created, so it has to discard the empty record by
  // itself.
  expect([storage.get('userinfo'), useUserStore().userInfo]).toEqual([undefined, null])

  saveRestartSnapshot()
  expect(restoreRestartSnapshot()).toBe(true)
  expect(useUserStore().userInfo).toBeNull()
})

// Ten minutes, or 600,000 ms, is the last age at which a snapshot is applied; one millisecond more
// is too old.
it.each([
  [600_000, true, AT_WORK],
  [600_001, false, NOTHING],
])('after a restart of %d ms, restoring gives %s, once', (age, applied, state) => {
  saveRestartSnapshot('wgt')
  storage.clear({ keep: ['_app_restart_snapshot'] })
  setActivePinia(createPinia())
  // Reading creates the stores while storage is empty, so restoring has to reach stores that exist
  // already.
  inMemory()
  vi.advanceTimersByTime(age)

  expect(restoreRestartSnapshot()).toBe(applied)
  expect(inMemory()).toEqual(state)
  expect(storage.get('token')).toBe(applied ? 't' : undefined)
  // The first attempt uses the snapshot up, even when it was too old to be applied.
  expect(restoreRestartSnapshot()).toBe(false)
})
