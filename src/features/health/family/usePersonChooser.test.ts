/*
 * Checks how the chooser hands a person to the page that opened it: once despite two taps, and
 * only if going back succeeded. Requests and navigation are mocked, and the opener's event channel
 * is a spy whose calls are the result.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { effectScope } from 'vue'
import { goBack } from '@/platform/navigation'
import { usePersonChooser } from './usePersonChooser'

vi.mock('@/common/request', () => ({ apiRequest: async () => ({ data: [] }) }))
vi.mock('@/platform/navigation', () => ({ goBack: vi.fn(), hasPreviousPage: () => true }))

const person = { id: 2, name: '张德福' }

async function chooseTwice(wentBack: boolean) {
  vi.mocked(goBack).mockResolvedValue(wentBack)
  const emit = vi.fn()
  Object.assign(phone.pages[0] ?? {}, { getOpenerEventChannel: () => ({ emit }) })
  // The two user ids differ to show that the answer carries `user_id`, not `user_cid`. The broken
  // `user_info` must arrive as an empty object instead of throwing.
  const query = { mode: '2', user_id: '77', user_cid: '1', address: '{"id":5}', user_info: '{broken' }
  const chooser = effectScope().run(() => usePersonChooser(query))
  // Both calls start before either has finished, as with a double tap, so the second meets a
  // chooser that is already leaving.
  await Promise.all([chooser?.choose(person), chooser?.choose(person)])
  return emit.mock.calls
}

it('hands the chosen person over once, two pages back', async () => {
  const address = { id: 5 }
  expect(await chooseTwice(true)).toEqual([
    ['selectMember', { user_id: '77', drug_user: 2, address, user_info: {}, drug_user_info: { ...person, address } }],
  ])
  expect(goBack).toHaveBeenLastCalledWith(2)
})

it('hands nothing over when the page could not go back', async () => {
  expect(await chooseTwice(false)).toEqual([])
})
