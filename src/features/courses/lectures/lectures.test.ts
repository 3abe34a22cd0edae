/*
 * Checks the feed's address parameters, the limits of its request relay, the two-column layout and
 * the short form of counts. The address and relay cases run against a simulated phone, whose
 * recorded requests show what really went out; the layout and count cases call pure functions.
 */
import { expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { toQueryString } from '@/utils/url'
import { feedQuery, relayForFeed } from './feedHost'
import { estimatedHeight, shortCount, toColumns } from './waterfall'

it.each([
  ['android', { page: '0', page_size: 'abc', index: '-2' }, 'page=1&page_size=6&index=0&status_bar=20&show_complain=1'],
  [
    'ios',
    { page: '3', cover: '/a b' },
    'page=3&page_size=6&index=0&status_bar=20&show_complain=0&initial_cover=%2Fa%20b',
  ],
] as const)("writes the feed's address on %s", (os, query, rest) => {
  vi.spyOn(device.system, 'os').mockReturnValue(os)
  Object.assign(uni, { getWindowInfo: () => ({ statusBarHeight: 20.4 }) })
  storage.set('userinfo', { wechat_user_id: '0' })
  expect(toQueryString({ ...feedQuery({ id: '5', ...query }) })).toBe(`initial_id=5&category_id=&${rest}`)
})

it('relays only the listed entries, and only as they are listed', async () => {
  expect(await relayForFeed('getKnowledgeList', {})).toEqual({ ok: false, error: '接口未授权' })
  await relayForFeed('getKnowledgeDetail', {
    id: 5,
    _url: '/../../user',
    _method: 'delete',
    _requestHeaders: { a: 'b' },
  })

  // The payload asked for a delete at another path with an extra header. Only its id had an
  // effect: one GET that ends in the listed path.
  expect(phone.requests).toMatchObject([{ method: 'GET', url: expect.stringMatching(/popular_science\/5$/) }])
  expect(phone.requests[0]?.header).not.toHaveProperty('a')
})

it('deals cards to the shorter column', () => {
  // Id 3 gives 280 + 20 + 40 + 52 + 20 = 412. Id 2 has the tallest cover, 344, and its 60
  // characters would fill five lines but count as four, hence 596. Thirteen characters need a
  // second line, hence 452.
  const rows = [{ id: 3 }, { id: 6 }, { id: 2, title: '长'.repeat(60) }, { id: 9 }, { id: 'x', title: '长'.repeat(13) }]
  expect(rows.map(estimatedHeight)).toEqual([412, 412, 596, 412, 452])
  expect(toColumns(rows).map((column) => column.map(({ id }) => id))).toEqual([
    [3, 2],
    [6, 9, 'x'],
  ])
})

it('shortens large counts', () => {
  // 99,999,999 is still below 1e8, so it keeps the smaller unit and rounds up to 10000.0.
  expect([undefined, 9999, 15_000, 99_999_999, 1e8].map(shortCount)).toEqual([
    '0',
    '9999',
    '1.5万',
    '10000.0万',
    '1.0亿',
  ])
})
