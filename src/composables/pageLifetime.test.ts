/*
 * Checks that what a page starts ends with that page: its event listeners, its timers and its hold
 * on the screen. `inPage` runs a composable as a page would, and `leave` ends that page.
 */
import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { emit } from '@/platform/events'
import { useAppEvent } from './useAppEvent'
import { usePageTimer } from './usePageTimer'
import { useScreenOn } from './useScreenOn'

it("a page that leaves takes no other page's listener along", () => {
  const [gone, staying] = [vi.fn(), vi.fn()]
  const first = inPage(() => useAppEvent('updateInfo', gone))
  inPage(() => useAppEvent('updateInfo', staying))

  first.leave()
  emit('updateInfo')
  expect([gone.mock.calls.length, staying.mock.calls.length]).toEqual([0, 1])
})

it('no timer outlives its page, not even one that a late answer starts', () => {
  vi.useFakeTimers()
  const { result: timers, leave } = inPage(usePageTimer)
  timers.every(100, vi.fn())
  leave()
  // Started after the page has left, as by an answer that arrives late.
  timers.after(100, vi.fn())
  expect(vi.getTimerCount()).toBe(0)
})

it('the screen stays on while a page needs it and the app is in front, and no longer', () => {
  const isCalling = ref(false)
  const broadcast = inPage(() => useScreenOn(() => true))
  const call = inPage(() => useScreenOn(() => isCalling.value))
  // Each step runs before the screen's state is read. When the broadcast leaves, the call still
  // holds the screen; once the call ends too, showing the app again does not bring the hold back.
  const seen = [
    () => phone.turn('hide'),
    () => phone.turn('show'),
    () => (isCalling.value = true),
    broadcast.leave,
    () => (isCalling.value = false),
    () => phone.turn('show'),
    () => (isCalling.value = true),
    call.leave,
  ].map((step) => (step(), phone.screenStaysOn))
  expect(seen).toEqual([false, true, true, true, false, false, true, false])
})
