/*
 * Runs the reporter on fake timers, so that watched seconds come out as exact numbers. `setUp`
 * begins with 10 credited seconds, or with none known, and `sent()` lists what `send` was given,
 * in order. Each number is a running total, credited seconds included, not the length of one
 * interval.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { deferred } from '@testing/scope'
import { ApiError } from '@/utils/failure'
import { createWatchReporter } from './watchReporter'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function setUp({ isUnknown = false } = {}) {
  const send = vi.fn((_seconds: number): Promise<unknown> => Promise.resolve())
  const [onReported, onRefused, fetchCredited] = [vi.fn(), vi.fn(), vi.fn(async () => 3000)]
  const parts = {
    credited: isUnknown ? undefined : 10,
    fetchCredited,
    isReporter: () => true,
    send,
    onReported,
    onRefused,
  }
  const reporter = createWatchReporter(parts)
  return { reporter, send, onReported, onRefused, fetchCredited, sent: () => send.mock.calls.flat() }
}

it('counts only the time on screen, and not the time for which the phone slept', async () => {
  const { reporter, sent, onReported } = setUp()
  reporter.start()
  await vi.advanceTimersByTimeAsync(6250)
  reporter.stop({ finalReport: true })
  await vi.advanceTimersByTimeAsync(60_000)

  reporter.resume()
  reporter.resume()
  await vi.advanceTimersByTimeAsync(5000)
  // Moves the clock by an hour without firing a timer, as a sleeping phone would. The next report
  // still says 21.25, since the span with the jump adds nothing.
  vi.setSystemTime(Date.now() + 3_600_000)
  await vi.advanceTimersByTimeAsync(5000)
  expect(sent()).toEqual([10, 15, 16.25, 21.25, 21.25])
  expect(onReported).toHaveBeenLastCalledWith(21.25)
})

it('sends one report at a time, and carries the sum after a failure', async () => {
  const { reporter, send, sent } = setUp()
  const slow = deferred<unknown>()
  send.mockReturnValueOnce(slow.promise)
  reporter.start()
  // The report due at 5 s is skipped while the first one hangs. The one at 10 s sends 10 + 10 =
  // 20, so the skipped seconds are not lost.
  await vi.advanceTimersByTimeAsync(7000)
  slow.reject(new ApiError('request:fail timeout'))
  await vi.advanceTimersByTimeAsync(3000)
  expect(sent()).toEqual([10, 20])
})

it('reports nothing until it knows what the viewer had watched before', async () => {
  const { reporter, sent, fetchCredited } = setUp({ isUnknown: true })
  fetchCredited.mockRejectedValueOnce(new ApiError('request:fail timeout'))
  reporter.start()
  await vi.advanceTimersByTimeAsync(4000)
  expect(sent()).toEqual([])
  // The tick at 5 s asks again, gets 3000 and sends 3005; the one at 10 s reuses that figure,
  // hence two fetches in all.
  await vi.advanceTimersByTimeAsync(6000)
  expect(sent()).toEqual([3005, 3010])
  expect(fetchCredited).toHaveBeenCalledTimes(2)
})

it('stops at a refusal, and says so once', async () => {
  const { reporter, send, onRefused } = setUp()
  send.mockRejectedValue(new ApiError('', { code: '400111' }))
  reporter.start()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(send).toHaveBeenCalledOnce()

  // Resuming starts the timer again and the next request is refused too, but the reporter
  // remembers that it has told the viewer.
  reporter.resume()
  await vi.advanceTimersByTimeAsync(5000)
  expect(onRefused.mock.calls).toEqual([['你没有观看权限']])
})

it('tells viewers who have left of a refusal only once they are back', async () => {
  const { reporter, send, onRefused } = setUp()
  reporter.start()
  await vi.advanceTimersByTimeAsync(1000)
  send.mockRejectedValue(new ApiError('', { code: '400111' }))
  // The final request goes out before `stop` clears the mark and is rejected after it; the missing
  // mark tells the error handler that the viewer has left.
  reporter.stop({ finalReport: true })
  await vi.advanceTimersByTimeAsync(5000)
  expect(onRefused).not.toHaveBeenCalled()

  reporter.resume()
  await vi.advanceTimersByTimeAsync(5000)
  expect(onRefused).toHaveBeenCalledOnce()
})
