import { expect, it } from 'vitest'
import { phone } from '@testing/phone'
import { apiRequest, tryRequest } from '@/common/request'
import { storage } from '@/platform/storage'
import { useBusy } from './useBusy'

const DROPPED = { errMsg: 'request:fail abort' }
const refusal = (code: number) => ({ status: 400, body: { code, msg: '已绑定' } })

it.each([
  ['a refusal that only some callers explain', refusal(400111), ['已绑定'], ['已绑定']],
  ['any other refusal', refusal(400), ['已绑定'], ['已绑定']],
  ['a dropped connection', DROPPED, ['网络连接失败，请检查网络'], []],
])('tells the user once of %s', async (_, outcome, afterTap, unasked) => {
  storage.set('Authorization', 'bearer')
  phone.server = () => outcome
  await useBusy().run(() => apiRequest('getUserInfo'))
  expect(phone.toasts.splice(0)).toEqual(afterTap)

  await tryRequest('getUserInfo')
  expect(phone.toasts.splice(0)).toEqual(unasked)

  await useBusy().run(() => apiRequest('getUserInfo', { noMessage: true }))
  expect(phone.toasts).toEqual([])
})
