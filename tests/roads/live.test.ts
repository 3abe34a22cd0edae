/*
 * Plays a live from preparation to closing, with the manager broadcasting, a customer buying and
 * winning a prize, and a store handing the goods over. The acts share state: the item put on
 * screen by the manager is the one the customer buys, and the pickup code read from the customer's
 * order is typed in by the store. The broadcast must still be running while the customer is in the
 * room, so it is stopped last.
 */
import { requestsTo } from '../../sandbox/core/traffic'
import { Anchor } from '../support/Anchor'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { LiveViewer } from '../support/LiveViewer'
import { Road, tapBack } from '../support/Road'

async function openLive(app: App) {
  await app.tap('直播列表')
  await app.tap(/糖尿病人的一日三餐怎么吃/)
}

/** The host page and the viewer each read the room once. Then the host asks five times whether it has begun. */
async function waitOutStartPoll(app: App) {
  // Seven is a lower bound on everything recorded under this name, so further reads can only end
  // the wait sooner.
  await expect.poll(() => requestsTo('getBindLiveInfo').length, { timeout: 60_000 }).toBeGreaterThanOrEqual(2 + 5)
  await expect(app.text('开播中…')).toBeHidden()
}

test('a live is broadcast; a viewer buys for pickup and wins, and the store hands the goods over', async ({ app }) => {
  // Playwright triples the time limit for a slow test; the wait for the start poll alone may take
  // 60 seconds.
  test.slow()
  const road = await Road.open(app, 'Live')

  const manager = await road.follow('The manager prepares the room')
  await waitOutStartPoll(manager)
  const shelf = new LiveViewer(manager)
  await shelf.tap('直播商品')
  await shelf.frame.getByRole('listitem').filter({ hasText: '足浴包' }).getByRole('button', { name: '上屏' }).click()
  await manager.seesToast('已上屏')

  await road.follow('The manager starts a lottery')
  await manager.button('开启').first().click()
  await manager.answerModal('冬至听课抽好礼', '确认开启')
  await manager.isAt('/pages/index/index')
  await manager.page.getByRole('tab', { name: '我的' }).click()
  // Starting the lottery ended on the home page, so the manager has to enter the room again before
  // going live.
  await openLive(manager)
  await manager.button('分享').waitFor()
  const anchor = new Anchor(manager)
  await anchor.goLive()

  const customer = await road.follow('A customer')
  await openLive(customer)
  const room = new LiveViewer(customer)
  await room.seesVideoPlay()
  await room.button('抢购商品').filter({ hasText: '足浴包' }).click()
  await customer.tap('立即购买')
  await customer.page.getByRole('dialog').getByRole('button', { name: '立即购买' }).click()
  await customer.sees('自提门店', '待选择')
  await customer.fill('收货人姓名', '李秀英')
  await customer.fill('收货人手机号', '13800000001')
  await customer.tap('提交订单')
  await customer.answerModal('您有可使用的优惠券', '继续下单')
  await customer.tap('立即支付')
  await customer.answerDevice('打开微信小程序')
  await customer.sees(/向栖禾大药房（西湖店）支付 ¥\d/)
  await customer.answerDevice('小程序支付')
  await customer.sees('待自提')
  const pickupCode = await customer.text(/^\d{4}$/).innerText()

  await tapBack(customer)
  // Waiting for the product page between the two steps back keeps the second from being sent while
  // the first is still under way.
  await customer.button('立即购买').first().waitFor()
  await tapBack(customer)
  await room.tap(/抽奖/)
  await customer.tap(/^立即抽奖/)
  await customer.sees('恭喜中奖')
  await customer.tap('去领取')
  await customer.tap('领取')
  await customer.seesToast('领取成功')

  const store = await road.follow('The store')
  await store.tap('提货核销')
  const order = store.page.getByLabel(/^订单 /).first()
  await order.getByRole('button', { name: '通知提货' }).click()
  await store.answerModal('确定要通知提货吗？')
  await order.getByRole('button', { name: '核销确认' }).click()
  // The code is entered one digit per field and the field labels count from 1: for 4821, index 0
  // puts 4 into 自提码第1位 and index 3 puts 1 into 自提码第4位.
  for (const [at, digit] of [...pickupCode].entries()) await store.fill(`自提码第${at + 1}位`, digit)
  await store.tap('确定')
  await store.seesToast('核销成功')

  await anchor.chooseMore('停播')
  await manager.answerModal('直播已结束')
  await expect(anchor.camera).toHaveCount(0)
  // Manager, customer and store must have got by with two phones; a page left open or opened in
  // addition breaks the count.
  expect(app.page.context().pages(), 'the guide and two phones').toHaveLength(3)
})
