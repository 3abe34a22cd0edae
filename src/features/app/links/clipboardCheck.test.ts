/*
 * Follows one share code through repeated returns to the app, counting the modals that the fake
 * phone was asked to open.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { device } from '@/platform/device'
import { checkClipboard } from './clipboardCheck'
import { writeKouling } from './shareCode'

it('asks once about a share code while the question is open, and again at a later return', async () => {
  vi.useFakeTimers()
  vi.spyOn(device.system, 'os').mockReturnValue('android')
  const read = vi.spyOn(device.clipboard, 'read').mockResolvedValue('！!123!')
  const comeBack = async () => {
    void checkClipboard()
    await vi.runAllTimersAsync()
  }
  const answer = async () => {
    phone.modals.at(-1)?.close(false)
    await vi.runAllTimersAsync()
  }
  // Only the first return asks: the code stays in hand until the question is answered.
  for (let returns = 0; returns < 3; returns++) await comeBack()
  await answer()
  expect(phone.modals).toHaveLength(1)

  await comeBack()
  expect(phone.modals).toHaveLength(2)
  // 456 is not in hand, so it gets its own question although the one about 123 is still
  // unanswered.
  read.mockResolvedValue('！!456!')
  await comeBack()
  await answer()
  expect(phone.modals).toHaveLength(3)

  read.mockResolvedValue(writeKouling('789'))
  await comeBack()
  expect(phone.modals, 'for a code that this phone has written').toHaveLength(3)
})
