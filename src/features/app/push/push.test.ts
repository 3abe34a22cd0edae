/*
 * Checks which calls reach the push client, in which order, and whom the server is then asked to
 * bind. Tests of the client begin with `launch`, which loads the modules anew and swaps the push
 * client for a recorder, then compare the recorded lines and the requests kept by `phone`. Timers
 * are fake, so waits and delayed answers end only when a test moves the clock. The last two tests
 * call plain functions directly.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import type { PushListener } from '@/platform/device/push'
import { bindRequestOf } from './identity'
import { readPushTarget } from './pushTarget'

const WECHAT_USER = { wechat_user_id: 201, phone_user_id: 101, phone: '13900000001', roles: ['manager' as const] }
const PHONE_USER = { wechat_user_id: 0, phone_user_id: 102 }

/**
 * A fresh run of the app on a phone whose push client writes down every call. The last run has left the client
 * stopped, and until it is resumed it ignores whom it is for.
 */
async function launch({ os = 'android', broken = '', registrationId = 'reg' } = {}) {
  // The account, the listener and the start live in module variables, which one test would
  // otherwise carry into the next. The imports must come after the reset, to share the same fresh
  // `device`.
  vi.resetModules()
  setActivePinia(createPinia())
  const { device } = await import('@/platform/device')
  const calls: string[] = []
  let stopped = true
  let connect = () => {}
  const call = (name: string, ...args: unknown[]) => {
    if (name === 'listen') connect = () => (args[0] as PushListener)('onConnected')
    if (name === 'resume' || name === 'stop') stopped = name === 'stop'
    else if (stopped && /^set(?!Debug)|^registrationId/.test(name)) return Promise.resolve('')
    // An empty last argument leaves just the name and the sequence number: `setMobileNumber 3`
    // takes a number back, `setTags 1` sets an empty list.
    const line = [name, ...args.filter((arg) => typeof arg !== 'function')].join(' ').trim()
    calls.push(line)
    if (line === broken) throw new Error('refused')
    return Promise.resolve(registrationId)
  }
  Object.assign(device.system, { os: () => os })
  device.push = new Proxy(device.push, { get: (_, name: string) => call.bind(null, name) })
  vi.useFakeTimers()
  // `connect` is wrapped because `listen` replaces it later; handed over directly it would stay
  // the empty function.
  return { calls, connect: () => connect(), ...(await import('./jpushClient')), ...(await import('./pushSwitch')) }
}

const boundUsers = () => phone.requests.map(({ data }) => data)

beforeEach(() => void phone.storage.set('Authorization', '"token"'))

it('switches push on at the first sign-in and keeps it silent in front', async () => {
  const { calls, askPushAfterLogin, isPushEnabled, setPushEnabled } = await launch()
  askPushAfterLogin(WECHAT_USER)
  await vi.runAllTimersAsync()
  // `splice` also empties the record for the check below. The last seven lines leave out the
  // permission, the debug setting and the listener.
  expect(calls.splice(0).slice(-7)).toEqual([
    'start',
    'resume',
    'setAlias 2 201',
    'setMobileNumber 3 13900000001',
    'setTags 1 manager',
    'registrationId',
    'stop',
  ])
  expect(boundUsers()).toEqual([{ reg_id: 'reg', user: '201', type: 'wechat_user' }])
  expect(isPushEnabled()).toBe(true)

  setPushEnabled(false)
  askPushAfterLogin(WECHAT_USER)
  expect([isPushEnabled(), calls]).toEqual([false, []])
})

it.each(['askPushAfterLogin', 'syncPushAccount'] as const)('%s hands the device to another account', async (name) => {
  const push = await launch()
  push.setPushEnabled(true)
  push.resumePush(WECHAT_USER)
  push.stopPush()
  push.calls.length = 0

  // No connection event is fired here, so the binding can only come from the change of alias.
  push[name](PHONE_USER)
  await vi.runAllTimersAsync()
  expect(push.calls.slice(0, 4)).toEqual(['resume', 'setAlias 2 102', 'setMobileNumber 3', 'setTags 1'])
  expect(boundUsers()).toEqual([{ reg_id: 'reg', user: '102', type: 'phone_user' }])
})

it('binds the device to the last account when the users change quickly', async () => {
  const push = await launch()
  push.setPushEnabled(true)
  phone.server = () => new Promise((answer) => setTimeout(() => answer({ status: 200 }), 3000))
  push.resumePush(WECHAT_USER)
  push.connect()
  // The first binding has been sent by now and its answer is still two seconds off, so the second
  // account arrives while it is under way.
  await vi.advanceTimersByTimeAsync(1000)
  push.syncPushAccount(PHONE_USER)
  await vi.runAllTimersAsync()
  expect(boundUsers().at(-1)).toMatchObject({ user: '102' })
})

it('tells the client at every connection whom it serves, if anybody', async () => {
  const { calls, connect, askPushAfterLogin, resumePush } = await launch()
  phone.storage.set('userinfo', JSON.stringify(PHONE_USER))
  askPushAfterLogin(PHONE_USER)
  await vi.runAllTimersAsync()
  resumePush(PHONE_USER)
  calls.length = 0
  // The binding reads the id before its first wait, so all four lines are there without moving the
  // clock.
  connect()
  // An earlier run may have served somebody with a number and roles.
  expect(calls.splice(0)).toEqual(['registrationId', 'setAlias 2 102', 'setMobileNumber 3', 'setTags 1'])

  // Without a token the client is told nothing, though the id is still read for the account it
  // last served.
  phone.storage.clear()
  connect()
  expect(calls).toEqual(['registrationId'])
})

it('switches push off again when the client does not start', async () => {
  const { askPushAfterLogin, isPushEnabled, resumePush } = await launch({ broken: 'start' })
  askPushAfterLogin(WECHAT_USER)
  expect([isPushEnabled(), phone.toasts]).toEqual([false, ['开启推送失败，请稍后在设置中重试']])
  expect(resumePush(WECHAT_USER)).toEqual({ ok: false, reason: 'init_failed' })
})

it('gives up on a device that does not register within six reads', async () => {
  const { calls, askPushAfterLogin } = await launch({ registrationId: '' })
  askPushAfterLogin(WECHAT_USER)
  await vi.runAllTimersAsync()
  expect(calls.filter((call) => call === 'registrationId')).toHaveLength(6)
  expect(boundUsers()).toEqual([])
})

it('leaves an iPhone alone', async () => {
  const { calls, askPushAfterLogin, stopPush } = await launch({ os: 'ios' })
  askPushAfterLogin(WECHAT_USER)
  expect(stopPush()).toEqual({ ok: false, reason: 'not_android' })
  expect([calls, [...phone.storage.keys()]]).toEqual([[], ['Authorization']])
})

it('listens for the tap that started the app only when push is on, and only once', async () => {
  const { calls, listenForPushTaps, setPushEnabled } = await launch()
  listenForPushTaps()
  expect(calls).toEqual([])
  setPushEnabled(true)
  listenForPushTaps()
  listenForPushTaps()
  expect(calls).toEqual(['listen'])
})

it('binds no user who has neither id', () =>
  expect(bindRequestOf('reg', { id: 1, wechat_user_id: '0' })).toBeUndefined())

// In the first row everything after `;end` is dropped, ` 12 ` is trimmed, and the `&` and `=`
// inside a value are encoded. The third falls back to the extras because its page is empty, and
// both trailing question marks go. In the fourth `notificationExtras` wins over `extras`. Text
// that is no JSON ends at the home page.
it.each([
  [{ deeplink: 'S.page=pages/a;S.id= 12 ;i.n=3;S.q=a&b=c;end;S.late=1' }, '/pages/a?id=12&n=3&q=a%26b%3Dc'],
  [{ deeplink: 'intent:#Intent;component=com.qi.health/.Main;S.page=/pages/a;end' }, '/pages/a'],
  [{ deeplink: 'S.page=;S.id=1;end', extras: { target_page: 'pages/b', query_params: 'x=1??' } }, '/pages/b?x=1'],
  [{ notificationExtras: '{"targetPage":"pages/b","query":"x=1"}', extras: { targetPage: 'c' } }, '/pages/b?x=1'],
  [{ notificationExtras: 'no JSON' }, '/pages/index/index'],
])('routes the notification %j to %s', (payload, address) => expect(readPushTarget(payload)).toBe(address))
