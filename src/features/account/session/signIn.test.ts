/*
 * Checks two rules of signing in against storage and a simulated phone: when a WeChat answer
 * extends the signed-in account and when it stands alone, and what remains of the server's display
 * setting after a failed request.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { syncLoginDisplay } from '@/common/loginDisplay'
import { forceLogout } from '@/common/session'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { isLoginDisplayAllowed } from '@/platform/system'
import { useUserStore } from '@/store/user'
import { finishSheetLogin } from './signIn'

it.each([
  ['adds it to the signed-in phone account', () => undefined, 104, 501],
  ['signs in alone once the session has ended', forceLogout, undefined, undefined],
])('a WeChat from the sheet %s', (_, prepare, phoneUserId, group) => {
  storage.set('token', 'a')
  storage.set('group_id', 501)
  useUserStore().SET_USERINFO({ id: 4, phone_user_id: 104 })
  prepare()
  // The answer carries no `phone_user_id`, so a 104 found afterwards can only come from the stored
  // user. After `forceLogout` there is nobody to extend, and the group is gone too.
  finishSheetLogin({ id: 9, union_id: 'a', wechat_user_id: 209 }, 'wechat')
  expect(storage.get('userinfo')).toMatchObject({ union_id: 'a', wechat_user_id: 209 })
  expect([storage.get('userinfo')?.phone_user_id, storage.get('group_id')]).toEqual([phoneUserId, group])
})

it('keeps what the server last said about the sign-in on an iPhone when an answer is lost', async () => {
  vi.spyOn(device.system, 'os').mockReturnValue('ios')
  const outcomes = [{ body: { data: { display: true } } }, { status: 500 }, { body: { data: { display: false } } }]
  const allowed = []
  // The rounds build on each other: the 500 gives undefined, while the remembered value is still
  // the true of the first round.
  for (const outcome of outcomes) {
    phone.server = () => outcome
    allowed.push([await syncLoginDisplay(), isLoginDisplayAllowed()])
  }
  expect([allowed, phone.toasts]).toEqual([
    [
      [true, true],
      [undefined, true],
      [false, false],
    ],
    [],
  ])
})
