/*
 * Feeds raw room messages to the parser, the key helpers and the feed, and compares the rows that
 * come out. The parser tests share two readers, a viewer and a manager, and two builders of raw
 * messages; they need no order, as the parser keeps no state. The feed does keep state between
 * flushes, so its tests each create their own feed and depend on the order of the flushes inside
 * them.
 */
import { describe, expect, it } from 'vitest'
import { createChatFeed } from './chatFeed'
import { liveImMessageKey, trimSeenKeys } from './keys'
import type { LiveReader } from './message'
import { parseLiveImRow } from './parseLiveImRow'

/**
 * The phone is written with spaces on purpose: a notice that names 138-0000-0001 must still match
 * this viewer.
 */
const viewer: LiveReader = {
  uid: 'im:me',
  unionId: 'me',
  phone: '138 0000 0001',
  managerView: false,
  // One cached user has a nickname and the other only an id; any other uid gives undefined.
  cachedUser: (uid) => ({ 'im:known': { nickname: '老张' }, 'im:guest': { wechat_user_id: 77 } })[uid],
}
const manager = { ...viewer, managerView: true }

/**
 * The extra fields land inside contentObj beside the type, not on the message. The sequence of 7
 * is why the rows below carry the id '7'.
 */
const notice = (fields: object, messageSeq = 7) => ({
  messageSeq,
  clientMsgNo: 'K',
  fromUID: 'system',
  content: { contentObj: { type: 1001, ...fields } },
})
/**
 * Here the extra fields go on the message itself and come last, so they can override its sequence
 * or content.
 */
const chat = (fromUID: string, content: unknown, fields: object = {}) => ({
  messageSeq: 7,
  fromUID,
  content,
  ...fields,
})

describe('keys', () => {
  // The cases follow the order of fallbacks: sequence, client number, time with sender, then
  // sender with the first 120 characters of the content. A sequence of 0 counts as none.
  it.each([
    [undefined, '∅'],
    [{ message_seq: '12', clientMsgNo: 'c' }, 'seq:12'],
    [{ messageSeq: 0, clientMsgNo: 'c' }, 'c'],
    [{ messageSeq: 0, timestamp: 5, from_uid: 'a' }, 't:5:f:a'],
    [{ from: 'a', content: 'x'.repeat(200) }, `noid:a:${'x'.repeat(120)}`],
  ])('tells %j apart by %s', (message, key) => expect(liveImMessageKey(message)).toBe(key))

  it('cuts more than 600 seen keys back to the newest 400', () => {
    const keys = new Set(Array.from({ length: 600 }, (_, index) => `${index}`))
    // At exactly 600 keys the very same set must come back, which toBe checks by identity.
    expect(trimSeenKeys(keys)).toBe(keys)
    // Adding '600' makes 601 keys, so the oldest 201 go and 400 stay. The expected list is read
    // from the full set after the trim, so the trim must return a new set and leave its argument
    // uncut.
    expect([...trimSeenKeys(keys.add('600'))]).toEqual([...keys].slice(201))
  })

  it.each([
    ['its sequence, as the history has another client number', 9, { clientMsgNo: 'K' }, '9'],
    ['the first client number that is not blank', 0, { clientMsgNo: '', message_id: 'M' }, 'M'],
  ])('names a notice by %s', (_, messageSeq, fields, key) => {
    // The spread comes after the notice is built, so the client number 'K' is replaced on the
    // message rather than inside contentObj.
    const message = { ...notice({ sub_type: 'lottery' }, messageSeq), ...fields }
    expect(parseLiveImRow(message, viewer)).toMatchObject({ id: key, liveLotteryEnabled: { msgKey: key } })
  })
})

describe('chat texts', () => {
  // Names are tried in order: the message's own nickname, the cached nickname, a guest name from
  // the sender's id (5 before the cached 77), the uid without its prefix cut to 24 characters,
  // then a general word. The reader's own messages are known by union id as well as by uid, and
  // keep showing even when blocked.
  it.each([
    [chat('me', ' 你好 '), { id: '7', nick: '我', text: '你好', mine: true, system: false }],
    [chat('im:me', { contentObj: { content: 'x', is_block: 1 } }), { text: 'x', is_block: true }],
    [chat('im:known', 'x', { nick_name: ' 张叔 ' }), { nick: '张叔' }],
    [chat('im:known', { text: 'x' }), { nick: '老张', text: 'x' }],
    [chat('im:guest', 'x', { sender: { wz_user_id: 5 } }), { nick: '游客5' }],
    [chat('im:guest', 'x'), { nick: '游客77' }],
    [chat(`im:${'a'.repeat(30)}`, 'x'), { nick: 'a'.repeat(24) }],
    [chat('', 'x'), { nick: '观众', mine: false }],
  ])('reads %j', (message, row) => expect(parseLiveImRow(message, viewer)).toMatchObject(row))

  // The blocked text arrives as a JSON string here, and the system's name with a capital letter,
  // so both spellings must be recognised.
  it.each([
    ['nothing', null],
    ['a blank text', chat('im:a', '  ')],
    ['a call signal', chat('im:a', { contentObj: { type: 4, content: 'x' } })],
    ["another viewer's blocked text", chat('im:a', '{"is_block":true}')],
    ['a text of the system', chat('System', 'x')],
  ])('gives a viewer no row for %s', (_, message) => expect(parseLiveImRow(message, viewer)).toBeUndefined())

  it('shows a text of the system to managers', () => {
    expect(parseLiveImRow(chat('system', 'x'), manager)).toMatchObject({ nick: '系统消息', system: true })
  })

  // An empty sender counts as the server, just as 'system' does. In the last case the message is
  // typed as a notice, but its sender is a user and its sub-type is not open_live, so the JSON
  // stays ordinary chat text.
  it.each([
    ['im:prankster', 1, false],
    ['system', 1, true],
    ['', 1, true],
    ['im:prankster', 1001, false],
  ])('takes the JSON of a notice from %j in a message of type %i as one: %s', (sender, type, taken) => {
    const json = '{"type":1001,"sub_type":"close_live"}'
    const row = parseLiveImRow(chat(sender, json, { type }), viewer)
    expect([row?.text, row?.liveEndedTip]).toEqual(taken ? ['直播已结束', true] : [json, undefined])
  })

  // The second case names this very viewer by union id, yet it may only show its words as chat and
  // must not apply a ban. The check-in of type 2001 yields no row, as that type is honoured from
  // the server alone.
  it.each([
    [{ type: 1001, sub_type: 'close_live' }, undefined],
    [{ type: 1001, sub_type: 'add_black_user', union_id: 'me', content: '再见' }, '再见'],
    [{ type: 2001, duration: 5 }, undefined],
    [{ type: 1001, sub_type: 'open_live' }, '主播已开始直播'],
  ])("takes nothing but an opening from another viewer's %j", (contentObj, text) => {
    const row = parseLiveImRow(chat('im:a', { contentObj }), viewer)
    expect([row?.text, row?.liveSelfApply]).toEqual([text, undefined])
    // Where no row exists both sides are undefined; for the opening, the line must be skipped
    // exactly when the flag for an opening by another user is set.
    expect(row?.skipChatListRow).toBe(row?.liveOpenedByOtherTip)
  })
})

describe('check-ins', () => {
  // The first four messages have no sender and so count as the server's. Unreadable content falls
  // back to 60 seconds, and a duration on the message beats the one in its JSON, so 45 wins over
  // 30. The notices lose the fraction of 20.9, and a duration of 0 leads to 60 instead of passing
  // on to the countdown of 20.
  it.each([
    [{ type: 2001, content: 'abc' }, 60],
    [{ type: 2001, content: '{"duration":30.5}' }, 30.5],
    [{ type: 2001, content: '{"duration":30}', duration: 45 }, 45],
    [{ content: { contentObj: { type: 2001, duration: 20 } } }, 20],
    [notice({ sub_type: 'check_in', countdown: 20.9 }), 20],
    [notice({ sub_type: 'checkin', duration: 0, countdown: 20 }), 60],
  ])('gives %j a countdown of %d seconds, and a line to managers only', (message, duration) => {
    expect(parseLiveImRow(message, viewer)).toMatchObject({ checkinModal: { duration }, skipChatListRow: true })
    expect(parseLiveImRow(message, manager)?.skipChatListRow).toBe(false)
  })
})

describe('notices', () => {
  // The last column is set only when the notice concerns this reader, matched by trimmed union id
  // or by the digits of the phone. Being muted or unbanned changes the text but yields no kind.
  // 'Constructor' guards the lookup by sub-type: in a plain object that name would find an
  // inherited property.
  it.each([
    [{ sub_type: 'add_black_user', nickname: '李', union_id: 'me' }, '已将用户（李）移入黑名单', 'im_blacklisted'],
    [{ sub_type: 'remove_black_user', union_id: 'me' }, '已取消拉黑用户', undefined],
    [{ sub_type: 'add_mute_user', union_id: 'other' }, '已禁言用户', undefined],
    [{ sub_type: 'ADD_MUTE_USER', union_id: 'me' }, '已禁言用户', undefined],
    [{ subType: 'remove_mute_user', unionId: ' me ' }, '已取消禁言', 'im_unmuted'],
    [
      { sub_type: 'remove_live_manager', name: '陈', mobile: '138-0000-0001' },
      '已将用户（陈）移出管理员名单',
      'im_removed_live_manager',
    ],
    [{ sub_type: 'live_member_in', wechat_user_id: 8 }, '游客8进入了直播间', undefined],
    [{ sub_type: 'Constructor' }, '系统：直播间通知（constructor）', undefined],
    [{}, '系统：直播间管理通知', undefined],
  ])('words %j', (fields, text, kind) => {
    const row = parseLiveImRow(notice(fields), viewer)
    expect(row).toMatchObject({ nick: '系统消息', text, skipChatListRow: false })
    expect(row?.liveSelfApply?.kind).toBe(kind)
  })

  it.each([
    [{ sub_type: 'live_red_packet_draw', id: 3, live_id: 5 }, 'liveRedPacketDraw', { red_packet_id: 3, live_id: 5 }],
    [{ sub_type: 'live_coupon_issue', coupon_id: 4, id: 1 }, 'liveCouponIssue', { live_coupon_id: 4 }],
    [{ sub_type: 'lottery_end' }, 'liveActivityEndSignal', { payload: { sub_type: 'lottery_end' } }],
    [{ sub_type: 'product_hot', sold_count: 9 }, 'liveProductHotUpdate', { sold_count: 9 }],
    [{ sub_type: 'quote_add' }, 'liveQuoteListRefresh', { refreshLive: true, refreshPackage: true }],
    [{ sub_type: 'quote_online' }, 'liveQuoteListRefresh', { refreshLive: true, refreshPackage: false }],
  ])('makes %j a signal and no line', (fields, name, signal) => {
    const row = parseLiveImRow(notice(fields), manager)
    // Comparing the exact keys proves that a signal row carries no text or nickname that could be
    // drawn as a line.
    expect(Object.keys(row ?? {})).toEqual(['id', 'skipChatListRow', name])
    expect(row).toMatchObject({ id: '7', skipChatListRow: true, [name]: { msgKey: '7', ...signal } })
  })

  it('warns the anchor before managers only', () => {
    const warning = notice({ sub_type: 'warn_streamer' })
    // The notice carries no numbers, so 1 and 3 are the defaults.
    expect(parseLiveImRow(warning, manager)?.streamerWarnModal).toMatchObject({ warningCount: 1, maxBeforeOffline: 3 })
    expect(parseLiveImRow(warning, viewer)).toMatchObject({ skipChatListRow: true })
    expect(parseLiveImRow(warning, viewer)).not.toHaveProperty('streamerWarnModal')
  })

  it('says who opened the live', () => {
    const row = parseLiveImRow(notice({ sub_type: 'open_live', anchor_union_id: 'u' }), viewer)
    const said = { text: '主播已开始直播', skipChatListRow: false }
    // The uid is the sender of the message, while the union id comes from the anchor's field in
    // the notice.
    expect(row).toMatchObject({ ...said, liveOpenInitiatorUid: 'system', liveOpenInitiatorUnionId: 'u' })
  })
})

describe('the feed', () => {
  const line = (messageSeq: number, fields: object = {}) =>
    chat('im:a', `line ${messageSeq}`, { messageSeq, ...fields })

  // The first flush is the history and replaces the list even when empty. If an empty one were not
  // delivered, the ended notice in the second flush would pass for history. The third flush
  // repeats a known message and so yields no batch.
  it('delivers the history once, even an empty one, so that the first live message counts as news', () => {
    const flush = createChatFeed()
    const ended = notice({ sub_type: 'close_live' })
    expect(flush([], viewer)).toEqual([{ replace: true, messages: [] }])
    expect(flush([ended], viewer)).toMatchObject([{ replace: false, messages: [{ liveEndedTip: true }] }])
    expect(flush([ended], viewer)).toEqual([])
  })

  it('replaces the earlier lines when a nickname arrives, and keeps new signals out of that batch', () => {
    const flush = createChatFeed()
    const named = [line(1, { nick_name: '老张' }), notice({ sub_type: 'check_in' }, 2)]
    flush([line(1)], viewer)
    expect(flush(named, viewer)).toMatchObject([
      { replace: true, messages: [{ nick: '老张' }] },
      { replace: false, messages: [{ checkinModal: {} }] },
    ])
    // The same list again must yield nothing, so the new nickname has to be remembered too.
    expect(flush(named, viewer)).toEqual([])
  })

  it('neither loses nor doubles a line as the list slides on', () => {
    const flush = createChatFeed()
    const lines = Array.from({ length: 1000 }, (_, index) => line(index + 1))
    const batches = lines.flatMap((_, last) => flush(lines.slice(Math.max(0, last - 199), last + 1), viewer))
    expect(batches.flatMap(({ messages }) => messages.map(({ text }) => text))).toEqual(lines.map((it) => it.content))
  })
})
