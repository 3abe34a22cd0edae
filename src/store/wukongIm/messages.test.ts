/*
 * Exercises the store through its public members, with the `phone` helper in place of the server
 * and the device. Messages and signals go in as raw records through `toImMessage`, so the tests
 * cover the reading of field names too. The call tests also involve the voice call store, and
 * judge the outcome by the navigations, requests, toasts and events that result.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import type { ImContent } from '@/api/types/im'
import { endSession } from '@/common/session'
import { offAll, on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { buildCallInvite, callMessagePreview } from '@/utils/callSignal'
import { ignore } from '@/utils/async'
import { ApiError } from '@/utils/failure'
import { toImMessage } from '@/utils/imMessage'
import { useWukongImStore } from '.'
import { useVoiceCallStore } from '../voiceCall'
import { conversationPreviewText } from './conversationRows'

let im: ReturnType<typeof useWukongImStore>

// The store and the storage name the same user, 'im:me', which the call tests rely on to tell own
// signals from a peer's.
beforeEach(() => {
  im = useWukongImStore()
  im.SET_CONFIG({ uid: 'im:me' })
  storage.set('token', 't')
  storage.set('Authorization', 't')
  // One day ahead, in milliseconds, so the sign-in does not expire while a test runs.
  storage.set('AuthorizationExpiry', Date.now() + 86_400_000)
  storage.set('wukong_im_uid', 'im:me')
})

describe('the message list', () => {
  const push = (record: object) => im.PUSH_MESSAGE(toImMessage(record))

  // Each row has two raw records and the number that should remain. A sequence number matches as
  // number or text, and with a 0 the client number decides, which may also arrive as `message_id`.
  // The last row guards against too wide a heartbeat filter: 'in_heartbeat' and unreadable JSON
  // are kept.
  it.each([
    ['one sequence number', [{ messageSeq: 3 }, { message_seq: '3' }], 1],
    ['one client number', [{ messageSeq: 0, clientMsgNo: 'a' }, { message_id: 'a' }], 1],
    ["an own message and the server's copy", [{ clientMsgNo: 'a' }, { clientMsgNo: 'a', messageSeq: 4 }], 1],
    ['no key', [{ text: '嗨' }, { text: '嗨' }], 2],
    [
      'heartbeats',
      [{ body: '{"type":1002,"content":"heartbeat"}' }, { content: { channelID: 'system', content: 'heartbeat' } }],
      0,
    ],
    ['presence records and broken JSON', [{ body: '{"type":1002,"content":"in_heartbeat"}' }, { body: '{' }], 2],
  ])('keeps of two messages with %s the right number', (_, records, kept) => {
    records.forEach(push)
    expect(im.messageList).toHaveLength(kept)
  })

  it('holds the newest 200, whether they are pushed or history', () => {
    // Pushes 199 messages, 10 to 208. Of the history 10 is a repeat, so 8 and 9 make 201 and the
    // cap drops 8. Pushing 209 then drops 9, which leaves 10 in front.
    for (let messageSeq = 10; messageSeq < 209; messageSeq++) push({ messageSeq })
    im.PREPEND_MESSAGES([8, 9, 10].map((messageSeq) => toImMessage({ messageSeq })))
    expect(im.messageList.slice(0, 2)).toMatchObject([{ messageSeq: 9 }, { messageSeq: 10 }])
    push({ messageSeq: 209 })
    expect([im.messageList.length, im.messageList[0]?.messageSeq]).toEqual([200, 10])
  })

  it('fills in a sender without overwriting anything', () => {
    // The first two senders are one user, with and without the prefix. One lacks only the ID and
    // takes '8'; the other lacks only the name and keeps its own '7'. The third is somebody else
    // and stays empty.
    push({ from_uid: 'im:a', nickname: '原名' })
    push({ FromUID: 'a', sender: { wz_user_id: 7 } })
    push({ from: 'im:b' })
    im.UPDATE_MESSAGE_USER_INFO({ fromUID: 'im:a', nick_name: '新名', wechat_user_id: '8' })
    expect(im.messageList.map(({ nickname, wechat_user_id }) => [nickname, wechat_user_id])).toEqual([
      ['原名', '8'],
      ['新名', '7'],
      [undefined, undefined],
    ])
  })
})

describe('the conversation list', () => {
  // Covers string content first, then objects. A broadcast is recognised by its type on the
  // content or inside `contentObj`, and an image type given as the text '2' still counts. An
  // invite without a title of its own previews as a voice call.
  it.each<[string | ImContent, string]>([
    ['//type:image', '[图片]'],
    ['//type:share_card\n{', '[分享]'],
    [buildCallInvite({ callType: 'video' }), '发起视频通话'],
    ['语音通话已结束', '语音通话已结束'],
    ['{"t":', '{"t":'],
    [{ type: 'broadcast', contentObj: { msg_type: '2' } }, '[图片]'],
    [{ contentObj: { type: 'broadcast', content: '明早义诊' } }, '明早义诊'],
    [{ type: 'broadcast' }, '[群发消息]'],
    [{ contentObj: { content: '{"rnm":"r","rid":1}' } }, '发起语音通话'],
    [{}, '[消息]'],
  ])('previews %j as %j', (content, preview) => expect(conversationPreviewText({ content, fromUID: '' })).toBe(preview))

  it('has one row for each peer, newest first, and survives a failed fetch', async () => {
    // The three entries for peer a differ in prefix; two tie once seconds are converted, and the
    // later one, '后', wins. The system entry would be the newest but is no chat, and the last two
    // have no channel ID. 'timeless' shows the defaults: date 0, and 0 unread for a count given as
    // text.
    const sessions = [
      { id: 'timeless', unread: '3' },
      { user_id: 'im:a', last_msg_time: 1_700_000_000, nickname: '先' },
      { channel_id: 'channel:a', timestamp: 1_700_000_000_000, nickname: '后', unread: 2, columnName: ' 养生 ' },
      { user_id: 'a', last_msg_time: 1_600_000_000 },
      { user_id: 'im:b', last_msg_time: 1_700_000_001 },
      { user_id: 'system', last_msg_time: 1_800_000_000 },
      { nickname: '无名' },
      null,
    ]
    phone.server = () => ({ body: { data: { sessions } } })
    await im.fetchConversations()
    // The second fetch fails, so what it returns is the list kept from the first.
    phone.server = () => ({ status: 500 })
    expect(await im.fetchConversations()).toMatchObject([
      { unionId: 'b', title: '未知', date_created: 1_700_000_001_000 },
      { unionId: 'a', title: '后', unreadCount: 2, column_name: '养生' },
      { unionId: 'timeless', date_created: 0, unreadCount: 0 },
    ])
  })
})

describe('call signals', () => {
  // The name contains an ampersand, which would break the page's query string if it were not
  // encoded.
  const invite = buildCallInvite({ nickName: '周&禾', channel_name: 'r1', wechat_user_uid: '12', callType: 'video' })
  // By default a signal is a type 4 message from 'im:peer' in a personal channel; `changes`
  // replaces single fields to make the variants.
  const signal = (content: string, changes = {}) =>
    im.handleVoiceCallSignal(
      toImMessage({
        fromUID: 'im:peer',
        channel: { channelID: 'im:peer', channelType: 1 },
        type: 4,
        content,
        ...changes,
      }),
    )

  it('writes an invite within its limits, with ids as numbers where they are', () => {
    // The name of 70 characters is cut to 64, and '123' becomes a number while 'abc' stays text.
    // The blank string below checks the fallback preview.
    const text = buildCallInvite({ nickName: '长'.repeat(70), wechat_user_uid: '123', customer_service_uid: 'abc' })
    expect(text).toBe(
      `{"t":"发起语音通话","n":"${'长'.repeat(64)}","a":"","channel_name":"","wechat_user_uid":123,"customer_service_uid":"abc"}`,
    )
    expect([text, ' '].map(callMessagePreview)).toEqual(['发起语音通话', '[通话]'])
  })

  it('opens the incoming screen for an invite', async () => {
    await signal(invite)
    // Decoded only to be readable: the ampersand inside `peerName` is part of the name here, not a
    // separator.
    expect(phone.navigations.map(decodeURIComponent)).toEqual([
      'navigateTo /pages/message/voiceCall?incoming=1&channelId=im:peer&peerName=周&禾&selfUid=im:me&peerUnionId=peer&channelUid=12&channel_name=r1&callMode=video',
    ])
  })

  // 'me' is the user's own 'im:me' without its prefix, so own signals must be recognised in either
  // form.
  it.each([
    ['from oneself', { fromUID: 'me' }],
    ['in a text message', { type: 1 }],
    ['in a live room', { channel: { channelID: 'room', channelType: 2 } }],
    ['without a channel', { channel: null }],
  ])('ignores an invite %s', async (_, changes) => {
    await signal(invite, changes)
    expect(phone.navigations).toEqual([])
  })

  it('keeps the signals that follow an invite until its page is there', async () => {
    const ended = vi.fn()
    on('voiceCallRemoteEnded', ended)
    // All three are sent before any is awaited, so the second and third arrive while the page is
    // still opening.
    const handled = [signal(invite), signal(invite, { fromUID: 'im:third' }), signal('语音通话已结束')]
    await handled[0]
    const call = useVoiceCallStore()
    // Does what the call page does on opening: takes over the pending call and enters it. The
    // signals held back can only be settled after this.
    call.enterCall({ channelId: call.takeOpenedCall()?.channelId })
    await Promise.all(handled)

    expect(phone.navigations).toHaveLength(1)
    // The third party is told that the line is busy, and no second page opens for it.
    expect(phone.requests).toMatchObject([{ data: { union_id: 'third', content: '对方忙线中' } }])
    expect(ended).toHaveBeenCalledOnce()
    offAll('voiceCallRemoteEnded')
  })

  it('tells the caller when its page does not open, and rings for the next one', async () => {
    vi.useFakeTimers()
    // The navigation is recorded but no page appears, so each attempt has to run into its time
    // limit, which the fake timers bring on at once.
    phone.dropsNavigations = true
    const handled = [signal(invite), signal(invite, { fromUID: 'im:third' })]
    await vi.runAllTimersAsync()
    await Promise.all(handled)
    expect(phone.navigations).toHaveLength(2)
    // The second caller gets a failure of its own rather than a busy answer, which shows that the
    // first failed call no longer blocks the line.
    expect(phone.requests).toMatchObject([
      { data: { union_id: 'peer', content: '语音通话失败' } },
      { data: { union_id: 'third', content: '语音通话失败' } },
    ])
  })

  it.each([
    ['stops a peer who may be ringing, as the invite was not answered', { unanswered: true }, ['语音通话失败']],
    ['sends nothing after a refused invite', { code: 400 }, []],
  ])('%s', async (_, failure, sent) => {
    // The invite has already failed when the page is asked for. Only the `unanswered` failure
    // leaves open whether the peer's phone is ringing, and so calls for an end signal.
    const invite = Promise.reject(new ApiError('', failure))
    await expect(useVoiceCallStore().openCallPage({ unionId: 'peer' }, invite)).rejects.toThrow()
    expect(phone.requests.map(({ data }) => data)).toMatchObject(sent.map((content) => ({ union_id: 'peer', content })))
  })

  // Each row gives what happens after the first attempt, the number of requests expected in all,
  // and whether the peer had answered. `ignore` changes nothing, so the first row counts the full
  // run of attempts.
  it.each([
    ['again for a minute', ignore, 21],
    ['no more to a peer who has answered, and may be calling again', ignore, 1, true],
    ['no more once a call with that peer has begun', () => useVoiceCallStore().enterCall({ channelId: 'im:peer' }), 1],
    ['no more once the account has signed out', () => void endSession(), 1],
  ])('sends an end signal that gets lost %s', async (_, proceed, times, answered = false) => {
    vi.useFakeTimers()
    phone.server = () => ({ errMsg: 'request:fail' })
    void useVoiceCallStore().sendEndSignal({ unionId: 'peer', answered })
    // Half a second lets the first attempt fail before `proceed` steps in. The minute after it
    // would show any further attempts.
    await vi.advanceTimersByTimeAsync(500)
    proceed()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(phone.requests).toHaveLength(times)
    // Only one toast is shown, however many attempts fail.
    expect(phone.toasts).toHaveLength(1)
  })

  // Three deliveries make two requests: the repeat of sequence number 8 adds none, while 9 counts
  // as an invite of its own.
  it('does not answer busy to its own caller when an invite is delivered twice', async () => {
    useVoiceCallStore().enterCall({ channelId: 'im:peer' })
    await signal(invite, { messageSeq: 8 })
    await signal(invite, { messageSeq: 8 })
    await signal(invite, { messageSeq: 9 })
    expect(phone.requests).toHaveLength(2)
  })

  it('answers busy during a call, which only its own peer can end', async () => {
    const ended = vi.fn()
    on('voiceCallRemoteEnded', ended)
    // Entered under another prefix than the signals use, so the peers must be compared without it.
    useVoiceCallStore().enterCall({ channelId: 'channel:peer' })

    // The bare text counts as an invite too, without the JSON that `buildCallInvite` writes.
    await signal('发起语音通话', { fromUID: 'im:third' })
    expect(phone.navigations).toEqual([])
    expect(phone.requests).toMatchObject([
      { data: { union_id: 'third', content: '对方忙线中', type: 4, send_im_uid: 'im:me' } },
    ])

    // This end signal belongs to another channel and must not reach the listener. The next two
    // come from the call's own peer, and their texts give the reasons 'busy' and 'end'.
    await signal('语音通话已结束', { channel: { channelID: 'im:third', channelType: 1 } })
    await signal('对方忙线中')
    await signal('语音通话无人接听')
    expect(ended.mock.calls).toEqual([[{ reason: 'busy' }], [{ reason: 'end' }]])
    // Removes the listener, so that it does not stay registered for later tests.
    offAll('voiceCallRemoteEnded')
  })
})
