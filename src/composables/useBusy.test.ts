/*
 * Checks that `useBusy` swallows failures the user has been told of, lets other errors through,
 * and runs one task at a time.
 */
import { expect, it } from 'vitest'
import { phone } from '@testing/phone'
import { apiRequest, tryRequest } from '@/common/request'
import { storage } from '@/platform/storage'
import { useBusy } from './useBusy'

it.each([
  ['a refusal', { status: 400, body: { code: 400111, msg: '已绑定' } }, '已绑定'],
  ['a dropped connection', { errMsg: 'request:fail abort' }, '网络连接失败，请检查网络'],
])('a tap that ends in %s is told of once', async (_, outcome, text) => {
  storage.set('Authorization', 'bearer')
  phone.server = () => outcome
  await useBusy().run(() => apiRequest('getUserInfo'))
  // `splice` empties the list, so the check below counts only the toast of the second request.
  expect(phone.toasts.splice(0)).toEqual([text])

  await useBusy().run(() => tryRequest('getUserInfo'))
  expect(phone.toasts).toEqual([text])
})

it('ignores a tap while the last one is at work, and lets a bug surface', async () => {
  const busy = useBusy()
  const tap = () => busy.run(() => Promise.reject(new TypeError('bug')))
  // Both start before the first has failed, so the second finds the task active and yields
  // `undefined`.
  const [first, second] = [tap(), tap()]
  await expect(first).rejects.toThrow('bug')
  expect(await second).toBeUndefined()
  expect(busy.active).toBe(false)
})
