/*
 * Checks the sales desk for a manager, a service account and a customer: sharing tasks, confirming
 * orders, filtering the log, showing the staff code and refusing pages without an id. The tests
 * act through the app, then compare the screen with the recorded requests and device calls. Some
 * also change seed records or the next answer directly, to play a party who isn't on screen. Such
 * changes have to come before the step that makes the app load the data.
 */
import type { ApiName } from '@/api/catalog'
import { OrderStatus } from '@/features/orders/medicineOrders/codes'
import { formatDate } from '@/utils/date'
import { answerNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { shares } from '../../sandbox/seed/archives/shares'
import { medicineOrders, numberOf, OrderId } from '../../sandbox/seed/orders/medicineOrders'
import { StoreOrderId } from '../../sandbox/seed/pharmacy/storeOrders'
import { now } from '../../sandbox/seed/time'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { decodeQr } from '../support/pictures'

const DESK = '/pages/salesManage/custoService/index'

/**
 * Gives undefined as long as no request of this name was recorded, so callers poll or match
 * instead of reading fields at once.
 */
const lastSent = (name: ApiName) => requestsTo(name).at(-1)?.params
const cards = (app: App, text: string) => app.page.getByRole('listitem').filter({ hasText: text })

test('a manager shares a task again, confirms orders and shows her code', async ({ app }) => {
  await app.open('/pages/mine/index', { as: 'manager' })
  await app.tap('销售管理')
  await app.sees('经理：陈晓岚', '备注：客户晚上方便接电话')
  await app.button('未确认健康信息').first().click()
  await app.tap('重新分享')
  await app.tap('分享小程序')
  await app.answerDevice('分享小程序到微信')
  // Matching against an array of one also proves that the card was shared exactly once.
  expect(deviceCalls('wechat.shareMiniProgram')).toMatchObject([{ title: '健康信息采集表', path: /table_id=11$/ }])
  // Stands in for the customer's confirmation. The record is 11, the table_id in the path just
  // shared, and the desk is expected to show the change once the app comes back.
  shares().get(11).date_confirmed = now()
  await app.comeBack()
  await app.sees('客户已确认健康信息')

  await app.back()
  await app.tap(/待确认$/)
  // Finds a card by its order number, which is worked out from the id and the order time. The
  // locator is looked up at each use, so it can later prove that the card is gone.
  const inLog = (id: number) => cards(app, numberOf(id, medicineOrders().get(id).order_time))
  await inLog(StoreOrderId.packageToConfirm).getByRole('button', { name: '查看详情' }).click()
  await app.isAt('/pages/pharmacy/order/detail')
  await app.tap('确认订单')
  await app.answerModal('是否确认订单？')
  await expect(app.button('确认订单')).toHaveCount(0)
  await app.back()
  await expect(inLog(StoreOrderId.packageToConfirm)).toHaveCount(0)

  const order = inLog(StoreOrderId.toConfirm)
  await order.getByRole('button', { name: '确认订单' }).click()
  await app.answerModal('是否确认订单？')
  await app.seesToast('确认订单成功')
  await app.button('代用户确认').first().click()
  await expect(order).toHaveCount(0)
  await app.answerModal('是否代用户确认订单？')
  await app.seesToast('代用户确认成功')

  await app.tap('筛选')
  await app.page.getByRole('radio', { name: '周小禾' }).click()
  const today = formatDate(new Date())
  // Only the start date is picked, yet the request must carry both bounds, from the first moment
  // of a day to 23:59:59.
  await app.pickDate('起始时间', today)
  await app.tap('确定')
  await expect
    .poll(() => lastSent('getMarketingList'))
    .toMatchObject({
      phone_user_id: '105',
      created_time_start: expect.stringContaining('T00:00:00.000'),
      created_time_end: expect.stringContaining('T23:59:59.000'),
    })

  await app.back()
  await app.tap('我的客服码')
  await app.sees('ID：104', '扫码识别即可下载安装')
  // Reads the code from a screenshot, so the picture a customer would scan is checked and not just
  // the request behind it.
  const { text } = decodeQr(await app.page.getByRole('img', { name: '客服二维码' }).screenshot())
  // The [^/] rejects a doubled slash, as would arise from joining a domain that ends in a slash to
  // this path.
  expect(text).toMatch(/[^/]\/member-login\?scene=\d+&env=2$/)
  expect(lastSent('QrCodeMap')).toMatchObject({ value: 'pages/index/index?sharer_id=4&pharmacy_id=1', expire: 0 })
})

test("the next morning the sales log has the new day's orders", async ({ app }) => {
  const logEnds = () => lastSent('getMarketingList')?.created_time_end
  // The clock must be installed before the page opens, so that the page's dates and timers run on
  // it from the start.
  await app.page.clock.install()
  await app.open('/pages/salesManage/salesLog', { as: 'manager', query: { type: 'all', pharmacy_id: 1 } })
  // Without this wait lastNight could be undefined, and the first request to arrive would then
  // pass the last check without a new day.
  await expect.poll(logEnds).toBeDefined()
  const lastNight = logEnds()
  await app.leave()
  await app.page.clock.fastForward('24:00:00')
  await app.comeBack()
  await expect.poll(logEnds).not.toBe(lastNight)
})

test('the tools and the manager flag follow the pharmacy', async ({ app }) => {
  await app.open(DESK, { as: 'manager' })
  await expect(app.page.getByRole('columnheader', { name: '客服' })).toBeVisible()
  await expect(app.button('产品链接')).toBeVisible()
  await app.tap(/^药店：/)
  await app.page.getByRole('radio', { name: '滨江店' }).click()
  await app.tap('确认选择')
  await app.sees('暂无任务')
  await expect(app.button('产品链接')).toHaveCount(0)
  await app.tap('我的团队')
  // The branch chosen above has id 2, and she isn't its manager: the flag must be worked out again
  // and not carried over from the first pharmacy.
  await app.isAt('/pages/salesManage/myTeam/index', { is_manager: 'false', pharmacy_id: '2' })

  await app.open(DESK, { as: 'customer' })
  await app.answerModal('您还没有所属药店', '返回')
})

test('customer service filters her tasks, sees her visitors and may not confirm for the pharmacy', async ({ app }) => {
  // Puts an order in the state awaiting the pharmacy before the page loads, whatever state the
  // seed gave it.
  medicineOrders().get(OrderId.toShip).order_status = OrderStatus.awaitingPharmacy
  await app.open(DESK, { as: 'service' })
  await app.tap('更多')
  await app.tap('筛选')
  await app.page.getByRole('radio', { name: '待开处方' }).click()
  await app.tap('确定')
  // An array demands exactly this many rows in this order: the headings and a single task that
  // passes the filter.
  await expect(app.page.getByRole('row')).toHaveText([/客户状态/, /待开处方/])
  await app.page.getByRole('tab', { name: '已完成' }).click()
  await expect(app.button('筛选')).toHaveCount(0)
  await app.tap('已完成')
  await app.tap(/客户已收货/)
  await app.isAt('/pages/pharmacy/order/detail', { id: String(OrderId.completed), handleRegion: 'false' })

  await app.open(DESK, { as: 'service' })
  await app.tap('访客记录')
  await app.sees('李秀英 (13800000001) 来过', '来自自己')
  await app.back()
  await app.tap(/待确认$/)
  await app.sees('待商家确认', /已预付金：20元 \+ 货到付款/)
  // The order has to be on screen first; on a list still loading, the missing button would prove
  // nothing.
  await expect(app.button('确认订单')).toHaveCount(0)
})

test('a missing landing domain is explained, and the code can be made again', async ({ app }) => {
  // Replaces a single answer with an empty one, so the refresh below gets a normal answer and can
  // succeed.
  answerNext({ name: 'getLiveDomain', data: {} })
  await app.open('/pages/salesManage/custoService/qrcode', { as: 'service' })
  await app.answerModal('feishuDomain网址未配置')
  await app.sees('生成链接失败')
  await app.tap('刷新二维码')
  await app.sees('扫码识别即可下载安装')
})

test('a page that lacks its id says so and sends nothing', async ({ app }) => {
  // Splitting on any whitespace lets the list run over two lines. In the resign entry, null
  // arrives as the text "null", which must count as a missing id too.
  const pages = `userQuestionnaire custoService/statusLog bindShare/index member/shareRecords editTeamMember?type=edit
    resign/connectCustomer?resign=null&receiver=x productLink/index`.split(/\s+/)
  const linkPages = 'choosePharmacy packageDetails shareProductDetails confirmOrder patientInfo productItem'.split(' ')
  // Opens 13 pages, 7 named in full and 6 by component: packageDetails becomes
  // productLink/components/packageDetails.
  for (const page of [...pages, ...linkPages.map((name) => `productLink/components/${name}`)]) {
    await app.open(`/pages/salesManage/${page}`, { as: 'manager' })
    await app.sees('暂无数据')
  }
  const calls: ApiName[] = [
    'getShareTableInfo',
    'memberShare',
    'getMineVip',
    'getComboList',
    'comboDetail',
    'createOrder',
  ]
  // flatMap joins the requests of all six names into one list, so a single call under any of them
  // fails the test.
  expect(calls.flatMap(requestsTo)).toEqual([])
})
