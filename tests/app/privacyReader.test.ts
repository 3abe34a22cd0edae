/*
 * Leads a new user through the privacy policy and the user agreement, by consent and by refusal.
 * arriveAsNewUser leaves the policy open on a stopped clock, so a test decides itself when seconds
 * pass, and resumes the clock once it no longer has to hold a countdown.
 */
import { failNext } from '../../sandbox/core/faults'
import { accounts, userOf, userRecord } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'

/** The home page asks when the user comes back to it. The clock stands still, so that no countdown ends by itself. */
async function arriveAsNewUser(app: App) {
  // This flag makes the app ask; agreeing to both texts sets it to false.
  const userinfo = { ...userRecord(userOf('newcomer')), new_wechat_user: true }
  await app.page.clock.install()
  await app.open('/pages/index/index', { as: 'newcomer', storage: { userinfo } })
  await app.sees('健康套餐')
  await app.page.getByRole('tab', { name: '我的' }).click()
  await app.sees('常用功能')
  // pauseAt can only move forward, so the target lies a minute ahead of the present.
  await app.page.clock.pauseAt(Date.now() + 60_000)
  // Changing the hash goes home without a reload, which keeps the stopped clock.
  await app.page.evaluate(() => (location.hash = '/'))
  // Timers stand still on a paused clock, so each attempt grants them one second until the dialog
  // appears.
  await expect(async () => {
    await app.page.clock.runFor(1000)
    expect(await app.page.getByRole('dialog', { name: '隐私政策' }).isVisible()).toBe(true)
  }).toPass({ intervals: [100] })
}

test('each legal text is agreed to after its end is reached or seven seconds have passed', async ({ app }) => {
  await arriveAsNewUser(app)
  await expect(app.button(/已阅读\(\d秒\)/)).toBeDisabled()
  await app.sees('我们收集哪些信息')
  await app.scrollToEnd()
  await app.tap('同意隐私政策并继续')

  await expect(app.button(/已阅读\(\d秒\)/)).toBeDisabled()
  await expect(app.text('欢迎使用栖禾健康')).toBeInViewport()
  // Nothing has been scrolled this time; the seven seconds alone must unlock the button.
  await app.page.clock.runFor(7000)
  await app.page.clock.resume()
  await app.tap('不同意')
  await app.answerModal('您未同意用户协议', '取消')
  await app.tap('同意用户协议并继续')
  await expect(app.page.getByRole('dialog', { name: '用户协议' })).toBeHidden()
  expect(await app.stored('userinfo')).toMatchObject({ phone: accounts.newcomer.phone, new_wechat_user: false })
})

test('a text that cannot be loaded can still be refused', async ({ app }) => {
  failNext({ name: 'getPrivacyPolicyAndUserAgreement' })
  await arriveAsNewUser(app)
  await app.seesToast('获取内容失败，请重试')
  await app.page.clock.resume()
  await app.tap('不同意')
  await app.answerModal('您未同意隐私政策')
  await expect(app.page.getByRole('dialog', { name: '隐私政策' })).toBeHidden()
})
