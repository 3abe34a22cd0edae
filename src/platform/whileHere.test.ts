/*
 * Checks `whileHere` inside `useBusy`: a page change during the wait stops the task without an
 * error, while an unchanged page lets results and failures through.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { useBusy } from '@/composables/useBusy'
import { ApiError } from '@/utils/failure'
import { whileHere } from './whileHere'

it('ends a task quietly once the user has left its page, and otherwise changes nothing', async () => {
  const next = vi.fn()
  const busy = useBusy()
  const task = () => busy.run(async () => next(await whileHere(Promise.resolve('answer'))))

  // Not awaited yet, so that the other page opens while the task is still waiting.
  const left = task()
  phone.pages.push({ route: 'pages/another' })
  await left
  expect(next).not.toHaveBeenCalled()

  // The pushed page is now on top both before and after the wait, so the answer arrives.
  await task()
  expect(next).toHaveBeenCalledWith('answer')
  await expect(whileHere(Promise.reject(new ApiError('refused')))).rejects.toThrow('refused')
})
