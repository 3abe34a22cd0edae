import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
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
  const { result: update } = inPage(useAppUpdate)
  await update.check(force)
  expect(update.shown).toBe(shown)
})

it.each([
  ['restarts the app', 'on the page that checked', 1],
  ['waits for the next launch', 'on another page', 0],
])('a hot update %s if its download ends %s', async (_, where, installs) => {
  vi.spyOn(device.runtime, 'platform').mockReturnValue('android')
  const install = vi.spyOn(device.runtime, 'install').mockResolvedValue()
  const restart = vi.spyOn(device.runtime, 'restart').mockReturnValue()
  phone.server = () => ({
    body: { data: { need_update: true, hot_update: true, hot_update_pkg_url: 'https://a.invalid/app.wgt' } },
  })
  const downloadFile = ({ success }: UniApp.DownloadFileOption) => {
    if (where === 'on another page') phone.pages.push({ route: 'pages/form' })
    success?.({ statusCode: 200, tempFilePath: 'app.wgt' })
    return { onProgressUpdate: vi.fn() }
  }
  Object.assign(uni, { downloadFile })
  const { result: update } = inPage(useAppUpdate)
  // Many people tap everything twice.
  await Promise.all([update.check(), update.check()])
  expect([install.mock.calls.length, restart.mock.calls.length]).toEqual([installs, installs])
})
