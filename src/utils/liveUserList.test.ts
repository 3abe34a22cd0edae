/*
 * Covers how raw user records become display rows, how times are shortened, and how an answer's
 * items and paging hints are found. The first time case expects UTC+8 as local time.
 */
import { expect, it } from 'vitest'
import { buildLiveUserListRow, extractListRows, formatUserListTime, hasMorePages } from './liveUserList'

it.each([
  ['managers', { id: 1, name: ' 陈 ', phone: '139', union_id: 'u' }, { line1: '陈（139）', line2: '', unionId: '' }],
  [
    'audience',
    { wechat_user_id: 7, nickname: '李' },
    { rowKey: 'audience-7-3', line1: '李', line2: '进入时间：—', wzUserId: '7', wechatUserId: '7' },
  ],
  [
    'mute',
    { phone_mask: '138****', unionid: ' u ', created_at: '08:00', mute_at: '09:30' },
    { line1: '— (138****)', line2: '禁言时间：09:30', unionId: 'u' },
  ],
] as const)('builds a row of the %s list', (kind, item, row) => {
  expect(buildLiveUserListRow(item, kind, 3)).toMatchObject(row)
})

// The slashed day is not recognised as a day, so only its clock time is shown. Month 13 cannot be
// parsed, so that text is cut to 19 characters instead.
it.each([
  ['2026-03-05T00:09:10Z', '2026-03-05 08:09:10'],
  ['2026/03/05 08:09', '08:09:00'],
  ['0001-01-01T00:00:00Z', '—'],
  ['2026-13-45T08:09:10.123Z', '2026-13-45 08:09:10'],
  ['刚刚', '刚刚'],
])('shows the time %s as %s', (text, shown) => expect(formatUserListTime(text)).toBe(shown))

it.each([
  [{ data: null }, []],
  [{ data: { total: 1, users: [{ id: 1 }] } }, [{ id: 1 }]],
  [[{ id: 1 }, null], [{ id: 1 }]],
])('finds the items of %j', (answer, items) => expect(extractListRows(answer)).toEqual(items))

// Page 2 of 20 covers 40 items, so a total of 40 ends the list and 41 does not.
it.each([
  [{ total: 40 }, 20, false],
  [{ total: 41 }, 20, true],
  [{ has_more: false, total: 99 }, 20, false],
  [{ current_page: 2, last_page: 3 }, 5, true],
  [{ has_more: true }, 0, false],
  [undefined, 20, true],
])('after page 2 of %j with %i items has more: %s', (body, count, more) => {
  expect(hasMorePages(body, count, 20, 2)).toBe(more)
})
