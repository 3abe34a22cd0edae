import { expect, it, vi } from 'vitest'
import { inPage } from '@testing/scope'
import { emit } from '@/platform/events'
import { useAppEvent } from './useAppEvent'
import { usePageTimer } from './usePageTimer'

it("a page that leaves takes no other page's listener along, and a first load runs once", () => {
  const [gone, staying] = [vi.fn(), vi.fn()]
  const first = inPage(() => useAppEvent('comReady', gone))
  inPage(() => useAppEvent('comReady', staying, { once: true }))

  first.leave()
  emit('comReady')
  emit('comReady')
  expect([gone.mock.calls.length, staying.mock.calls.length]).toEqual([0, 1])
})

it('no timer outlives its page, not even one that a late answer starts', () => {
  vi.useFakeTimers()
  const { result: timers, leave } = inPage(usePageTimer)
  timers.every(100, vi.fn())
  leave()
  timers.after(100, vi.fn())
  expect(vi.getTimerCount()).toBe(0)
})
