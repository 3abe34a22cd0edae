/*
 * Plays the host's side of the request bridge, answering by the ids that the posted messages
 * carried.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { toWire } from '@/utils/bridge'
import { createRequests } from './requests'

const TERMS = { timeoutMs: 1000, timeoutText: '超时', failureText: '失败' }

afterEach(() => void vi.useRealTimers())

function setUp() {
  const ids: string[] = []
  // Ids are kept in the order of asking, so `reply(2, …)` answers the third request.
  const { request, deliver, pending } = createRequests(({ reqId }) => ids.push(reqId))
  const reply = (index: number, outcome: object) => deliver(toWire({ reqId: ids[index], ...outcome }))
  return { ask: () => request({ type: 'ask' }, TERMS), reply, pending }
}

it('matches replies in any order, with their texts unchanged', async () => {
  const { ask, reply, pending } = setUp()
  const outcomes = Promise.allSettled([ask(), ask(), ask()])
  // An empty error text counts as no reason, so the caller gets `failureText`.
  reply(2, { ok: false, error: '' })
  reply(1, { ok: false, error: '无权限', errorCode: 400111 })
  reply(0, { ok: true, data: "it's 你好 😀" })
  expect(await outcomes).toMatchObject([
    { value: "it's 你好 😀" },
    { reason: { msg: '无权限', code: 400111 } },
    { reason: { message: '失败', code: undefined } },
  ])
  expect(pending.size).toBe(0)
})

it('gives up after the time-out and ignores the late reply', async () => {
  vi.useFakeTimers()
  const { ask, reply, pending } = setUp()
  const outcome = ask()
  vi.advanceTimersByTime(1000)
  expect(pending.size).toBe(0)
  // The id is already gone, so this reply finds no handler. No `await` may come before the check
  // below, or the rejection would go unhandled for a moment.
  reply(0, { ok: true, data: 1 })
  await expect(outcome).rejects.toMatchObject({ message: '超时', msg: undefined })
})
