/*
 * Checks the time labels, the chat search and the grouping of courses on literal data, with the
 * viewing moment passed in. The three moments lie in one week from Monday to Sunday. The expected
 * clock times are those of UTC+8, while dayjs formats in the local zone, so the tests need that
 * zone.
 */
import { expect, it } from 'vitest'
import type { ConversationRow } from '@/api/types/im'
import { conversationTimeLabel, searchConversations } from './conversations'
import { groupByColumn } from './courseContacts'

const at = (text: string) => new Date(`${text.replace(' ', 'T')}+08:00`).getTime()
const MONDAY = at('2024-06-10 12:00')
const WEDNESDAY = at('2024-06-12 12:00')
const SUNDAY = at('2024-06-16 12:00')

// 299 seconds back is still "刚刚"; 301 seconds back is 11:54:59 and shows the clock. That second
// row passes seconds instead of milliseconds, so it covers both units.
it.each([
  [0, MONDAY, ''],
  ['not a date', MONDAY, ''],
  [MONDAY - 299_000, MONDAY, '刚刚'],
  [MONDAY / 1000 - 301, MONDAY, '11:54'],
  [at('2024-06-09 00:00'), MONDAY, '昨天 00:00'],
  [at('2024-06-08 23:59'), MONDAY, '6月8日'],
  [at('2024-06-10 00:00'), WEDNESDAY, '星期一 00:00'],
  [at('2024-06-10 08:05'), SUNDAY, '星期一 08:05'],
  [at('2023-12-31 08:05'), SUNDAY, '2023年12月31日'],
  [MONDAY + 60_000, MONDAY, '12:01'],
  [WEDNESDAY, MONDAY, '6月12日'],
  [at('2025-01-02 08:00'), MONDAY, '2025年1月2日'],
])('labels %j, seen at %j, as %j', (time, now, label) => expect(conversationTimeLabel(time, now)).toBe(label))

// The last row shows that the text is matched literally and not as a pattern.
it.each([
  [' ', ['Amy', '陈晓岚']],
  [' AM ', ['Amy']],
  ['回放', ['Amy']],
  ['养生', ['陈晓岚']],
  ['店长', ['陈晓岚']],
  ['.*', []],
])('finds by %j the chats %j', (text, titles) => {
  const rows = [
    { title: 'Amy', content: '有回放吗' },
    { title: '陈晓岚', content: '', cs_name: '陈店长', column_name: '养生讲堂' },
  ] as ConversationRow[]
  expect(searchConversations(rows, text).map(({ title }) => title)).toEqual(titles)
})

// The ids 17 and "17" share one group, which keeps the name of its first row.
it('groups courses by column, whole-number ids first and rising', () => {
  const groups = groupByColumn([
    { column_id: 'z', live_name: '甲' },
    { column_id: 17, column_name: '养生', live_name: '乙' },
    { column_id: 'a', live_name: '丙' },
    { column_id: '3', column_name: '慢病' },
    { column_id: '17', column_name: '改名', live_name: '丁' },
  ])
  expect(groups.map(({ name, courses }) => `${name}: ${courses.map((course) => course.name)}`)).toEqual([
    '慢病: 未命名课程',
    '养生: 乙,丁',
    '未命名栏目: 甲',
    '未命名栏目: 丙',
  ])
})
