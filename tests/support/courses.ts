/*
 * Takes staff and customers through courses: the desk with its periods, the sharing of a lesson or
 * the enrolment, and the way in by a scene code. `startShare` ends at the tap on a menu item,
 * after which `sentToWechat` answers the device and gives the link, or `newestScene` gives the
 * code just made for `followScene` to open on another phone. What happened is read from the
 * sandbox's traffic log and tables, and the rest is done on screen.
 */
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import type { Account } from '../../sandbox/seed/account/users'
import { sceneCodes } from '../../sandbox/seed/sharing/sceneCodes'
import type { App } from './App'
import { expect } from './journey'

export const COURSE_TAB = '/pages/live/files/course/index'
export const DESK = '/pages/live/files/column/index'
export const LEAD_IN = '/pages/live/files/qhLiveRoom/certif'
export const SIGN_UP = '/pages/live/files/liveRoom/signUp'
export const COURSE_ROOM = '/pages/live/files/txLiveRoom/index'

/**
 * The complete name of the tab, full-width brackets included: `chooseTab` matches exactly, so "第
 * 10 期" alone would find nothing.
 */
export const ENROLLING = '第 10 期（招生中）'
export const RUNNING_LESSON = '血糖高的人，一日三餐怎么吃'

export const chooseTab = (app: App, name: string) => app.page.getByRole('tab', { name, exact: true }).click()

export const card = (app: App, title: string) => app.page.getByRole('group', { name: title, exact: true })

export const tapOn = (app: App, title: string, name: string) =>
  card(app, title).getByRole('button', { name, exact: true }).click()

export async function openDesk(app: App, { as = 'manager', period }: { as?: Account; period?: string } = {}) {
  // Counted before the page opens, because the log may already hold requests from earlier visits.
  // With 2 in it, the poll below waits for the third.
  const asked = requestsTo('getLiveShareSetting').length
  await app.open(DESK, { as })
  // The period is chosen only after the desk has asked for its share settings.
  await expect.poll(() => requestsTo('getLiveShareSetting').length).toBeGreaterThan(asked)
  if (period) await chooseTab(app, period)
}

/** Shares the lesson with this title, or with `undefined` the enrolment, up to the tap on a menu item. */
export async function startShare(app: App, title: string | undefined, item: string, channel = '微信') {
  // A lesson's button reads "分享" or "预分享". The pattern is anchored at both ends, so a longer name
  // such as "分享招生入口" does not match.
  await (title
    ? card(app, title)
        .getByRole('button', { name: /^预?分享$/ })
        .click()
    : app.tap('分享招生入口'))
  await app.tap(channel)
  await app.tap(item)
}

/** Lets WeChat take a link, and gives what it was handed. */
export async function sentToWechat(app: App) {
  await app.answerDevice('分享网页到微信')
  // Read after the answer, and from the end, as earlier shares stay in the log.
  return deviceCalls('wechat.shareWebPage').at(-1) as { link: string; title: string }
}

/**
 * An empty table gives a row with id 0 that expired long ago, so a caller can read or compare the
 * fields without a check for `undefined`.
 */
export const newestScene = () => sceneCodes().rows.at(-1) ?? { id: 0, value: '', expiresAt: 0 }

export const followScene = (app: App, scene: number, as?: Account) =>
  app.open('/pages/index/jumper', { as, query: { scene } })

export async function signInWithWechat(app: App, account: Account) {
  await app.tap('微信授权登录')
  // The account is the third argument, the value handed to the WeChat dialog, so the outcome has
  // to be written out before it.
  await app.answerDevice('微信授权', '成功', account)
}

/** Answers the stand-in for a page of the authorization domain, and goes back. */
export async function answerOutsidePage(app: App, name: string) {
  // Matches any frame, so the page may hold just one when the button is clicked.
  const page = app.page.frameLocator('iframe')
  await page.getByRole('button', { name }).click()
  // The text shows that the tap has been dealt with; going back before it appears could leave the
  // page too early.
  await page.getByText('请返回上一页').waitFor()
  await app.back()
}
