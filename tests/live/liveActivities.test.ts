/*
 * Drives the live room's activities (red packets, coupons and lotteries) from both ends: sandbox
 * controls start, draw or end an activity on the server side, while a viewer object taps and reads
 * the page. Most tests go through `enterRoom`, which installs a fake clock and waits for the chat
 * history, so an activity issued afterwards reaches the page as a live notice; one issued before
 * it has to be found on entry. Watch thresholds are met by moving that clock, which is why
 * `watchOn` needs `enterRoom` first. Results are checked on the page and in the sandbox's own
 * records.
 */
import { answerNext, failNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import {
  drawRedPacket,
  endCoupon,
  issueCoupon,
  issueRedPacket,
  startLottery,
} from '../../sandbox/rest/live/liveActivityControls'
import { endLive } from '../../sandbox/rest/live/liveControls'
import { couponsOf } from '../../sandbox/seed/shop/coupons'
import { redPackets } from '../../sandbox/seed/live/liveActivities'
import { LiveId } from '../../sandbox/seed/live/liveRooms'
import { accounts, userOf } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { tapLiveBridge } from '../support/bridgeTap'
import { expect, test } from '../support/journey'
import { LiveViewer } from '../support/LiveViewer'
import { keepTapping } from '../support/taps'
import { signInAgain } from '../support/signInAgain'

/** Resolves once the page has the channel's history, so that further notices reach it as news. */
async function enterRoom(app: App) {
  // The clock and the bridge tap must both be in place before the page opens; the page would
  // otherwise start on real time, and its first batches would go unrecorded.
  await app.page.clock.install()
  const bridge = await tapLiveBridge(app)
  const viewer = await LiveViewer.open(app)
  await expect.poll(async () => (await bridge.batches()).some(({ replace }) => replace)).toBe(true)
  return viewer
}

/** More than any machine needs to reach a threshold's countdown; `watchOn` then skips the wait. */
const THRESHOLD = 600

/**
 * Reads the page's own time and moves it 600 seconds on. `setSystemTime` changes what `Date.now()`
 * returns without firing timers, so the page notices the jump at its next regular tick.
 */
async function watchOn({ page }: App) {
  await page.clock.setSystemTime((await page.evaluate(() => Date.now())) + THRESHOLD * 1000)
}

test('a viewer watches long enough, signs up for a red packet, wins and withdraws', async ({ app }) => {
  const viewer = await enterRoom(app)
  await viewer.seesVideoPlay()
  issueRedPacket({ watch_threshold: THRESHOLD })
  await viewer.tap('抢红包')
  await viewer.sees(/需观看满\d\d:\d\d即可/)
  await watchOn(app)
  await viewer.tap('去抢')
  await app.seesToast('参与成功')
  await viewer.sees('等待开奖')
  await viewer.tap('关闭')

  // The draw happens while the app is away, so the result has to be picked up on return and not
  // from a notice seen on screen.
  await app.leave()
  drawRedPacket({})
  await app.comeBack()
  await viewer.sees('恭喜抢到', '¥8.88', '手气榜', accounts.customer.name)

  // Three attempts at one withdrawal: the server refuses the first, the viewer cancels the second
  // on the device, and the third goes through. The button has to survive the first two and
  // disappear after the third.
  failNext({ name: 'postUserRedPacketWithdraw', status: 400, code: 401108, msg: '请联系客服' })
  await viewer.tap('提现')
  await app.answerModal('提现申请失败，请联系客服')
  await viewer.tap('提现')
  await app.answerDevice('微信确认收款', '取消')
  await viewer.tap('提现')
  await app.answerDevice('微信确认收款')
  await app.seesToast('提现成功！')
  await expect(viewer.button(/^提现/)).toBeHidden()
  expect(redPackets().rows.at(-1)?.winners[0]).toMatchObject({ userId: accounts.customer.id, withdrawn: true })
})

test('after the live, a prize is left to the mini program, or paid out by the server', async ({ app }) => {
  const viewer = await enterRoom(app)
  issueRedPacket({ watch_threshold: 0, countdown: 3600, old_version: true })
  await viewer.tap('抢红包')
  // A countdown of 3600 seconds reads 01:00:00 or, a moment later, 00:59:59; the pattern accepts
  // both.
  await viewer.sees(/距截止参与 0\d:\d\d:\d\d/)
  await viewer.tap('去抢')
  await viewer.sees('等待开奖')
  drawRedPacket({})
  await viewer.sees('恭喜抢到')
  endLive({ id: LiveId.live })

  // This withdrawal is answered with null data, which sends the viewer to the mini program. The
  // button stays, and the next tap gets the sandbox's regular answer.
  answerNext({ name: 'postUserRedPacketWithdraw', data: null })
  await viewer.tap('提现')
  await app.answerModal('红包提现需要微信小程序提现', '去提现')
  await app.answerDevice('打开微信小程序')

  await viewer.tap('提现')
  await app.seesToast('提现已发起，请留意微信通知。')
  await expect(viewer.button(/^提现/)).toBeHidden()
  await viewer.sees('直播已结束')
})

test('the draw opens the packet for a viewer who taps out likes and never signed up', async ({ app }) => {
  issueRedPacket({})
  const viewer = await enterRoom(app)
  // Deliberately not awaited here: the taps must still be running when the draw arrives, so the
  // packet has to open in the middle of them.
  const likes = keepTapping(viewer.button('点赞'))
  drawRedPacket({})
  await likes
  await viewer.sees('未参与', '您没有参与此活动')

  const winners = viewer.dialog('红包').getByRole('listitem')
  // The winners come in pages: 20 rows at first, and the remaining 5 once the last row is scrolled
  // into view.
  await expect(winners).toHaveCount(20)
  await winners.last().scrollIntoViewIfNeeded()
  await expect(winners).toHaveCount(25)
  await viewer.sees('— 没有更多了 —')
})

test("a claimed coupon joins the customer's coupons and is marked in the list", async ({ app }) => {
  const viewer = await enterRoom(app)
  issueCoupon({})
  const ribbon = viewer.button('抢优惠券')
  await expect(ribbon).toContainText('优惠券')
  // Ten seconds pass on the fake clock, timers included, after which the ribbon has to be narrowed
  // to 79px.
  await app.page.clock.fastForward(10_000)
  await expect(ribbon).toHaveCSS('width', '79px')
  await ribbon.click()
  // The double click must produce one claim, which the request count below confirms.
  await viewer.button('抢').dblclick()
  await viewer.sees('恭喜抢到', '优惠券名称：直播专享满99减20', '优惠券类型：满减券')
  await app.seesToast('抢券成功')
  expect(requestsTo('postMallUserLiveCouponClaim')).toHaveLength(1)
  expect(couponsOf(accounts.customer.id).at(-1)?.name).toBe('直播专享满99减20')

  await viewer.tap('关闭')
  await viewer.chooseMore('活动列表')
  await expect(viewer.button('已领取')).toBeDisabled()
})

test('the lottery opens once its threshold is met, and the prizes from the more sheet', async ({ app }) => {
  const id = startLottery({ watch_threshold: THRESHOLD })
  const viewer = await enterRoom(app)
  await viewer.seesVideoPlay()
  await viewer.tap('去抽奖')
  await viewer.sees('观看时长不足')
  await watchOn(app)
  await viewer.dialog('已满足观看门槛').getByRole('button', { name: '去抽奖' }).click()
  await app.isAt('/pages/live/files/lottery/index', { live_id: `${LiveId.live}`, activity_id: `${id}` })

  await app.back()
  await viewer.chooseMore('我的奖品')
  await app.isAt('/pages/live/files/lottery/records/index', { live_id: `${LiveId.live}` })
})

test('the activity list follows the server and leads to a red packet', async ({ app }) => {
  issueRedPacket({ watch_threshold: 0 })
  const viewer = await enterRoom(app)
  issueCoupon({})
  await viewer.chooseMore('活动列表')
  const cards = viewer.dialog('活动列表').getByRole('listitem')
  // An array in `toHaveText` fixes both number and order: the coupon, issued last, stands first.
  // The lottery started next goes above it, and the ended coupon keeps its place.
  await expect(cards).toHaveText([/优惠券活动/, /红包活动/])

  startLottery({ watch_threshold: THRESHOLD })
  endCoupon({})
  await expect(cards).toHaveText([/抽奖活动.*需观看满/, /优惠券活动.*已结束/, /红包活动.*进行中/])

  await viewer.tap('领取')
  await expect(viewer.button('去抢')).toBeEnabled()
  await expect(viewer.dialog('活动列表')).toBeHidden()
})

test('a viewer without WeChat is asked to sign in, and nothing opens', async ({ app }) => {
  // Has to happen before the page opens, so that the account is already without its WeChat link
  // when it signs in.
  userOf('admin').union_id = undefined
  issueRedPacket({})
  const viewer = await LiveViewer.open(app, 'live', { as: 'admin' })
  await viewer.tap('抢红包')
  await app.answerModal('此功能需要微信授权', '取消')
  await expect(viewer.dialog('红包')).toBeHidden()
})

test('who takes part after the session has ended is led to sign in again', async ({ app }) => {
  issueRedPacket({ watch_threshold: 0 })
  const viewer = await LiveViewer.open(app)
  await viewer.tap('抢红包')
  // The session ends exactly at the sign-up request. That sign-up is not repeated after signing
  // in, so the viewer taps through both steps again.
  failNext({ name: 'postMarketingLiveRedPacketParticipate', status: 401 })
  await viewer.tap('去抢')
  await signInAgain(app, 'customer')
  await viewer.tap('抢红包')
  await viewer.tap('去抢')
  await viewer.sees('等待开奖')
})

test("a lottery that a manager has left in the app's storage is taken", async ({ app }) => {
  const pending = JSON.stringify({ live_id: `${LiveId.live}`, activity_id: `${startLottery({})}`, ts: 0 })
  const viewer = await LiveViewer.open(app, 'live', { storage: { liveLotteryPendingApply: pending } })
  await expect(viewer.button('去抽奖')).toBeVisible()
  // Taking the stored lottery also removes it, so a later visit cannot pick it up again. The
  // removal may follow the button, hence the poll.
  await expect.poll(() => app.stored('liveLotteryPendingApply')).toBeUndefined()
})
