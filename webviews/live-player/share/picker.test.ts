/*
 * Walks the share picker through a blank id, choices out of order and a repeated tap.
 */
import { expect, it, vi } from 'vitest'
import { initLiveShareSheet } from './picker'

it('asks where to and what, and takes a double tap for one', () => {
  const execute = vi.fn()
  const picker = initLiveShareSheet(execute)
  picker.openLiveSharePicker({ bind_live_id: ' ' })
  expect(picker.step).toBeUndefined()

  picker.openLiveSharePicker({ bind_live_id: ' 9 ', title: "Li's 课" })
  picker.chooseKind('link')
  picker.chooseChannel('other')
  // The kind chosen before any channel was ignored; of these two taps, the second finds the step
  // already cleared.
  picker.chooseKind('link2')
  picker.chooseKind('link2')
  expect(execute.mock.calls).toEqual([
    [{ bind_live_id: '9', title: "Li's 课", cover: '', channel: 'other', link_kind: 'link2' }],
  ])
})
