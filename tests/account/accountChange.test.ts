/*
 * Compares what storage holds after a change of account with what it holds when the same account
 * signs in alone on the phone. A first sign-in gives the expected picture; a second starts with
 * another account's remains in place and must end in the same one. Tokens are replaced by their
 * owner's name and moments by a fixed text, as both differ from run to run. The same comparison
 * covers adding and choosing an account, and one test holds back two sign-out answers to see that
 * the later one leaves the new session alone.
 */
import type { StorageKey } from '@/platform/storageKeys'
import { holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { captchas } from '../../sandbox/rest/account/captcha'
import { readSmsCode } from '../../sandbox/seed/account/sms'
import { accounts, DEMO_PASSWORD, userOfImToken, userOfToken } from '../../sandbox/seed/account/users'
import type { App, OpenOptions } from '../support/App'
import { expect, test } from '../support/journey'
import { enterSmsCode } from '../support/sms'

const HOME = '/pages/index/index'
const LOGIN = '/pages/login/index'
const MINE = '/pages/mine/index'
const ACCOUNTS = '/pages/mine/subPackages/myInfo/accountList'

const { phone } = accounts.service

/**
 * Given to both runs of a comparison, so a sign-in over another account must treat these settings
 * just as a sign-in on its own does.
 */
const PHONE_SETTINGS = { jpush_asked_after_login: true, app_push_enabled: false }

/** What the account before has left in storage. */
const REMAINS: Partial<Record<StorageKey, unknown>> = {
  group_id: 501,
  session_key: 'theirs',
  corp_id: 9,
  drugStore: { id: 2, name: '江南大道店' },
  drugStoreId: 2,
  wechat_user_id: 204,
  live_sharer_id: 4,
  historySearch: ['感冒'],
  pasteText: '李秀英 13800000001',
  videoProgressMap: { 12: { progress: 5 } },
}

/** The theme of the home page, and an id that the framework gives the phone. */
const IGNORED = ['BASE_COLOR', '__DC_STAT_UUID']

/** All that storage holds, with the owner in place of a token and with no moments. */
async function remembered(app: App) {
  const values = await app.page.evaluate(() => Object.entries(localStorage))
  // A token may belong to the app or to IM, so both lookups are tried. One that neither knows
  // becomes "token of undefined".
  const ownerOf = (token: string) => `token of ${(userOfToken(token) ?? userOfImToken(token))?.nick_name}`
  // An entry with null data counts as absent, so clearing a key equals never having written it. A
  // moment is replaced only when it is the whole value, 13 to 19 characters long: a millisecond
  // count has 13, "2024-02-29 23:59:59" has 19. A short id such as 501 stays and is compared.
  return Object.fromEntries(
    values
      .filter(([key, text]) => !IGNORED.includes(key) && !text.includes('"data":null'))
      .map(([key, text]) => [
        key,
        text.replace(/[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}/g, ownerOf).replace(/^[\d :-]{13,19}$/, 'a moment'),
      ]),
  )
}

const consent = (app: App) => app.page.getByRole('checkbox', { name: '已阅读并同意' }).click()

/**
 * Expects the login page in its first mode, with the staff's entry still to be tapped. It returns
 * once the home page is reached.
 */
async function signInWithSms(app: App) {
  await app.tap('客服登录')
  await enterSmsCode(app, phone)
  await consent(app)
  await app.tap('立即登录')
  await app.isAt(HOME)
}

/**
 * `path` is the page on which `signIn` begins; `os` is given where the way in belongs to one
 * system.
 */
interface Way {
  path: string
  os?: OpenOptions['os']
  signIn: (app: App) => Promise<void>
}

/** The ways in which the customer service may sign in while somebody else is signed in. */
const ways: Record<string, Way> = {
  'an SMS code': { path: LOGIN, signIn: signInWithSms },
  'a password': {
    path: LOGIN,
    async signIn(app) {
      await app.tap('客服登录')
      await app.tap('账号密码')
      await app.fill('账号', phone)
      await app.fill('密码', DEMO_PASSWORD)
      await consent(app)
      await app.tap('立即登录')
      await app.isAt(HOME)
    },
  },
  WeChat: {
    path: LOGIN,
    async signIn(app) {
      await consent(app)
      await app.tap('微信登录')
      await app.answerDevice('微信授权', '成功', 'service')
      await app.isAt(HOME)
    },
  },
  Apple: {
    path: LOGIN,
    os: 'ios',
    // The button is tapped before the consent and again after it, and the device is answered only
    // after the second tap.
    async signIn(app) {
      await app.tap('通过 Apple 登录')
      await consent(app)
      await app.tap('通过 Apple 登录')
      await app.answerDevice('Apple 授权', '成功', 'service')
      await app.isAt(HOME)
    },
  },
  Huawei: {
    path: LOGIN,
    os: 'harmony',
    async signIn(app) {
      await consent(app)
      await app.tap('华为账号登录')
      await app.answerDevice('华为授权', '成功', 'service')
      await app.isAt(HOME)
    },
  },
  'a verified phone number': {
    path: '/pages/live/files/regPhone/index',
    async signIn(app) {
      await app.fill('手机号', phone)
      await app.tap('获取验证码')
      await app.sees('安全验证')
      // The newest captcha row exists once the dialog is shown, so the sum is read here and not
      // earlier. The SMS code below likewise waits for its toast.
      await app.fill('请输入计算结果', String(captchas().rows.at(-1)?.sum))
      await app.tap('确认')
      await app.seesToast('验证码已发送')
      await app.fill('验证码', readSmsCode({ phone }))
      await app.tap('登录')
      await app.isAt(HOME)
    },
  },
}

for (const [name, { path, os, signIn }] of Object.entries(ways)) {
  test(`who signs in by ${name} finds nothing of the account before`, async ({ app }) => {
    await app.open(path, { os, storage: PHONE_SETTINGS })
    await signIn(app)
    // The snapshot is read once, without polling, so requests that may still write to storage have
    // to end first.
    await app.quiet()
    const alone = await remembered(app)

    // The login page would open in the staff's mode, and decides on the mark itself.
    const mode = path !== LOGIN && { service_login: '1' }
    // Spreading `false` adds no key, so ways that start on the login page get no `service_login`.
    await app.open(path, { os, as: 'customer', storage: { ...PHONE_SETTINGS, ...REMAINS, ...mode } })
    await signIn(app)
    await expect.poll(() => remembered(app)).toEqual(alone)
  })
}

test('a second sign-out, answered late, does not sign the next account out', async ({ app }) => {
  await app.open(MINE, { as: 'manager' })
  // Both answers are held before the first tap, and the requests take them in the order in which
  // they are sent.
  const answers = [holdNext({ name: 'userLogout' }), holdNext({ name: 'userLogout' })]
  for (const [sent] of answers.entries()) {
    await app.text('139****0001').click()
    await app.tap('退出登录')
    await app.answerModal('确定要退出登录吗？')
    await expect.poll(() => requestsTo('userLogout')).toHaveLength(sent + 1)
    // `sent` is 0 in the first round, when one request is out: going back leads to the page where
    // the sign-out can be started again. After the second round the app stays where it is.
    if (!sent) await app.back()
  }
  answers[0]?.()
  await app.isAt(LOGIN)
  await signInWithSms(app)
  await app.quiet()

  // The wait is set up before the release, or the response could pass unnoticed. Once its body has
  // ended and the app is quiet, a wrong sign-out would have shown.
  const lateAnswer = app.page.waitForResponse(/user\/logout/)
  answers[1]?.()
  await (await lateAnswer).finished()
  await app.quiet()
  await app.isAt(HOME)
  expect(await app.stored('userinfo')).toMatchObject({ phone })
})

test('who is added to or chosen from the own accounts finds nothing but their group', async ({ app }) => {
  await app.open(LOGIN, { storage: PHONE_SETTINGS })
  await signInWithSms(app)
  await app.quiet()
  const alone = await remembered(app)
  // `expect.anything()` refuses null and undefined, so some group must be stored, whichever it is.
  const inGroup = { ...alone, group_id: expect.anything() }

  // The null overrides the 501 of REMAINS, so a group found afterwards cannot come from there.
  await app.open(ACCOUNTS, { as: 'manager', storage: { ...PHONE_SETTINGS, ...REMAINS, group_id: null } })
  await app.tap('添加账号')
  await enterSmsCode(app, phone)
  await app.tap('确定')
  await app.isAt(MINE)
  await expect.poll(() => remembered(app)).toEqual(inGroup)

  // Goes to the other account and back, ending on the one that `alone` describes; otherwise the
  // two pictures could not be equal.
  for (const number of ['139****0001', '139****0002']) {
    await app.text(/^139\*{4}/).click()
    await app.tap('切换账号')
    await app.tap(number)
    await app.isAt(MINE)
  }
  await expect.poll(() => remembered(app)).toEqual(inGroup)
})
