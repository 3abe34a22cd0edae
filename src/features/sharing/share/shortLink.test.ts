/*
 * Runs the short link flow against a faked server and phone, and checks the requests sent, the
 * dialog shown, the toasts and what reaches the clipboard.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { showShortLink } from './shortLink'

const PAGE = 'pages/index/productDetail/index?id=7'

function serve(link: Awaited<ReturnType<typeof phone.server>>) {
  // The scene code request is always answered with 42; the reply under test goes to the link
  // request that follows.
  phone.server = ({ url }) => (url.endsWith('/mapping') ? { body: { data: { id: 42 } } } : link)
}

beforeEach(() => storage.set('Authorization', 'bearer'))

it.each([
  ['https://wx.test/a', 'https://wx.test/a', ['已复制到粘贴板']],
  [null, '短链缺失', []],
])('offers the link %j for copying', async (data, content, toasts) => {
  const write = vi.spyOn(device.clipboard, 'write').mockResolvedValue()
  serve({ body: { data } })
  // Not awaited yet, because the promise stays pending until the dialog is closed below.
  const done = showShortLink(PAGE)
  await vi.waitFor(() => expect(phone.modals).toMatchObject([{ title: '短链生成成功', content }]))
  phone.modals[0]?.close(true)
  await done

  expect(phone.requests.map((request) => request.data)).toEqual([
    { value: PAGE, is_new: true, expire: 0 },
    { path: '/pages/index/jumper', query: 'scene=42' },
  ])
  expect(phone.toasts).toEqual(toasts)
  // Confirming the dialog without a link must copy nothing.
  expect(write.mock.calls).toEqual(data ? [[data]] : [])
})

it('says when the link is refused', async () => {
  serve({ status: 500 })
  await showShortLink(PAGE)
  expect(phone.toasts.at(-1)).toBe('生成短链失败')
  expect(phone.modals).toEqual([])
})
