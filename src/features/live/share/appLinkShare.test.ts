/*
 * Runs shareLiveAppLink for both kinds of link against a faked phone and checks that neither
 * reaches WeChat: the first ends in a toast, the second in an alert.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { shareLiveAppLink } from './appLinkShare'

vi.mock(import('@/common/settings'), async (original) => {
  const module = await original()
  return { ...module, settings: { ...module.settings, appMarketHost: '' } }
})

const live = { channel: 'wechat', bindLiveId: '9', sharerId: '5', title: '血压课', coverUrl: '' } as const

beforeEach(() => {
  storage.set('Authorization', 'bearer')
  phone.server = () => ({ body: { data: { id: 42, app_domain: '' } } })
})

it('shares no link that would lead nowhere', async () => {
  const shareWebPage = vi.spyOn(device.wechat, 'shareWebPage')
  await shareLiveAppLink({ ...live, kind: 'link' })
  expect(phone.toasts).toEqual(['链接生成失败'])

  // The promise is kept rather than awaited, because it settles only after the alert is closed
  // below; awaiting it here would hang the test.
  const done = shareLiveAppLink({ ...live, kind: 'link2' })
  await vi.waitFor(() => expect(phone.modals).toMatchObject([{ content: 'openinstall落地页网址未配置' }]))
  phone.modals[0]?.close(true)
  await done
  expect(shareWebPage).not.toHaveBeenCalled()
})
