/*
 * Calls goto while the phone drops navigations and again once it takes them, checking the number
 * of relaunches and the parked target.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { storage } from '@/platform/storage'
import { goto } from './funnel'

it('opens the last link although the phone drops the first relaunch, and then the next link', async () => {
  vi.useFakeTimers()
  phone.dropsNavigations = true
  goto('/pages/a')
  await vi.advanceTimersByTimeAsync(1000)
  phone.dropsNavigations = false
  goto('/pages/b')
  await vi.runAllTimersAsync()
  expect(phone.navigations).toHaveLength(2)
  expect(storage.get('clipboard_goto_pending')).toBe('/pages/b')

  // The pending relaunch has been cleared by now, so this call starts a new one.
  goto('/pages/c')
  await vi.runAllTimersAsync()
  expect(phone.navigations).toHaveLength(3)
})
