import { afterEach, expect, it, vi } from 'vitest'
import { initLiveShareSheet } from './picker'

afterEach(() => void vi.useRealTimers())

it('asks where to and what, and takes a double tap for one', () => {
  vi.useFakeTimers()
  const execute = vi.fn()
  const picker = initLiveShareSheet(execute)
  picker.openLiveSharePicker({ bind_live_id: ' ' })
  expect(picker.step).toBeUndefined()

  picker.openLiveSharePicker({ bind_live_id: ' 9 ', title: "Li's 课" })
  picker.chooseKind('link')
  picker.chooseChannel('other')
  picker.chooseKind('link2')
  picker.chooseKind('link2')
  expect(execute.mock.calls).toEqual([
    [{ bind_live_id: '9', title: "Li's 课", cover: '', channel: 'other', link_kind: 'link2' }],
  ])

  picker.openLiveSharePicker({ bind_live_id: '9' })
  picker.cancel()
  expect(picker.step).toBe('target')
  vi.advanceTimersByTime(450)
  picker.cancel()
  expect(picker.step).toBeUndefined()
})
