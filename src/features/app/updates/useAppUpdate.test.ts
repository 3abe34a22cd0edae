import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { device } from '@/platform/device'
import { useAppUpdate } from './useAppUpdate'

it.each([
  [{ data: { need_update: false, update_tips: true } }, true, false],
  [{ data: { need_update: true } }, false, false],
  [{ data: { need_update: true } }, true, true],
  [{ data: { need_update: true, update_tips: true, hot_update: true, hot_update_pkg_url: '' } }, false, true],
  [{ need_update: true, update_tips: true }, false, true],
  [{ data: null }, true, false],
])('after the answer %j to a check with force %s, the dialog shows: %s', async (body, force, shown) => {
  vi.spyOn(device.runtime, 'platform').mockReturnValue('android')
  phone.server = () => ({ body })
  const update = useAppUpdate()
  await update.check(force)
  expect(update.shown).toBe(shown)
})
