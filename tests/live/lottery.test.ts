/*
 * Plays a live room's lottery and its red packet through the pages that managers and viewers use,
 * while the sandbox supplies the rooms, activities and recorded requests. A lottery has to be
 * started on the activity list or through a sandbox control before a viewer can draw. Each button
 * name carries the number of draws left, so tapping the next one also checks what the draw before
 * it cost. Storage and the request records cover what the pages don't show.
 */
import { requestsTo } from '../../sandbox/core/traffic'
import { startLottery } from '../../sandbox/rest/live/liveActivityControls'
import { ActivityId } from '../../sandbox/seed/live/liveLotteries'
import { LiveId } from '../../sandbox/seed/live/liveRooms'
import { expect, test } from '../support/journey'
import { LiveViewer } from '../support/LiveViewer'

const LOTTERY = '/pages/live/files/lottery/index'
const ACTIVITIES = '/pages/live/files/marketingActivityList/index'
const inRoom = { pharmacy_id: 1, live_id: LiveId.live }

test('a manager starts a lottery; a viewer wins, claims, loses and reads the records', async ({ app, newApp }) => {
  const viewer = await LiveViewer.open(app)
  const manager = await newApp()
  await manager.open(ACTIVITIES, { as: 'manager', query: inRoom })
  // The last activity on the list can't be started and the first can. The refusal is tried first
  // because a successful start takes the manager away to the index page.
  await manager.button('开启').last().click()
  await manager.seesToast('当前活动不可开启')
  await manager.button('开启').first().click()
  await manager.answerModal('确认在直播间开启「冬至听课抽好礼」活动？', '确认开启')
  await manager.seesToast('活动已开启')
  await manager.isAt('/pages/index/index')
  // The start leaves a note with room and activity as strings. The time differs with each run, so
  // only its digits are matched.
  expect(await manager.stored('liveLotteryPendingApply')).toMatch(/^\{"live_id":"501","activity_id":"801","ts":\d+\}$/)

  await viewer.tap(/抽奖/)
  await app.isAt(LOTTERY, { activity_id: String(ActivityId.nineGrid) })
  // A locator is looked up anew at each use, so this one reads the lit field after the first draw
  // and again after the second.
  const lit = app.page.locator('[aria-current=true]')
  await app.tap('立即抽奖 剩余 2 次')
  await app.comeBack()
  await app.sees('恭喜中奖', '剩余 1 次')
  await expect(lit).toHaveText('满99减20券')
  await app.tap('去领取')
  await app.tap('领取')
  await app.seesToast('领取成功')
  await app.sees('已领取')

  await app.back()
  await app.tap('立即抽奖 剩余 1 次')
  await app.tap('我知道了')
  await expect(lit).toHaveText('谢谢参与')
  await app.tap(/立即抽奖/)
  await app.seesToast('抽奖次数已用完')
  await app.tap('抽奖记录')
  // An array demands exactly these items in this order: the later draw, the loss, stands above the
  // win.
  await expect(app.page.getByRole('listitem')).toHaveText([/谢谢参与.*未中奖/, /满99减20券.*优惠券 · .*中奖/])
})

test('a start, a draw and a claim count although their answers get lost, and the user learns of each', async ({
  app,
}) => {
  // fetch lets the server handle the request before abort drops the answer, so the draw or claim
  // is booked while the page sees a network failure. Aborting at once would keep the request from
  // the server.
  await app.page.route(/(draw|claim)$/, (route) => route.fetch().then(() => route.abort()))
  await app.open(ACTIVITIES, { as: 'manager', query: inRoom })
  await app.button('开启').first().click()
  await app.answerModal('确认在直播间开启', '确认开启')
  await app.seesToast('活动已开启')

  const activity_id = ActivityId.nineGrid
  await app.open(LOTTERY, { as: 'customer', query: { live_id: LiveId.live, activity_id } })
  await app.tap('立即抽奖 剩余 2 次')
  // Without the answer the page can't name the prize, so it reports only that the draw is done.
  // The count still falls from 2 to 1, and the records show what was won.
  await app.sees('抽奖已完成', '剩余 1 次')
  await app.page.getByRole('dialog').getByRole('button', { name: '抽奖记录' }).click()
  await app.sees('满99减20券', '中奖')

  await app.open('/pages/live/files/lottery/records/index', { as: 'customer', query: { live_id: LiveId.live } })
  await app.tap('领取')
  await app.seesToast('领取成功')
  await app.sees('已领取')
})

test('the server refuses a start by a customer; a lottery of the room opens without drawing', async ({ app }) => {
  await app.open(ACTIVITIES, { as: 'customer', query: inRoom })
  await app.button('开启').first().click()
  await app.answerModal('确认在直播间开启', '确认开启')
  await app.seesToast('无管理权限')
  expect(await app.stored('liveLotteryPendingApply')).toBeUndefined()

  await app.open(LOTTERY, { as: 'customer', query: { live_id: LiveId.live, activity_id: startLottery({}) } })
  // Opening the page must not use up a draw: both are left, and no draw request went out.
  await app.sees('听课抽电子血压计', '剩余 2 次')
  expect(requestsTo('postMarketingActivityUserDraw')).toEqual([])
})

test('a red packet stays until WeChat confirms its withdrawal', async ({ app }) => {
  await (await LiveViewer.open(app)).chooseMore('我的奖品')
  await app.tap('提现')
  await app.answerDevice('微信确认收款', '取消')
  await app.sees('待提现')

  await app.tap('提现')
  await app.sees('提现中…', '微信确认收款')
  // WeChat's question is still open when the app returns. The button has to work again, and a
  // confirmation given after that must still count.
  await app.comeBack()
  await expect(app.button('提现')).toBeEnabled()
  await app.answerDevice('微信确认收款')
  await app.seesToast('提现成功！')
  await expect(app.button('提现')).toHaveCount(0)
  await expect(app.button('已提现')).toBeDisabled()
})
