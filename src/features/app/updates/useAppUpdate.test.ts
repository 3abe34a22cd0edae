/*
 * Runs the update check against a faked server answer, with the platform set to Android and the
 * device's install, restart and download replaced by spies. One test covers when the dialog opens,
 * the other a hot update that is carried from one launch to the next through storage.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { device } from '@/platform/device'
import { useAppUpdate } from './useAppUpdate'

// A false `need_update` wins over everything else. The row with an empty `hot_update_pkg_url`
// falls through to the dialog, since there is nothing to download.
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

it('a hot update whose download ends on another page is installed at the next launch, without a second one', async () => {
  vi.spyOn(device.runtime, 'platform').mockReturnValue('android')
  const install = vi.spyOn(device.runtime, 'install').mockResolvedValue()
  const restart = vi.spyOn(device.runtime, 'restart').mockReturnValue()
  phone.server = () => ({
    body: { data: { need_update: true, hot_update: true, hot_update_pkg_url: 'https://a.invalid/app.wgt' } },
  })
  // The page changes while the download runs, so the installation is held back and only the stored
  // package entry remains for the second check.
  const download = vi.spyOn(device.documents, 'download').mockImplementation(() => {
    phone.pages.push({ route: 'pages/form' })
    return { finished: Promise.resolve({ status: 200, filePath: '_doc/update.wgt' }), abort: vi.fn() }
  })
  await inPage(useAppUpdate).result.check()
  expect(install).not.toHaveBeenCalled()

  const { result: update } = inPage(useAppUpdate)
  // Many people tap everything twice.
  await Promise.all([update.check(), update.check()])
  // The path comes from storage, because the kept address equals the one answered again; the
  // single download counted below is therefore that of the first check.
  expect(install.mock.calls).toEqual([['_doc/update.wgt']])
  expect(restart).toHaveBeenCalledOnce()
  expect(download).toHaveBeenCalledOnce()
})
