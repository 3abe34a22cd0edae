/*
 * Runs through the home page as visitor, customer and newcomer: its sections, icons, notices and
 * floating buttons, and the return from the page that binds a student. Several tests depend on the
 * home page staying alive beneath the page that covers it, since its checks run again when it is
 * shown. What should happen once is proved by counting requests, and gestures go through `touch`,
 * which leaves the finger down until the function it returns is called.
 */
import type { Route } from '@playwright/test'
import { answerNext, failNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { announceCourses } from '../../sandbox/rest/shop/home'
import { accounts } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { pickPicture } from '../support/pictures'
import { touch } from '../support/touch'

const HOME = '/pages/index/index'
const BIND_PAGE = '/pages/live/files/qhLiveRoom/bindStudent'

/** The checks of a show wait for the first load, so they need a second show. */
async function leaveAndReturn(app: App) {
  await app.tap('更多分类')
  await app.sees('消化道用药')
  await app.back()
}

test('a visitor sees the sections, changes the science tab and opens a lecture', async ({ app, page }) => {
  await app.open(HOME)
  await app.sees('药品分类', '健康讲堂', '08:05', '健康科普', '血压正常了')
  await expect(page.getByRole('region', { name: '健康科普' }).getByRole('link')).toHaveCount(5)
  expect(await app.stored('BASE_COLOR')).toBe('#25A4FF')
  // A visitor who is not signed in must not cause this request.
  expect(requestsTo('appStartList')).toEqual([])

  await page.getByRole('tab', { name: '安全用药' }).click()
  await app.sees('药品开封之后')
  await app.text('糖友的一日三餐').click()
  await app.isAt('/pages/mine/subPackages/detailsHealthLectureHall/index', { id: '102', index: '1', page_size: '4' })
})

test('an icon reaches a tab page, and the floating buttons scroll, drag and open the chat', async ({ app, page }) => {
  await app.open(HOME)
  await app.sees('血压正常了')
  await expect(app.button('回到顶部')).toBeHidden()
  await app.scrollToEnd()
  await app.tap('回到顶部')
  await expect.poll(() => page.evaluate(() => scrollY)).toBe(0)

  const service = app.button('咨询客服')
  // Drags the button 200 pixels to the left and then lifts the finger by calling the returned
  // function.
  await (
    await touch(service, -200)
  )()
  await expect.poll(async () => (await service.boundingBox())?.x).toBeLessThan(200)

  await app.tap('健康课程')
  await app.isAt('/pages/live/files/course/index')
})

test('a double tap on an icon opens its page once, over the home page', async ({ app, page }) => {
  await app.open(HOME)
  // Both clicks happen within one script run, before the page can react to the first, which is
  // tighter than a double click sent from outside.
  await app.button('更多分类').evaluate((icon: HTMLElement) => [icon.click(), icon.click()])
  await app.sees('消化道用药')
  await page.locator('.uni-page-head-btn').first().click()
  await app.sees('血压正常了')
  // One load in total shows that the home page lay underneath all along and was not built again.
  expect(requestsTo('getHomePage')).toHaveLength(1)
})

test('a banner opens in the preview, from which a long press saves it', async ({ app, page }) => {
  await app.open(HOME)
  await app.button('查看第2张图片').dispatchEvent('click')
  const preview = page.getByRole('dialog', { name: '图片预览' })
  await expect(preview).toContainText('2 / 3')

  // The finger stays down until the question appears, so it is the long press that brings it up
  // and not the release.
  const lift = await touch(preview)
  await app.sees('是否保存图片到相册？')
  await lift()
  await app.answerModal('是否保存图片到相册？')
  await app.answerDevice('保存到相册')
  await app.seesToast('保存成功')
  expect(deviceCalls('album.save')).toHaveLength(1)
  await preview.click({ position: { x: 20, y: 20 } })
  await app.tap('关闭')
  await expect(preview).toBeHidden()
})

test('after a failed first load a pull brings the page, and a failed pull stops spinning', async ({ app, page }) => {
  // Two failures cover the first load and the first pull; the second pull gets through.
  failNext({ name: 'getHomePageKingkong', times: 2 })
  const indicator = page.locator('.uni-page-refresh--refreshing, .uni-page-refresh--restoring')
  await app.open(HOME)
  await app.seesToast('服务器异常')

  const pull = async () => (await touch(app.text('加载失败'), 0, 300))()
  await pull()
  await expect.poll(() => requestsTo('getHomePageKingkong')).toHaveLength(2)
  // After the failed pull the spinner must go away, or the page would look busy for good.
  await expect(indicator).toHaveCount(0)
  await pull()
  await app.sees('健康讲堂')
})

test('the notices lead to the questionnaire and to the orders that wait', async ({ app }) => {
  // The list is empty but the total is 1, so the notice has to go by the total.
  answerNext({ name: 'getOrder', data: [], total: 1 })
  await app.open(HOME, { as: 'customer', storage: { table_id: 7 } })
  await app.tap('您有健康信息收集表待完成哦~')
  await app.isAt('/pages/salesManage/userQuestionnaire', { table_id: '7' })
  await app.back()
  await app.tap('您有订单待确认哦~')
  await app.isAt('/pages/mine/myOrders/index')
  await expect(app.page.getByRole('tab', { selected: true })).toHaveText('待确认')
})

test('waiting courses are announced', async ({ app }) => {
  announceCourses({ count: 2 })
  await app.open(HOME, { as: 'customer' })
  await app.sees('您有2个课程可观看')
  await app.tap('立即观看')
  await app.isAt('/pages/live/files/course/index')
})

test('an invitation is accepted once, and offered again after a fault of the server', async ({ app }) => {
  failNext({ name: 'bindMemberNoId' })
  await app.open(HOME, { as: 'customer', storage: { memberSharer: { sharer_id: '5', sharer_name: '周小禾' } } })
  await app.sees('周小禾邀请您加入栖禾健康')
  await app.tap('立即加入')
  await app.seesToast('服务器异常')
  // The failed bind must keep the invitation in storage, for it to be offered again at the next
  // show.
  await leaveAndReturn(app)
  await app.tap('立即加入')
  await expect.poll(() => app.stored('memberSharer')).toBeUndefined()
  expect(requestsTo('bindMemberNoId').at(-1)).toMatchObject({ params: { sharer_id: '5' } })
})

test('an iPhone without a WeChat id gets no service buttons', async ({ app }) => {
  await app.open(HOME, { os: 'ios' })
  await app.sees('健康讲堂')
  await expect(app.button(/咨询客服|投诉/)).toHaveCount(0)
})

test('a page whose script is slow enters the history only with it, so going back finds the home page alive', async ({
  app,
}) => {
  await app.open(HOME, { as: 'customer' })
  await app.sees('健康讲堂')
  // The promise hands over the first script request unanswered, so the test decides when the
  // page's code arrives; `times: 1` lets later scripts pass.
  const script = new Promise<Route>((resolve) => void app.page.route('**/assets/*.js', resolve, { times: 1 }))
  await app.tap('更多分类')
  const held = await script
  // While the script is held, the route must still be the home page's.
  expect(app.route.path).toBe(HOME)

  await held.continue()
  await app.isAt('/pages/index/moreCategory/index')
  // Counted just before the step back, so that one more request can come only from the home page
  // being shown again.
  const checks = requestsTo('getOrder').length
  await app.back()
  await expect.poll(() => requestsTo('getOrder').length).toBe(checks + 1)
})

test.describe('the student bind', () => {
  // Needs the home page opened with `bindCode`. The bind page reports through local storage, so
  // `result` is written there in its place; an empty one means that it was left without an answer.
  async function returnFromBindPage(app: App, result: Record<string, string>) {
    await leaveAndReturn(app)
    await app.isAt(BIND_PAGE, { bindCode: '31', pharmacy_id: '1' })
    // The route can change before the page is drawn, so this waits for the page itself. The
    // attribute has no leading slash.
    await expect(app.page.locator('uni-page')).toHaveAttribute('data-page', BIND_PAGE.slice(1))
    await app.page.evaluate((values) => Object.assign(localStorage, values), result)
    await app.back()
  }

  test.beforeEach(({ app }) => app.open(HOME, { query: { bindCode: 31, pharmacy_id: 1 } }))

  test('is offered again when left unanswered, then signs the student in', async ({ app }) => {
    await returnFromBindPage(app, {})
    await app.sees('健康讲堂')
    await expect(app.text('正在启动注册程序')).toBeHidden()
    // The first return left nothing behind, so the same route to the bind page works again, now
    // with a result.
    await returnFromBindPage(app, { bindEvent: '666' })
    await app.seesToast('绑定成功')
    await expect.poll(() => requestsTo('getOrder')).toHaveLength(1)
    expect(await app.stored('userinfo')).toMatchObject({ nick_name: accounts.newcomer.name })
    // The result is used up; if it stayed, the next show would act on it again.
    expect(await app.stored('bindEvent')).toBeUndefined()
  })

  test('asks a new WeChat user for consent afterwards', async ({ app }) => {
    answerNext({ name: 'getUserInfo', data: { new_wechat_user: true } })
    await returnFromBindPage(app, { bindEvent: '666' })
    await app.sees('不同意')
  })

  test('asks for an avatar and a nickname first where the bind page could not', async ({ app }) => {
    // Opens the page anew as a customer, replacing the visit that `beforeEach` began.
    await app.open(HOME, { as: 'customer', query: { bindCode: 31, pharmacy_id: 1 } })
    await returnFromBindPage(app, { bindEvent: '666', bindEventDomain: '888' })
    await app.sees('完善个人信息')
    await app.comeBack()
    await pickPicture(app, '选择头像')
    // Blanks alone do not count as a nickname, and the blanks around 阿英 are cut off before it is
    // sent.
    await app.fill('微信昵称', '  ')
    await expect(app.button('完成设置')).toBeDisabled()
    await app.fill('微信昵称', ' 阿英 ')
    await app.tap('完成设置')
    await app.seesToast('绑定成功')
    expect(requestsTo('updateUserNA')[0]?.params).toEqual({
      nickname: '阿英',
      avatar: expect.stringContaining('/avatar/'),
    })
  })

  test('says why it was refused', async ({ app }) => {
    // The server's own message has to reach the dialog, and the notice of the running registration
    // must not stay behind it.
    failNext({ name: 'bindUserWX', status: 400, code: 400111, msg: '该学员已绑定其他微信' })
    await returnFromBindPage(app, { bindEvent: '666' })
    await app.answerModal('该学员已绑定其他微信')
    await expect(app.text('正在启动注册程序')).toBeHidden()
  })
})
