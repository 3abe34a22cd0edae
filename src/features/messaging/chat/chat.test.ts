/*
 * Checks how message bodies become lines, how a history page is read, how the timeline merges
 * pending, live and historical lines, and when a time tag appears. The timeline cases use lines
 * with equal words on purpose: they differ in their seconds and their state, and the expected
 * lists show which one has to give way.
 */
import { describe, expect, it } from 'vitest'
import type { ChatLine } from '@/api/types/chat'
import { createLine, decodeChatContent, type MessageBody } from './chatLine'
import { learnProfiles, readHistoryPage } from './historyPage'
import { createTimeline } from './timeline'
import { chatTimeTag, needsTimeTag } from './timeTag'

const card = (json: string) => `//type:share_card\n${json}`
/**
 * Without a zone the text is read as local time, so the expected tags do not depend on the
 * machine's zone.
 */
const at = (text: string) => new Date(text).getTime()

// Rows without a third value expect no image: a broadcast's url counts only behind the image mark.
// `card('null')` holds no card, so its text stays as it came.
it.each<[MessageBody, string, string?]>([
  [{ type: 'broadcast', text: '//type:image', url: 'a.png' }, '', 'a.png'],
  [{ type: 'broadcast', text: card('{"title":"课"}') }, '[课程分享] 课'],
  [{ type: 'broadcast', text: '通知', url: 'a.png' }, '通知'],
  [{ type: 1, text: card('{"title":"班","businessID":"share_enroll"}') }, '[招生分享] 班'],
  [{ type: 1, text: card('null') }, card('null')],
  [{ type: 2, text: '//type:image', url: 'a.png' }, '', 'a.png'],
  [{ type: 3, text: '' }, '[表情]'],
  [{ type: 4, text: '{"t":"发起视频通话"}' }, '发起视频通话'],
  [{ type: 8, text: '' }, '[文件]'],
])('decodes %j', (body, content, imageUrl = '') => {
  expect(decodeChatContent(body)).toMatchObject({ content, imageUrl })
})

describe('a history page', () => {
  const read = (data: unknown) => readHistoryPage(data, (uid) => uid === 'me').entries

  it('is read under the older names and turned oldest first', () => {
    // Newest first, with times in milliseconds, in seconds and as a string. The last two share a
    // second, so sorting by time would leave them in the wrong order; the whole list has to be
    // turned round.
    const list = [
      { from: 'me', body: '三', send_time: 1_700_000_001_000, isRead: 'true' },
      { sender_uid: 'peer', message: { text: '二' }, time: 1_700_000_000, is_read: 0 },
      { msg_type: 2, image_url: 'a.png', created_at: '1700000000', is_read: 'false' },
    ]
    expect(read({ list }).map(({ line }) => line)).toMatchObject([
      { imageUrl: 'a.png', time: 1_700_000_000_000, is_read: false },
      { content: '二', flow: 'in', is_read: false },
      { content: '三', flow: 'out', is_read: true },
    ])
  })

  it('fills in only what the profiles lack', () => {
    const profiles = { self: { avatar: 'own.png', nickname: '' }, peer: { avatar: '', nickname: '' } }
    const record = { from_uid: 'me', avatar: 'old.png', nickname: '我', receiver_avatar: 'peer.png' }
    // The record is outgoing, so its sender is `self` and its receiver is `peer`. 'own.png'
    // survives because only empty fields are filled.
    learnProfiles(read([record]), profiles)
    expect(profiles).toEqual({
      self: { avatar: 'own.png', nickname: '我' },
      peer: { avatar: 'peer.png', nickname: '' },
    })
  })
})

describe('the timeline', () => {
  const line = (flow: ChatLine['flow'], second: number, body: Partial<MessageBody>, fields: Partial<ChatLine> = {}) =>
    createLine('test', { type: 1, text: '', ...body }, { flow, avatar: '', time: second * 1000, ...fields })

  it('lets an echo replace its own pending line and no other', () => {
    const { addPending, addLive, lines } = createTimeline()
    const [failed, uploading] = [
      line('out', 1, { text: '好' }, { failed: true }),
      line('out', 2, { type: 2, url: 'blob:' }),
    ]
    const echoes = [line('out', 5, { text: '好' }), line('out', 6, { type: 2, url: 'a.png' })]
    for (const pending of [
      failed,
      uploading,
      line('out', 3, { text: '好' }),
      line('out', 4, { type: 2, url: 'a.png' }),
    ]) {
      addPending(pending)
    }
    // The first echo has the words of both the failed line and the one from second 3, and must
    // take the latter. The second has the url of the last pending picture, not of the `blob:` one.
    // The line of type 1004 adds nothing to the list.
    for (const live of [line('out', 5, { type: 1004 }), ...echoes]) addLive(live)
    expect(lines.value).toEqual([failed, uploading, ...echoes])
  })

  it('lets a late echo replace a text that seemed to have failed, but no older line with the same words', () => {
    const { addPending, addLive, replaceHistory, lines } = createTimeline()
    const good = (second: number, fields?: Partial<ChatLine>) => line('out', second, { text: '好' }, fields)
    const [failed, older, first, second] = [good(3600, { failed: true }), good(2), good(3613), good(3614)]
    addPending(failed)
    replaceHistory([older])
    addPending(good(3612))
    // The pending line from 3612 gives way first. The next echo finds none left and replaces the
    // failed line from 3600, while the one from second 2 stays.
    addLive(first)
    expect(lines.value).toEqual([older, failed, first])
    addLive(second)
    expect(lines.value).toEqual([older, first, second])
  })

  it('keeps a line that is being sent though the history holds the same words from before, but not beside its echo', () => {
    const { addPending, replaceHistory, lines } = createTimeline()
    const good = (second: number, fields?: Partial<ChatLine>) => line('out', second, { text: '好' }, fields)
    const [older, sending, echo] = [good(2), good(3600, { sending: true }), good(3599)]
    addPending(sending)
    replaceHistory([older])
    expect(lines.value).toEqual([older, sending])
    // The echo is stamped one second before the line being sent and must still replace it, so
    // exact order in time is not required.
    replaceHistory([older, echo])
    expect(lines.value).toEqual([older, echo])
  })

  it('takes a reply as a sign of reading only where the history says nothing; a live receipt always', () => {
    const { replaceHistory, addLive, isRead } = createTimeline()
    // The first line says outright that it is unread and the second says nothing, so the reply at
    // second 3 marks the second alone.
    const own = [line('out', 1, { text: '一' }, { is_read: false }), line('out', 2, { text: '二' })]
    replaceHistory(own)
    expect(own.map(isRead)).toEqual([false, false])
    addLive(line('in', 3, { text: '嗯' }))
    expect(own.map(isRead)).toEqual([false, true])
    addLive(line('in', 4, { type: 1004 }))
    expect(own.map(isRead)).toEqual([true, true])
  })

  it('shows once what both a fresh history and the connection bring', () => {
    const { addPending, addLive, replaceHistory, lines } = createTimeline()
    addLive(line('in', 1, { text: '一' }))
    addPending(line('out', 2, { text: '二' }))
    addLive(line('in', 3, { text: '三' }))
    replaceHistory([line('in', 1, { text: '一' }), line('out', 2, { text: '二' }), line('in', 3, { text: '三' })])
    addLive(line('in', 3, { text: '三' }))
    expect(lines.value.map(({ content }) => content)).toEqual(['一', '二', '三'])
  })

  it('keeps the older lines under a fresh page that joins up with them, and only then', () => {
    const { replaceHistory, lines } = createTimeline()
    const page = (...seconds: number[]) => seconds.map((second) => line('in', second, { text: `${second}` }))
    const first = page(1, 2)
    replaceHistory(first)
    // Second 2 is in both pages, so the line from second 1 stays. The page with 8 and 9 shares
    // nothing with the lines before it, and those go.
    replaceHistory(page(2, 3))
    expect(lines.value).toMatchObject([...first, { content: '3' }])
    replaceHistory(page(8, 9))
    expect(lines.value).toMatchObject([{ content: '8' }, { content: '9' }])
  })
})

// The fixed present is noon on 5 March 2026; the year appears in the tag only where it differs
// from 2026.
it.each([
  ['2026-03-05T08:07', '今天 08:07'],
  ['2026-03-04T23:59', '昨天 23:59'],
  ['2026-01-02T10:00', '1月2日 10:00'],
  ['2025-12-31T10:00', '2025年12月31日 10:00'],
])('tags %s as %s', (time, tag) => expect(chatTimeTag(at(time), at('2026-03-05T12:00'))).toBe(tag))

it('tags a line when the hour of the clock changes', () => {
  // Two minutes across the hour earn a tag, 58 minutes within it do not. A time of 0, which lines
  // carry where none could be parsed, gives none either.
  expect(needsTimeTag(at('2026-03-05T11:01'), at('2026-03-05T10:59'))).toBe(true)
  expect(needsTimeTag(at('2026-03-05T10:59'), at('2026-03-05T10:01'))).toBe(false)
  expect(needsTimeTag(at('2026-03-05T10:59'), 0)).toBe(false)
})
