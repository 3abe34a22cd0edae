/*
 * Drives the dialog functions against a fake phone that records each modal, closing them by hand
 * to see when the next one opens and which caller gets the answer.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { alert, chooseAction, confirm } from './feedback'

const shown = () => phone.modals.map(({ content }) => content)

it('shows one dialog after the other, and each caller gets its own answer', async () => {
  // This sheet answers at once with index 1, which is '乙', so it leaves no entry among the modals.
  const showActionSheet = ({ success }: UniApp.ShowActionSheetOptions) => success?.({ tapIndex: 1 })
  Object.assign(uni, { showActionSheet })
  const answers = Promise.all([confirm({ content: '一' }), chooseAction(['甲', '乙']), confirm({ content: '二' })])
  const last = alert({ content: '三' })
  expect(shown()).toEqual(['一'])

  phone.modals[0]?.close(true)
  await vi.waitFor(() => expect(shown()).toEqual(['一', '二']))
  phone.modals[1]?.close(false)
  expect(await answers).toEqual([true, '乙', false])

  await vi.waitFor(() => expect(shown()).toEqual(['一', '二', '三']))
  phone.modals[2]?.close(true)
  await last
})

it('shows a text once that several requests report together, and again later', async () => {
  // Both calls run up to their await before anything closes, so the second finds the first one's
  // promise and one close settles both.
  const together = [alert({ content: '一' }), alert({ content: '一' })]
  phone.modals[0]?.close(true)
  await Promise.all(together)
  void alert({ content: '一' })
  await vi.waitFor(() => expect(shown()).toEqual(['一', '一']))
})
