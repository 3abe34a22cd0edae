/*
 * Covers topping up the red packet account by WeChat and Alipay, and the test transfer that shows
 * whether a merchant number works. Amounts are typed in yuan and sent in fen, and the fee shown
 * must belong to the amount on screen. The sandbox plays the payer and the bank side through
 * payRecharge and endTransferTest, while the tests answer the device dialogs. Leaving the app and
 * coming back stands for the trip to another app.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { endTransferTest, MERCHANT_ID, payRecharge } from '../../sandbox/rest/pharmacy/redPacketAccounts'
import type { App } from '../support/App'
import { openFromMine } from '../support/backOffice'
import { expect, test } from '../support/journey'
import { decodeQr } from '../support/pictures'

const RECHARGE = '/pages/redpacketRecharge/index'

/**
 * Exact, because a name such as ￥1000 would otherwise also match any longer label that contains
 * it.
 */
const pick = (app: App, name: string) => app.page.getByRole('radio', { name, exact: true }).click()

const openTransferTest = (app: App) =>
  app.open('/pages/merchantTransfer/merchantTransfer', { as: 'admin', query: { app_id: MERCHANT_ID, pharmacy_id: 1 } })

test('a recharge by WeChat ends in a saved code that scans, and is seen on return', async ({ app }) => {
  await openFromMine(app, '红包账户充值', { as: 'manager' })
  await app.sees('￥3860.5')
  await pick(app, '￥2000')
  // The fee is 0.60% of 2000, which is 12, and 1988 is left.
  await app.sees('￥1988.00(手续费：0.60%)')
  await app.tap('充值')

  failNext({ name: 'rechargePacketMch', status: 400, code: 401108, msg: '账户受限' })
  await app.tap('微信支付')
  await app.answerModal('支付申请失败，账户受限')
  // An answer without data must leave the page usable. Waiting for the response makes sure it has
  // arrived before the next attempt begins.
  answerNext({ name: 'rechargePacketMch', data: {} })
  await Promise.all([app.page.waitForResponse(/recharge$/), app.tap('微信支付')])
  const answer = holdNext({ name: 'rechargePacketMch' })
  // Both clicks fall while the answer is held, so the second must not start another payment.
  await app.button('微信支付').dblclick()
  answer()
  await app.sees('请保存到相册')
  await app.tap('保存图片')
  await app.answerDevice('保存到相册')
  await app.seesToast('保存图片成功')
  // One entry each for the refusal, the empty answer and the double click; 2000 yuan is 200,000
  // fen.
  expect(requestsTo('rechargePacketMch').map(({ params }) => params.amount)).toEqual([200_000, 200_000, 200_000])
  // Decoding the file that went to the album shows that the saved picture itself can be scanned.
  expect(decodeQr(deviceCalls('album.save')[0]?.filePath).text).toMatch(/^https:\/\/pay.invalid\/wechat\//)

  payRecharge({})
  await app.leave()
  await app.comeBack()
  await app.sees(/待入账金额：\s*￥1988$/)
})

test("a typed amount never shows another amount's fee, and goes to Alipay", async ({ app }) => {
  await app.open(RECHARGE, { as: 'manager' })
  await pick(app, '￥1000')
  await app.sees('￥994.00')
  // With the preview failing, the figures must drop to zero instead of keeping the ￥994.00 of the
  // amount picked before.
  failNext({ name: 'getRedPacketMchData' })
  await pick(app, '￥3000')
  await app.sees('￥0.00(手续费：0.00%)')

  await pick(app, '其他金额')
  await app.fill('其他金额', '99999')
  // An amount above the maximum is cut down to 20000 in the field itself.
  await expect(app.page.getByLabel('其他金额').first()).toHaveValue('20000')
  await app.fill('其他金额', '99.99')
  // The fee is 99.99 × 0.006 = 0.59994, rounded to 0.60. The preview works below the minimum of
  // 100, which is enforced only on 充值.
  await app.sees('￥99.39')
  await app.tap('充值')
  await app.seesToast('金额需大于等于100元且小于等于20000元')
  await app.fill('其他金额', '100.1')
  await app.sees('￥99.50')
  await app.tap('充值')
  await app.tap('支付宝支付')
  await app.answerDevice('打开其他应用', '失败')
  await app.seesToast('打开支付宝小程序失败')
  // The payment was requested before the jump to Alipay failed, so its parameters are on record:
  // 100.1 yuan is 10,010 fen.
  expect(requestsTo('rechargePacketMch')[0]?.params).toMatchObject({
    amount: 10_010,
    pay_method: 'yop_alipay_tutelage',
    return_schema: 'cjapp://pages/redpacketRecharge/index',
  })
})

test('without a channel nothing is previewed or paid, and others than a first-level manager are turned away', async ({
  app,
}) => {
  failNext({ name: 'getPharmacyManager' })
  await app.open(RECHARGE, { as: 'manager' })
  await app.sees('加载失败')
  await pick(app, '￥1000')
  await app.tap('充值')
  await app.seesToast('获取渠道ID出错')
  expect(requestsTo('getRedPacketMchData')).toEqual([])
  // The retry also previews the ￥1000 picked earlier, without a new pick.
  await app.tap('重试')
  await app.sees('￥994.00')

  await app.open(RECHARGE, { as: 'admin' })
  await app.answerModal('只有一级营销经理角色才能充值')
  await app.isAt('/pages/index/index')
})

test('the transfer test waits for WeChat, then polls until its verdict', async ({ app }) => {
  await openTransferTest(app)
  await app.tap('确认提现')
  await app.answerDevice('微信确认收款', '取消')
  await app.seesToast('你已取消提现')
  await app.tap('确认提现')
  // The button stays locked while WeChat's answer is awaited, and coming back without one has to
  // unlock it.
  await expect(app.button('确认提现')).toBeDisabled()
  // By the task switcher, without a word from WeChat.
  await app.leave()
  await app.comeBack()
  await expect(app.button('确认提现')).toBeEnabled()
  await app.answerDevice('微信确认收款')
  await app.sees('正在获取测试结果，请稍侯！')

  // Opened again, it finds the test under way and only polls.
  await openTransferTest(app)
  await expect.poll(() => requestsTo('testRedPacketMch')).toHaveLength(3)
  // A lower bound, because the number of polls depends on timing. The test is ended only after
  // this, so the verdict has to arrive through a poll.
  await expect.poll(() => requestsTo('getRedPacketMchDetail').length).toBeGreaterThan(0)
  endTransferTest({ reason: '余额不足' })
  await app.sees('测试不通过：余额不足')
  await app.isAt('/pages/index/index')
})

test('the transfer test polls at once for an old account, and tells of a silent refusal', async ({ app }) => {
  // Armed before the page opens, because the page sends this request on loading, before any tap.
  failNext({ name: 'testRedPacketMch', status: 400, code: 401108, msg: '商户号受限' })
  await openTransferTest(app)
  await app.seesToast('商户号受限')
  await app.tap('确认提现')
  await app.seesToast('测试不通过！')

  answerNext({ name: 'testRedPacketMch', data: { old_version: true } })
  // Ended before the page opens, so polling finds a verdict waiting.
  endTransferTest({})
  await openTransferTest(app)
  await app.seesToast('提现已发起!')
  await app.seesToast('测试通过！')
})
