/*
 * Follows a pickup from its announcement to its verification, by typed code, by scan and from the
 * order's own page. The helpers look orders up in the sandbox's rows by id, so labels and codes
 * match what the server side holds. Refused, delayed and lost answers are set up before the tap
 * they concern, and afterwards the tests check the lists, the records and the last list query.
 */
import { failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { MallOrderId, mallOrderRecord, mallOrders } from '../../sandbox/seed/orders/mallOrders'
import type { App } from '../support/App'
import { chooseOption, openFromMine, openTab } from '../support/backOffice'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'

/**
 * Reads the row anew on each call, so a test that has changed the rows gets their present values.
 */
const recordOf = (id: number) => mallOrderRecord(mallOrders().get(id))
const card = (app: App, id: number) => app.page.getByLabel(`订单 ${recordOf(id).order_code}`)
const lastListQuery = () => requestsTo('getPickupVerificationList').at(-1)?.params

/**
 * The boxes are labelled from 1 while entries() counts from 0: the code 1111 goes into 第1位 to 第4位,
 * one digit each.
 */
async function typeCode(app: App, code = '') {
  for (const [at, digit] of [...code].entries()) await app.fill(`自提码第${at + 1}位`, digit)
  await app.tap('确定')
}

test('a pickup is announced and verified by its code, and every try is on record', async ({ app }) => {
  const id = MallOrderId.toNotify
  await openFromMine(app, '提货核销')
  await card(app, id).getByRole('button', { name: '通知提货' }).click()
  await app.answerModal('确定要通知提货吗？')
  await card(app, id).getByRole('button', { name: '核销确认' }).click()
  await typeCode(app, '1111')
  await app.seesToast('自提码不正确')
  // A refused code stays in its boxes, so the next typeCode has to overwrite it digit by digit.
  await expect(app.page.getByLabel('自提码第4位')).toHaveValue('1')
  // The code on screen stays the one that was sent.
  const answer = holdNext({ name: 'postPickupCode' })
  await typeCode(app, recordOf(id).pickup_code)
  // A trial click only waits until the button could be clicked. While the answer is held it never
  // can be, so the wait runs into its 500 ms limit.
  await expect(app.button('取消').click({ trial: true, timeout: 500 })).rejects.toThrow('Timeout')
  answer()
  await app.seesToast('核销成功')
  await expect(card(app, id)).toContainText('核销人')
  await openTab(app, '已核销')
  await expect(card(app, id)).toContainText('核销人 赵明远')

  await app.tap('返回')
  // The same pickup must now also turn up among the finished orders and in the verification
  // records.
  await app.tap('自提订单')
  await openTab(app, '已完成')
  await expect(card(app, id)).toBeVisible()
  await app.tap('返回')
  await app.tap('核销记录')
  await app.fill('请输入订单号', recordOf(id).order_code)
  await app.tap('搜索')
  // An array asks for exactly these two entries in this order: the success comes first, the
  // earlier wrong code after it.
  await expect(app.page.getByRole('listitem')).toHaveText([/核销成功.*取货码核销/, /核销失败.*自提码不正确/])
})

test('the desk scans a code, and filters', async ({ app }) => {
  await openFromMine(app, '提货核销')
  await app.tap('扫码核销')
  await app.chooseAction('核销自提码（扫码）')
  await app.answerDevice(
    '扫码',
    '成功',
    JSON.stringify({ type: 'pickup', code: recordOf(MallOrderId.toPickUp).pickup_code }),
  )
  // The goods may be handed over only once the server has taken the code.
  failNext({ name: 'verifyMallPickup', msg: '请重试' })
  // Three taps, three outcomes: the first is refused, the second gets no answer, and the third
  // learns that the code has been taken already.
  await app.tap('确认核销')
  await app.seesToast('请重试')
  await loseAnswer(app, 'verifyMallPickup')
  await app.tap('确认核销')
  await app.answerModal('没有收到服务器的答复')
  await app.tap('确认核销')
  await app.seesToast('已核销')
  await app.tap('取消')

  // Searching within the dialog keeps its 搜索 button apart from one on the page behind it.
  const panel = app.page.getByRole('dialog', { name: '按条件筛选' })
  await app.tap('筛选')
  await app.tap(/^门店：/)
  await app.sees('暂无门店数据')
  await app.tap('关闭')
  await chooseOption(app, '提货状态', '未核销')
  await app.fill('收货手机', '13700001002')
  await app.fill('订单号', 'M2')
  await panel.getByRole('button', { name: '搜索' }).click()
  await expect(app.page.getByLabel(/^订单 /)).toHaveCount(1)

  // Typed on the page, not in the panel, so 重置 must clear the panel's status and phone but leave
  // M9 in the query.
  await app.fill('请输入订单号', 'M9')
  await app.tap('筛选')
  await app.tap('重置')
  await panel.getByRole('button', { name: '搜索' }).click()
  await app.sees('近期没有全部订单')
  expect(lastListQuery()).toMatchObject({ pickup_status: '', phone: '', order_code: 'M9' })
})

test('the pickup list opens "全部" for a tab that it lacks, and is loaded again on return', async ({ app }) => {
  // The server may leave out a pickup's second id.
  for (const order of mallOrders().rows) order.order_id = 0
  await app.open('/pages/mine/subPackages/pickupOrder/index', { as: 'admin', storage: { switchOrderType: 5 } })
  // The list loads ten at a time; reaching its end brings the remaining two.
  await expect(app.page.getByLabel(/^订单 /)).toHaveCount(10)
  await app.scrollToEnd()
  await expect(app.page.getByLabel(/^订单 /)).toHaveCount(12)
  await openTab(app, '待自提')
  await card(app, MallOrderId.toPickUp).click()
  await app.tap('核销')
  await typeCode(app, recordOf(MallOrderId.toPickUp).pickup_code)
  await app.seesToast('自提成功')
  await app.back()
  // Checked before the absence below, because a list that is still loading would lack the verified
  // order as well.
  await expect(card(app, MallOrderId.toNotify)).toBeVisible()
  await expect(card(app, MallOrderId.toPickUp)).toHaveCount(0)
})
