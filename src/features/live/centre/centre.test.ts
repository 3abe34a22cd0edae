/*
 * Pins how loose server texts become a live's kind, a list row, a lesson's badge and a masked
 * phone.
 */
import { expect, it } from 'vitest'
import { stageOf } from './liveLessons'
import { kindOf, toLiveListRow } from './liveListRows'
import { maskedPhone, shownPhone } from './phones'

// A recognised status outranks the start time: stopped means ended even with a start in 2999. With
// a blank status the time decides, so 2999 is upcoming and year 1 has ended.
it.each([
  ['直播中', '', 'live'],
  ['直播未结束', '', 'live'],
  ['直播已结束', '', 'ended'],
  ['直播未开始', '', 'upcoming'],
  [' Streaming ', '', 'live'],
  ['stopped', '2999-01-01 08:00:00', 'ended'],
  ['', '2999-01-01 08:00:00', 'upcoming'],
  ['', '0001-01-01T00:00:00Z', 'ended'],
])('takes "%s" starting %s for %s', (status, start, kind) => expect(kindOf(status, start)).toBe(kind))

it('describes a live by its column, and counts an empty text as given', () => {
  const row = toLiveListRow({ live_name: '', title: '旧', column_name: '课堂' })
  expect(row).toMatchObject({ name: '', description: '由课堂带来的健康科普直播', binding: ['栏目：课堂', ''] })
})

it('knows the stage of a lesson', () => {
  expect(['进行中', '下一课', '今日预分享', '回放'].map(stageOf)).toEqual(['已开播', '未开播', '未开播', undefined])
})

it('masks phones', () => {
  expect(['13800000001', '138*0000001', '1380000000', ''].map(shownPhone)).toEqual([
    '138****0001',
    '138*0000001',
    '1380000000',
    '—',
  ])
  // Spaces are dropped before masking; eight digits keep the first three and the last two, and six
  // stay as they are.
  expect(['138 0000 0001', '88001001', '123456'].map(maskedPhone)).toEqual(['138****0001', '880****01', '123456'])
})
