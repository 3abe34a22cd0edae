/*
 * Checks with fake timers how often the entry loader loads: for a burst of triggers with slow
 * answers, and after failures.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { sleep } from '@/utils/async'
import { ApiError } from '@/utils/failure'
import { createClock } from '../../shared/clock'
import { createRoomState } from '../room/state'
import { readLivePlayerQuery } from './entry'
import { createEntryLoader } from './entryLoader'

beforeEach(() => void vi.useFakeTimers())

// The triggers at 0 and 50 ms lead to one load at 170 ms. The retries at 600 and 1500 ms add loads
// at 720 and 1620 ms unless one has finished: a 1000 ms load ends at 1170 ms and so cancels the
// second retry.
it.each([
  ['a quick load is the only one', 100, 1],
  ['a load that hangs past the first retry is repeated once', 1000, 2],
  ['one that never ends is repeated twice', 9000, 3],
])('folds a burst of triggers: %s', async (_, answerMs, loads) => {
  const room = createRoomState(readLivePlayerQuery('?live_id=1&status=live'))
  const load = vi.fn(() => sleep(answerMs))
  const loader = createEntryLoader({ room, clock: createClock() }, { load, onError: vi.fn() })

  loader.armRetries()
  loader.fetchOnEnter()
  await vi.advanceTimersByTimeAsync(50)
  loader.fetchOnEnter()
  await vi.advanceTimersByTimeAsync(5000)
  expect(load).toHaveBeenCalledTimes(loads)
})

it.each([
  ['asks again until a failed load has worked', new ApiError(''), 3],
  ['takes a refusal for an answer', new ApiError('', { code: 403 }), 1],
])('%s', async (_, failure, loads) => {
  const room = createRoomState(readLivePlayerQuery('?live_id=1&status=live'))
  const load = vi.fn(async () => {
    // The running call is already counted, so the first two calls fail and the third works.
    if (load.mock.calls.length < 3) throw failure
  })
  createEntryLoader({ room, clock: createClock() }, { load, onError: vi.fn() }).fetchOnEnter()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(load).toHaveBeenCalledTimes(loads)
})
