/*
 * Runs whole visits of `useSeat` in an effect scope and compares what they leave in storage, then
 * checks how the bridge reads a custom field and when it refuses to post a card. `visit` fakes
 * where the page runs, answers each request with a doctor's token, enters, and stops the scope,
 * which triggers the release of the sign-in. The pair it returns is therefore the state after the
 * page was left.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { phone } from '@testing/phone'
import { settings } from '@/common/settings'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { postAgentCard, readAgentPageQuery } from './bridge'
import { useSeat } from './useSeat'

async function visit(place: 'phone' | 'window' | 'frame', exten: string, options?: Parameters<typeof useSeat>[1]) {
  vi.spyOn(device.agentConsole, 'place').mockReturnValue(place)
  phone.server = () => ({ body: { data: { id: 1, token: 'doctor' } } })
  const page = effectScope()
  await page.run(() => useSeat({ exten, customField: '{"id":5}' }, options))?.enter()
  page.stop()
  return [storage.get('Authorization'), storage.get('token')]
}

test.each([
  ['frame', '8001', {}, ['doctor', undefined]],
  ['frame', '8001', { release: false }, ['doctor', 'doctor']],
  ['frame', '', { optional: true }, ['own', 'own']],
  ['window', '8001', {}, ['own', 'own']],
  ['phone', '8001', { optional: true }, ['own', 'own']],
] as const)('a signed-in user after a visit in a %s with seat "%s" and %o', async (place, exten, options, stored) => {
  // A release puts `phone_user_id` back as the token. The first row expects undefined and not 101,
  // so `userinfo` is gone by then.
  storage.set('userinfo', { id: 1, phone_user_id: 101 })
  for (const key of ['Authorization', 'token'] as const) storage.set(key, 'own')
  expect(await visit(place, exten, options)).toEqual(stored)
})

test('without a user a window signs in, with the seat as one segment, and a phone still does not', async () => {
  // The phone goes first: storage carries over between the two visits, and the window's would
  // leave 'doctor' behind.
  expect(await visit('phone', '8001')).toEqual([undefined, undefined])
  expect(await visit('window', '8/0?1')).toEqual(['doctor', undefined])
  expect(phone.requests.map(({ url }) => url.split('7moor')[1])).toEqual(['/8%2F0%3F1'])
})

test.each([undefined, '{', '[]', '5'])('%s is no custom field', (customField) => {
  expect(readAgentPageQuery({ customField }).field).toBeUndefined()
})

test.each(['', '*'])('no card is posted when the console origin is "%s"', (origin) => {
  vi.spyOn(settings, 'agentConsoleOrigin', 'get').mockReturnValue(origin)
  const post = vi.spyOn(device.agentConsole, 'postToParent')
  const warn = vi.spyOn(console, 'warn')
  postAgentCard({ title: '建档审核通过', img: '1' })
  expect(post).not.toHaveBeenCalled()
  expect(warn).toHaveBeenCalledOnce()
})
