/*
 * Runs the delivery of a notice on fake timers against a simulated server, so that minutes of
 * waiting pass at once. Every test starts with user 1 signed in, who thereby becomes the sender
 * that the delivery remembers.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { storage } from '@/platform/storage'
import { deliver } from './deliver'
import { endSession } from './session'

const notice = { id: 5, room_id: 'r' }
const DOWN = { status: 500, body: { code: 500 } }

function signIn(id: number) {
  storage.set('token', 'marker')
  storage.set('Authorization', `bearer ${id}`)
  storage.set('userinfo', { id })
}

beforeEach(() => {
  vi.useFakeTimers()
  signIn(1)
})

it('repeats a notice with growing pauses until it has arrived', async () => {
  const started = Date.now()
  const times: number[] = []
  phone.server = () => (times.push(Date.now() - started), times.length < 4 ? DOWN : {})
  const delivery = deliver('openLiveObs', notice)
  await vi.runAllTimersAsync()
  // The pause is 1000 ms doubled per failure: 2000, 4000 and 8000 add up to tries at 0, 2000, 6000
  // and 14,000.
  expect([await delivery, times]).toEqual([true, [0, 2000, 6000, 14_000]])
})

it.each([
  ['a refusal', { status: 400, body: { code: 400 } }, 1],
  ['the last try', DOWN, 10],
])('gives up after %s', async (_, outcome, tries) => {
  // A refusal ends it after one request, while a server error is repeated until the tenth failure.
  phone.server = () => outcome
  const delivery = deliver('openLiveObs', notice)
  await vi.runAllTimersAsync()
  expect([await delivery, phone.requests.length]).toEqual([false, tries])
})

it('waits for its own sender, asks for the sign-in once, and ends when it no longer holds', async () => {
  phone.server = () => DOWN
  let wanted = true
  const delivery = deliver('openLiveObs', notice, { isWanted: () => wanted, signInText: '请重新登录' })
  await vi.advanceTimersByTimeAsync(100)
  await endSession()
  await vi.advanceTimersByTimeAsync(600_000)
  signIn(2)
  await vi.advanceTimersByTimeAsync(600_000)
  // Neither the signed-out time nor the time of user 2 may send anything, so the first try remains
  // the only one.
  expect(phone.requests).toHaveLength(1)

  signIn(1)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(phone.requests.length).toBeGreaterThan(1)
  wanted = false
  await vi.runAllTimersAsync()
  // The text appears once, although the sender was away for twenty minutes.
  expect([await delivery, phone.modals.map(({ content }) => content)]).toEqual([false, ['请重新登录']])
})
