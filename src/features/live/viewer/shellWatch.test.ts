/*
 * Runs the watch reporter against a fake phone whose server refuses the report, and expects the
 * server's message in a dialog, then a relaunch to the home page.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { storage } from '@/platform/storage'
import { toHostedRoom } from './room'
import { createShellWatchReporter } from './shellWatch'

it("leads a viewer without permission out, also when they close the dialog by Android's back key", async () => {
  storage.set('Authorization', 'bearer')
  storage.set('userinfo', { id: 1, union_id: 'u', wechat_user_id: 2 })
  phone.server = () => ({ status: 400, body: { code: 400111, msg: '仅限本期学员观看' } })
  createShellWatchReporter(toHostedRoom({ id: 5 }, '95'), 0, vi.fn()).start()
  await vi.waitFor(() => expect(phone.modals).toMatchObject([{ content: '仅限本期学员观看' }]))
  // Closes the dialog without confirming; turnViewerAway ignores the alert's result, so leaving
  // follows either way.
  phone.modals[0]?.close(false)
  await vi.waitFor(() => expect(phone.navigations).toEqual(['reLaunch /pages/index/index']))
})
