/*
 * Follows staff and customers through the pages that list lives: binding a live to a period,
 * browsing by period, reading a lesson's figures, sharing it and searching. Each test opens a page
 * under a role and compares the cards with the sandbox's data, often after making the next request
 * fail, wait or return a prepared answer. Those faults are set just before the step that sends the
 * request, since they apply to the next one of that name. Links made by sharing are followed in a
 * second app, which shows that they work for their receiver.
 */
import { toQueryString } from '@/utils/url'
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { accounts, imUidOf, userOf } from '../../sandbox/seed/account/users'
import { lessons } from '../../sandbox/seed/courses/courses'
import { LiveBindId } from '../../sandbox/seed/live/liveRooms'
import type { App } from '../support/App'
import { CHAT, chooseChatAction } from '../support/chat'
import { expect, test } from '../support/journey'
import { LIVE_HOST } from '../support/LiveViewer'
import { switchPharmacy } from '../support/trainees'

const MINE = '/pages/mine/index'
const CENTRE = '/pages/live/files/liveCenter/index'
const cards = (app: App) => app.page.getByRole('listitem')
const tab = (app: App, name: string) => app.page.getByRole('tab', { name }).click()

test('staff bind a live and find it under its period, and a failed period shows no other lessons', async ({ app }) => {
  // A failed load has to read as a failure, not as an empty list, so the text for no available
  // lives must stay hidden.
  failNext({ name: 'getLiveList' })
  await app.open('/pages/live/files/liveCreate/index', { as: 'service' })
  await app.sees('加载失败')
  await expect(app.text('无可用直播')).toBeHidden()
  await app.tap('重试')
  await app.button('选择直播：请选择直播').waitFor()
  await app.choose('选择直播', '骨质疏松的预防与补钙')
  // Picking the period after the live leaves the form incomplete: creating is refused until the
  // live is chosen again. The order period, then live is the one that works.
  await app.choose('选择营期', '第 9 期')
  await app.tap('创建直播')
  await app.seesToast('请选择栏目、营期和直播')

  await app.choose('选择直播', '骨质疏松的预防与补钙')
  await app.sees('哪些人需要补钙', accounts.manager.name)
  await app.button('创建直播').dblclick()
  await app.seesToast('创建成功')
  await app.isAt('/pages/index/index')
  // The double click above must bind the live once.
  expect(requestsTo('bindLiveToColumn')).toHaveLength(1)

  await app.open(MINE, { as: 'service' })
  await app.tap(/直播中心/)
  await expect(cards(app)).toHaveCount(3)
  // The three cards of the former tab have to go when the new period fails to load; left in place,
  // they would pass for lessons of 第 9 期.
  failNext({ name: 'getBindCampPeriod' })
  await tab(app, '第 9 期')
  await app.sees('加载失败')
  await expect(cards(app)).toHaveCount(0)
  await app.tap('重试')
  await expect(cards(app)).toHaveText([/未开播.*骨质疏松的预防与补钙/])

  await app.leave()
  // Coming back reloads the chosen period, so the prepared row replaces the one shown before
  // leaving.
  answerNext({ name: 'getBindCampPeriod', data: [{ id: 1, name: '补钙讲座', live_status: '已结束' }] })
  await app.comeBack()
  await expect(cards(app)).toHaveText([/补钙讲座/])
})

test('a list shows its other rows when one is null, and a picture in place of a cover that is no text', async ({
  app,
}) => {
  // One row is null and the other has an object where the cover's address belongs. Neither may
  // stop the list from showing the valid row.
  const rows = [null, { id: 1, name: '补钙讲座', title: '补钙讲座', cover: {} }]
  // The literal names from `as const` keep their exact types, which a plain array of strings would
  // lose.
  for (const name of ['getColumnPeriod', 'getCampPeriod', 'getBindCampPeriod', 'getLiveList'] as const)
    answerNext({ name, data: rows })
  await app.open(CENTRE, { as: 'service' })
  await expect(cards(app)).toHaveText([/补钙讲座/])
  await app.open('/pages/classList/index', { as: 'manager' })
  await expect(cards(app)).toHaveText([/补钙讲座/])
})

test("a lesson's figures page through its viewers, and its link opens the live", async ({ app, newApp }) => {
  await app.open(CENTRE, { as: 'service' })
  await expect(app.button('分享')).toHaveCount(2)
  // All three requests fail together, and a single retry has to bring back the totals as well as
  // the viewer rows.
  for (const name of ['getPeriodSata', 'getPeriodUserCount', 'getPeriodSataUser'] as const) failNext({ name })
  await app.button('数据').first().click()
  await app.tap('重试')
  await expect(app.page.getByRole('group', { name: '累计观看人数' })).toContainText('60')
  await app.sees('手机：137****2001', '25分钟25秒')
  await app.scrollToEnd()
  await expect(cards(app)).toHaveCount(60)

  await app.leave()
  // Puts the page's clock 600,000 ms, or ten minutes, ahead. The saved function is called each
  // time, so time keeps running from there, and the figures are fetched anew on return: 60 becomes
  // 75.
  await app.page.evaluate(() => {
    const now = Date.now
    Date.now = () => now() + 600_000
  })
  answerNext({ name: 'getPeriodUserCount', data: { count: 75, online_count: 9 } })
  await app.comeBack()
  await expect(app.page.getByRole('group', { name: '累计观看人数' })).toContainText('75')
  await app.tap('返回')

  await app.button('分享').first().click()
  await app.tap('微信')
  await app.chooseAction('APP直播链接（市场）')
  await expect.poll(() => deviceCalls('wechat.shareWebPage')).toHaveLength(1)
  // The code is searched for in the serialised call, so it is found wherever in the arguments the
  // link sits. The digits it captures build the app link below.
  const code = /call_code=(\d+)&env_systeam=2/.exec(JSON.stringify(deviceCalls('wechat.shareWebPage')))?.[1]

  const customer = await newApp()
  await customer.open(MINE, { as: 'customer' })
  await customer.openLink(`cjapp://a/c/${code}?env_systeam=2`)
  await customer.isAt(LIVE_HOST, { live_id: String(LiveBindId.live), sharer_id: '5' })
  // Following the link also stores the lesson's period, beside the sharer carried in the address.
  expect(await customer.stored('live_campPeriod')).toBe('101')
})

test('a chat over the centre may show another pharmacy, and the chosen period stays', async ({ app }) => {
  await app.open(CENTRE, { as: 'manager', storage: { app_push_enabled: true } })
  await tab(app, '第 9 期')
  await app.tapNotification({
    extras: { targetPage: CHAT, query: toQueryString({ channelId: imUidOf(userOf('customer')) }) },
  })
  await chooseChatAction(app, '课程')
  await switchPharmacy(app, /滨江店/)
  await app.back()
  // The stored pharmacy is awaited before the second step back, so the centre does not reappear
  // while that value is still changing.
  await expect.poll(() => app.stored('drugStoreId')).toEqual(1)
  await app.back()
  await expect(app.page.getByRole('tab', { name: '第 9 期' })).toHaveAttribute('aria-selected', 'true')

  // Here the pharmacy is switched on a page directly over the centre, and the choice does carry
  // over: the centre shows that pharmacy and its empty list.
  await app.tapNotification({ extras: { targetPage: '/pages/message/shareColumn' } })
  await switchPharmacy(app, /滨江店/)
  await app.back()
  await app.sees(/滨江店/, '暂无直播')
})

test('staff who sign in on the page share to the system, and an administrator cannot share', async ({ app }) => {
  await app.open(CENTRE)
  await app.tap('微信授权登录')
  await app.answerDevice('微信授权', '成功', 'service')
  await app.button('分享').first().click()
  await app.tap('其他')
  await app.chooseAction('APP直播链接（应用宝）')
  await expect.poll(() => JSON.stringify(deviceCalls('shareSheet.shareText'))).toContain('android_schema=cjapp')

  await app.open(CENTRE, { as: 'admin' })
  await expect(app.button('数据')).toHaveCount(3)
  // The three data buttons prove that the rows have loaded, so the missing share buttons are no
  // mere delay.
  await expect(app.button('分享')).toHaveCount(0)
  await app.tap(/冬季血压管理/)
  await app.isAt(LIVE_HOST, { skip_live_bind: '1', campPeriod: '101' })
})

test('a customer searches the lives; staff copy a push address', async ({ app }) => {
  await app.open(MINE, { as: 'customer' })
  // The first list request is kept pending while the tab changes. The new tab has to show its rows
  // without waiting for the older answer, which is let go only afterwards.
  const release = holdNext({ name: 'appStudentLiveList' })
  await app.tap(/直播列表/)
  await expect.poll(() => requestsTo('appStudentLiveList')).toHaveLength(1)
  await tab(app, '最近直播')
  await app.sees('家庭小药箱整理指南')
  release()

  await app.fill('请输入您感兴趣的内容', '血压')
  failNext({ name: 'appStudentLiveList' })
  await app.tap('搜索')
  await app.sees('加载失败')
  // A search that failed must not be announced as one without results.
  expect(await app.page.evaluate(() => window.shownToasts)).not.toContain('暂无相关直播')
  await app.tap('搜索')
  await app.seesToast('已按关键词筛选')
  await expect(cards(app)).toHaveText([/直播中.*冬季血压管理/])
  await app.tap(/冬季血压管理/)
  await app.isAt(LIVE_HOST, { live_id: String(LiveBindId.live) })

  await app.open('/pages/live/files/liveTopicList/index', { as: 'manager', storage: { service_login: '1' } })
  await app.sees('栏目：慢病调养课堂')
  await app.button('推流链接').first().click()
  await app.seesToast('已复制推流链接')
})

test('the topics page on, are searched and lead to their lesson', async ({ app }) => {
  await app.open('/pages/classList/index', { as: 'service' })
  await app.sees('您没有参与任何课程，请联系客服')

  await app.open('/pages/classList/index', { as: 'admin' })
  await expect(cards(app)).toHaveCount(10)
  await app.scrollToEnd()
  // The first page holds 10 rows, and scrolling has to add at least two more; the exact total is
  // left open.
  await expect.poll(() => cards(app).count()).toBeGreaterThanOrEqual(12)

  // The name comes from the seed, so the search follows the data. The lesson is picked for its
  // `live_type`, which the app refuses to play.
  await app.fill('输入话题名称搜索', lessons().rows.find(({ live_type }) => live_type === 'vzan')?.name ?? '')
  await app.tap('搜索')
  await expect(cards(app)).toHaveCount(1)
  await cards(app).click()
  await app.seesToast('暂不支持观看该课程')

  await app.open('/pages/salesManage/liveStreaming/index', { as: 'service' })
  await app.tap(/高血压的家庭监测与用药/)
  await app.isAt('/pages/live/files/qhLiveRoom/certif', { id: '11', is_admin: 'true' })
})
