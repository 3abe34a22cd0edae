/*
 * Drives API calls by name against a fake phone that records requests, toasts, modals and
 * navigations, and checks what goes out, how an answer settles the call and what the user sees of
 * it. Before each test an account is written to storage under fake timers; afterwards the timers
 * left over run out. A test usually sets `phone.server`, makes its call and compares the records.
 * Later groups cover steps whose answer was lost or refused, and answers that arrive after the
 * account or its token has changed.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { phone } from '@testing/phone'
import { deferred } from '@testing/scope'
import { on } from '@/platform/events'
import { storage } from '@/platform/storage'
import { trackInput } from '@/platform/leadAway'
import { useVoiceCallStore } from '@/store/voiceCall'
import { ApiError } from '@/utils/failure'
import { endSession, forceLogout, leaveSession } from '../session'
import { apiRequest, connectSession, requestByName as request, takeOwnStep, takeStep } from '.'

const HOUR = 3_600_000
/**
 * No `loginType` follows, because `signIn` stores no user record and `lastSignIn` then returns
 * undefined.
 */
const LOGIN = 'navigateTo /pages/login/index?back=1'
const signInToIm = vi.fn(async () => undefined)
/**
 * Every request gets this answer until a test replaces it, retries and parallel calls included.
 */
const answerWith = (status: number, body?: unknown) => (phone.server = () => ({ status, body }))
const lastSent = () => phone.requests.at(-1)
/**
 * Toasts come first and modals second, whatever the order in which they appeared.
 */
const shown = () => [
  ...phone.toasts.map((text) => `toast ${text}`),
  ...phone.modals.map(({ content }) => `modal ${content}`),
]

/**
 * A negative lifetime gives a token that has run out already, as `signIn(-1)` does below. The
 * default of two hours stays clear of the token's last hour, which has a test of its own.
 */
function signIn(lifetime = 2 * HOUR) {
  storage.set('token', 'marker')
  storage.set('Authorization', 'bearer')
  storage.set('AuthorizationExpiry', String(Date.now() + lifetime))
  storage.set('drugStoreId', 7)
}

beforeEach(() => {
  // The clock has to stand still before `signIn` derives the expiry from it. Delays then pass only
  // when a test advances them.
  vi.useFakeTimers()
  signInToIm.mockClear()
  // The sign-out is the real one, so its effects on storage and navigation can be checked; only
  // the IM sign-in is replaced.
  connectSession({ forceLogout, signInToIm })
  signIn()
})

// `askToSignIn` polls for the login page after it has navigated. Left unfinished, it would keep
// `asking` set, and the next test's `forceLogout` would open nothing.
afterEach(() => vi.runAllTimersAsync())

describe('what is sent', () => {
  it('fills and encodes placeholders, and keeps the reserved keys from the server', async () => {
    // `id` fills the placeholder and `extra`, which the path does not name, becomes data. The keys
    // with an underscore and `noMessage` only steer the call.
    const params = { id: '../a?b', extra: 1, _timeout: 5, noMessage: true, _method: 'PUT', _url: '?x=1' }
    await request('getFamilyMember', params)
    expect(lastSent()).toMatchObject({ method: 'PUT', timeout: 5 })
    // In `id` the slash becomes %2F and the question mark %3F, so the value cannot leave its path
    // segment. `_url` is appended unencoded and keeps its question mark.
    expect(lastSent()?.url).toMatch(/\/family_member\/\.\.%2Fa%3Fb\?x=1$/)
    expect(lastSent()?.data).toEqual({ extra: 1 })
  })

  // Encoding leaves dots as they are, so `.` and `..` would still act as path segments and have to
  // be refused. `toString` is inherited by ordinary objects, so a plain lookup by name would find
  // something that is no entry.
  it.each([
    ['getFamilyMember', { id: '..' }, '请求参数错误'],
    ['getFamilyMember', { id: '.' }, '请求参数错误'],
    ['toString', {}, 'API toString 不存在'],
  ])('sends nothing for %s %j', async (name, params, message) => {
    await expect(request(name, params)).rejects.toThrow(message)
    expect(phone.requests).toEqual([])
  })

  // The type checker does the testing here: an expected error that does not occur is itself an
  // error. The arrow functions are never called, so nothing is sent.
  it('does not compile with a wrong name or parameter', () => {
    // @ts-expect-error No such entry.
    expect(() => apiRequest('noSuchEntry')).toBeDefined()
    // @ts-expect-error No such parameter.
    expect(() => apiRequest('wukongRefreshToken', { extra: 1 })).toBeDefined()
  })

  it.each([
    ['getUserInfo', ['wxapp', 'platform', 'Authorization', 'pharmacyid']],
    ['getSmsCode', ['wxapp', 'platform', 'Authorization']],
    ['addDoctorReservation', []],
  ])('sends %s with the headers %j', async (name, headers) => {
    await request(name)
    expect(Object.keys(lastSent()?.header ?? {})).toEqual(headers)
  })
})

describe('answers', () => {
  // The status alone does not decide: code 400 resolves under status 200, and 50001 and 400099
  // resolve under status 400. An empty 204 becomes a record with code 200, while lists and plain
  // text pass unchanged.
  it.each([
    [200, { code: 400 }, { code: 400 }],
    [400, { code: '50001' }, { code: '50001' }],
    [400, { code: 400099 }, { code: 400099 }],
    [204, '', { code: 200 }],
    [200, [{ id: 1 }], [{ id: 1 }]],
    [200, 'gh_1234', 'gh_1234'],
  ])('resolves %d %j', async (status, body, result) => {
    answerWith(status, body)
    expect(await request('getUserInfo')).toEqual(result)
    expect(shown()).toEqual([])
  })

  // The last two rows mark the limit between the two forms: ten characters still go into a toast,
  // eleven into a modal. With an empty `msg` the text comes from the code or status, or is the
  // general one.
  it.each([
    [400, 401108, '拒绝', ['toast 拒绝']],
    [400, 400555, '', ['toast 服务器异常']],
    [400, 400222, '', ['modal 登录号码与登记号码不一致']],
    [404, 404, '', ['toast 数据不存在']],
    [400, 400000, 'id', ['modal 请求参数错误:id']],
    [403, 403001, '', ['modal 您不是被分享人']],
    [502, 502, 'x', ['toast 服务端维护中']],
    [500, 500, '一二三四五六七八九十', ['toast 一二三四五六七八九十']],
    [500, 500, '一二三四五六七八九十一', ['modal 一二三四五六七八九十一']],
  ])('rejects %d with code %j and %j, showing %j', async (status, code, msg, messages) => {
    answerWith(status, { code, msg })
    await expect(request('getUserInfo', { noMessage: true })).rejects.toMatchObject({ code })
    expect(shown()).toEqual([])
    await expect(request('getUserInfo')).rejects.toMatchObject({ code })
    expect(shown()).toEqual(messages)
  })

  // The first code arrives as the text '400111' and is named as the number 400111, so the
  // comparison has to bridge the types.
  it.each([
    [{ status: 400, body: { code: '400111', msg: '已绑定' } }, 400111, '已绑定'],
    [{ status: 500, body: { code: 500, msg: '服务繁忙' } }, 'refused', '服务繁忙'],
    [{ errMsg: 'request:fail' }, 'dropped', '网络连接失败，请检查网络'],
  ] as const)('tells of %j, unless the call names %s', async (outcome, failure, text) => {
    phone.server = () => outcome
    await expect(request('getUserInfo', { noMessageFor: [401108, failure] })).rejects.toThrow()
    expect(shown()).toEqual([])
    // 401108 fits none of the three outcomes, so naming it must not silence them.
    await expect(request('getUserInfo', { noMessageFor: [401108] })).rejects.toThrow()
    expect(shown()).toEqual([`toast ${text}`])
  })

  // Plain text with status 200 is a valid answer in an earlier test, so a web page has to be told
  // apart by its content, even after a leading line break. Only under status 200 is the error
  // marked `unanswered`.
  it.each([200, 500])("refuses a gateway's web page with status %d and never shows it", async (status) => {
    answerWith(status, '\n<!DOCTYPE html>')
    await expect(request('getUserInfo')).rejects.toMatchObject({ unanswered: status === 200 })
    expect(shown()).toEqual(['toast 服务器异常'])
  })

  it.each([
    [40004, '/pages/login/index?act=bind-phone'],
    [40005, '/pages/login/index?act=bind-wx&return=%2Fpages%2Findex%2Findex'],
  ])('asks once for code %d and rejects every call', async (code, address) => {
    answerWith(400, { code })
    // Both calls fail while the first question is still open, and they must share that one modal.
    const results = await Promise.allSettled([request('getUserInfo'), request('getUserInfo')])
    expect(results.map(({ status }) => status)).toEqual(['rejected', 'rejected'])
    expect(phone.modals).toHaveLength(1)
    phone.modals[0]?.close(true)
    await vi.runAllTimersAsync()
    expect(phone.navigations).toEqual([`navigateTo ${address}`])
  })

  it.each([
    [401, 401, 'toast 登录已过期，请结束后重新登录'],
    [400, 40005, 'modal 此功能需要微信授权'],
    [403, 403001, 'modal 您不是被分享人'],
  ])('leaves the page of a running call open after %d %d', async (status, code, message) => {
    // During a call `isUserHeld` makes `forceLogout` return early, so the 401 leads to a toast
    // instead of the login page.
    phone.pages.push({ route: 'pages/message/voiceCall' })
    useVoiceCallStore().enterCall({ channelId: 'im:peer' })
    answerWith(status, { code })
    await expect(request('getUserInfo', { noMessageFor: [code] })).rejects.toThrow()
    expect(shown()).toEqual([])
    await expect(request('getUserInfo')).rejects.toThrow()
    // The 401 row shows a toast and has no modal to close, hence the optional access.
    phone.modals[0]?.close(false)
    await vi.runAllTimersAsync()
    expect([shown(), phone.navigations]).toEqual([[message], []])
  })

  it('leaves a half-filled form open when the user binds nothing', async () => {
    phone.pages.push({ route: 'pages/form' })
    const input = trackInput(() => true)
    input.note()
    answerWith(400, { code: 40004 })
    await expect(request('getUserInfo')).rejects.toThrow()
    phone.modals[0]?.close(false)
    await vi.runAllTimersAsync()
    input.forget()
    expect([shown(), phone.navigations]).toEqual([['modal 此功能需要绑定手机'], []])
  })

  it('stores the tokens of any answer but that of a call session', async () => {
    // Both calls get the same body, so only the entry decides whether the tokens are stored. The
    // single IM sign-in also proves that the first answer caused none, and the number 5 reaches IM
    // as text.
    answerWith(200, { data: { token: 'new', im_uid: 5, im_token: 'im' } })
    await request('getSessionToken')
    expect(storage.get('Authorization')).toBe('bearer')
    await request('getUserInfo')
    expect(storage.get('Authorization')).toBe('new')
    expect(signInToIm).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ uid: '5', token: 'im' }))
  })

  it.each([
    [{ status: 503 }, 'toast 服务器异常'],
    [{ errMsg: 'request:fail timeout' }, 'toast 接口超时'],
  ])('retries %j after one, two and three seconds', async (outcome, message) => {
    const started = Date.now()
    const times: number[] = []
    phone.server = () => (times.push(Date.now() - started), outcome)
    // Both have to run together: awaiting the call alone would hang on the fake clock, and its
    // rejection needs a handler before the timers run.
    await Promise.all([expect(request('QrCodeGet', { id: 1 })).rejects.toThrow(), vi.runAllTimersAsync()])
    // The waits add up: 0, then 0 + 1000, 1000 + 2000 and 3000 + 3000. Four failed requests still
    // give one message.
    expect(times).toEqual([0, 1000, 3000, 6000])
    expect(shown()).toEqual([message])
  })

  // Naming `dropped` alone keeps the three retries but does not cover the page for them. With
  // `refused` added, only the first request is left.
  it.each([
    [[], 4, 3],
    [['dropped'], 4, 0],
    [['refused', 'dropped'], 1, 0],
  ] as const)(
    'after a time-out, a call that leaves %j unsaid sends %d requests and covers the page for %d of them',
    async (noMessageFor, requests, covers) => {
      const cover = vi.spyOn(uni, 'showLoading')
      phone.server = () => ({ errMsg: 'request:fail timeout' })
      const retried = request('getBindLiveInfo', { id: 1, noMessageFor })
      await Promise.all([expect(retried).rejects.toThrow(), vi.runAllTimersAsync()])
      expect([phone.requests.length, cover.mock.calls.length]).toEqual([requests, covers])
    },
  )

  it('ends the loading state after a failure', async () => {
    const states: boolean[] = []
    const stop = on('comLoading', (loading) => states.push(loading))
    phone.server = () => ({ errMsg: 'request:fail' })
    await Promise.all([
      expect(request('getMessage')).rejects.toMatchObject({ message: '', technical: 'request:fail' }),
      vi.runAllTimersAsync(),
    ])
    stop()
    expect(states).toEqual([true, false])
  })

  it('counts an upload as stored only when the server took it', async () => {
    // The token stored by `signIn` is the word "bearer", which explains the doubled word in the
    // expected header.
    answerWith(413, { code: 413, msg: '太大' })
    await expect(request('upLoadFile', { filePath: 'a.png' })).rejects.toMatchObject({ code: 413, msg: '太大' })
    expect(lastSent()?.header).toEqual({ Auth: 'bearer', Authorization: 'Bearer bearer' })
    expect(shown()).toEqual([])
  })
})

describe('a step', () => {
  // After `lost` nobody knows whether the server took the step. After `refused` it has answered,
  // yet the step may have been taken earlier.
  const lost = { errMsg: 'request:fail' }
  const refused = { status: 400, body: { code: 400, msg: '已处理' } }

  // The check of the record overrules either failure when it gives true. If the check itself
  // fails, as in the last row, the step counts as failed and the message is that of the first
  // failure, not "down".
  it.each([
    ['lost answer', lost, async () => true, 'taken', []],
    ['refusal', refused, async () => true, 'taken', []],
    ['lost answer', lost, async () => false, 'failed', ['toast 网络连接失败，请检查网络']],
    ['refusal', refused, () => Promise.reject(new ApiError('down')), 'failed', ['toast 已处理']],
  ])('after a %s, the record decides', async (_, outcome, isTaken, end, messages) => {
    phone.server = () => outcome
    const step = takeStep('takeOverOrder', { id: 1 }, isTaken)
    expect(
      await step.then(
        () => 'taken',
        () => 'failed',
      ),
    ).toBe(end)
    expect(shown()).toEqual(messages)
  })

  // The check gives true in both rounds. After a refusal the record may hold somebody else's
  // words, so the call still rejects, and that refusal is the only toast.
  it('with words of the user takes a record for theirs after a lost answer only', async () => {
    for (const outcome of [lost, refused]) {
      phone.server = () => outcome
      const review = takeOwnStep('evalOrder', { id: 1, rating: 5, comment: '' }, async () => true)
      await (outcome === lost ? expect(review).resolves.toEqual({}) : expect(review).rejects.toThrow('已处理'))
    }
    expect(shown()).toEqual(['toast 已处理'])
  })

  it('says nothing to the next account', async () => {
    phone.server = () => lost
    // The check ends the session in the middle of the step, so the message about the lost
    // connection would reach the wrong user.
    const signOut = () => endSession().then(() => false)
    await expect(takeStep('takeOverOrder', { id: 1 }, signOut)).rejects.toThrow('请先登录')
    expect(shown()).toEqual([])
  })
})

describe('the sign-in', () => {
  it('is asked for once on 401, unless the call is silent', async () => {
    answerWith(401)
    // A silent call leaves the session alone: the token is still there although the server
    // answered 401.
    await request('getUserInfo', { noMessage: true }).catch(() => undefined)
    expect(storage.get('token')).toBe('marker')

    await Promise.allSettled([request('getUserInfo'), request('getUserInfo')])
    expect(storage.get('token')).toBeUndefined()
    expect(phone.navigations).toEqual([LOGIN])
  })

  it.each([
    ['credentials', { body: { data: { token: 'old', im_uid: 'im:old', im_token: 'old' } } }],
    ['401', { status: 401 }],
    ['cause for a retry', { status: 503 }],
    ['silence', { errMsg: 'request:fail' }],
  ])("keeps the previous account's late %s from the next one", async (_, outcome) => {
    const late = deferred<typeof outcome>()
    phone.server = () => late.promise
    const refusal = request('getBindLiveInfo').catch((error: Error) => error.message)
    // Both accounts have the token "bearer", so comparing tokens could not tell them apart. The
    // counter that `endSession` raises through `disownOpenCalls` does.
    await endSession()
    signIn()
    late.resolve(outcome)

    // No timer is advanced here, so a scheduled retry would leave this waiting for ever.
    expect(await refusal).toBe('请先登录')
    expect(storage.get('Authorization')).toBe('bearer')
    expect(signInToIm).not.toHaveBeenCalled()
    expect([...shown(), ...phone.navigations]).toEqual([])
  })

  it.each([
    ['without a token', () => storage.remove('token', 'Authorization')],
    ['with a token that has been replaced since', () => storage.set('Authorization', 'old')],
  ])('outlasts the late 401 to a call that went out %s', async (_, prepare) => {
    const late = deferred<{ status: number }>()
    phone.server = () => late.promise
    // The call has to go out before `signIn` runs, so that the 401 speaks of the earlier state and
    // not of the new token.
    prepare()
    const refusal = expect(request('getImInfo')).rejects.toThrow('请先登录')
    signIn()
    late.resolve({ status: 401 })

    await refusal
    expect(storage.get('Authorization')).toBe('bearer')
    expect([...shown(), ...phone.navigations]).toEqual([])
  })

  it("lets a link's environment outlast the calls of the closing pages, and the demand to sign in", async () => {
    // `endSession` has emptied storage before this step runs, so a value set inside it stays.
    // Meanwhile `departures` is above zero, and the refused call opens no login page.
    await leaveSession(async () => {
      storage.set('env_systeam', 3)
      await expect(request('getUserInfo')).rejects.toThrow('请先登录')
    })
    expect(phone.navigations).toEqual([])

    await expect(request('getUserInfo')).rejects.toThrow('请先登录')
    expect(phone.navigations).toEqual([LOGIN])
    expect(storage.get('env_systeam')).toBe(3)
  })

  it('refuses a call with an expired token, unless the entry works without one', async () => {
    signIn(-1)
    await expect(request('getUserInfo')).rejects.toThrow('请先登录')
    await request('getImInfo')
    // The one recorded request carries no Authorization header, which also shows that the refused
    // call never went out.
    expect(phone.requests.map(({ header }) => Object.keys(header))).toEqual([['wxapp', 'platform']])
  })

  it.each([
    ['has run out', () => signIn(-1), {}],
    ['has ended', () => storage.clear(), {}],
    ['goes on, but the address is unsafe', () => undefined, { id: '..' }],
  ])('sends nothing when the session %s', async (_, prepare, params) => {
    prepare()
    await expect(request('getFamilyMember', params)).rejects.toThrow()
    expect(phone.requests).toEqual([])
  })

  it("holds up no call behind another in the token's last hour", async () => {
    signIn(HOUR / 2)
    // The first call gets a promise that never settles. `Object(data)` allows reading `n` even
    // from a request without data.
    phone.server = ({ data }) => (Object(data).n === 1 ? deferred<object>().promise : {})
    void request('getUserInfo', { n: 1 })
    await expect(request('getUserInfo', { n: 2 })).resolves.toEqual({ code: 200 })
  })
})
