/*
 * Checks the address that `useAuthPage` builds, and what it stores and where it goes when the
 * server names no domain, on a faked server and clock.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { authorizationPage, bindStudentPage, useAuthPage } from './useAuthPage'

async function open(page: Parameters<typeof useAuthPage>[0], auth_domain: string) {
  phone.server = () => ({ body: { data: { auth_domain } } })
  const opened = inPage(() => useAuthPage(page)).result
  // Advancing by zero lets the answer arrive without using up the 300 ms that the bind page waits.
  await vi.advanceTimersByTimeAsync(0)
  return opened
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('writes the pairs in their order, and lets no value reach the hash route', async () => {
  const signUp = await open(authorizationPage({ sharer_id: '5#/x', pid: '1&wid=9' }), 'https://auth.test')
  // The `#`, `/` and `&` in the values arrive encoded, so they can neither start the hash nor add
  // a pair. Empty values keep their pair, but `env` is absent.
  expect(signUp.address.value).toMatch(
    /^https:\/\/auth.test\/userinfo\?skey=&sharer_id=5%23%2Fx&pid=1%26wid%3D9&pharmacy_id=&wid=&code_id=&wxapp=[^#]*#\/pages\/live\/files\/liveRoom\/authorizationH5\/$/,
  )

  storage.set('apiHeader', 'test')
  const bind = await open(bindStudentPage({ pharmacy_id: '1' }), 'https://auth.test')
  expect(bind.address.value).toContain('?skey=&class_type=normal&pharmacy_id=1&bindCode=&wid=&env=test&wxapp=')
})

it.each([
  { stays: true, results: ['666', '888'], navigations: ['reLaunch /pages/index/index'] },
  { stays: false, results: [undefined, undefined], navigations: [] },
])('without a domain leaves a result only while on top: $stays', async ({ stays, results, navigations }) => {
  await open(bindStudentPage({}), '')
  // Another page covers this one before the wait is over, so neither result may be stored.
  if (!stays) phone.pages.push({ route: 'pages/mine/index' })
  await vi.advanceTimersByTimeAsync(300)
  expect([storage.get('bindEvent'), storage.get('bindEventDomain')]).toEqual(results)
  expect(phone.navigations).toEqual(navigations)
})
