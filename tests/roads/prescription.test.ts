/*
 * Takes a shared medicine package through its whole life: staff fill in the health form and share
 * it, the customer confirms, a doctor prescribes, the store ships and the customer reviews. Each
 * act moves the same order to the state the next one looks for, so the acts can't be reordered.
 * The sales desk comes last and checks that its log names the stages passed on the way.
 */
import type { App } from '../support/App'
import { answer, tapOnCard } from '../support/archives'
import { openTab } from '../support/backOffice'
import { expect, test } from '../support/journey'
import { Road } from '../support/Road'
import { chooseFromMenu, tapInDialog } from '../support/trainees'

const PACKAGE = '血压管理季度套餐'

async function openNewestOrder(app: App) {
  // Takes the first order link as the newest, so it relies on the list putting new orders on top.
  // The check of the package name stops the test before it opens some other order.
  const newest = app.page.getByRole('link', { name: /^订单 / }).first()
  await expect(newest).toContainText(PACKAGE)
  await newest.click()
}

test('a shared package is prescribed, paid, shipped and reviewed, and the sales desk has its log', async ({ app }) => {
  test.slow()
  const road = await Road.open(app, 'Prescription')

  const staff = await road.follow('Customer service')
  await staff.tap('学员列表')
  await chooseFromMenu(staff, '李秀英', '药品下单')
  await tapOnCard(staff, PACKAGE, '选择')
  await staff.sees('孙慧', '(在线)')
  await tapInDialog(staff, '下一步')
  await expect(staff.page.getByLabel('用药人名')).toHaveValue('李秀英')
  await staff.tap('下一步')
  await answer(staff, '目前有哪些疾病或不适', '无')
  await staff.tap('分享客户')
  await staff.tap('分享小程序')
  await staff.sees('把小程序卡片“健康信息采集表”发给微信好友')
  await staff.answerDevice('分享小程序到微信')

  const customer = await road.follow('The customer opens the card')
  await customer.tap('确认以上信息')
  await customer.answerModal('提交医生审核？')
  await customer.answerModal('是否允许并继续？', '允许')
  // A locator is looked up anew at each use, so this one still serves after the doctor's act, when
  // the order link is tapped in the same chat.
  const chat = customer.page.frameLocator('iframe').getByRole('log')
  await expect(chat).toContainText('李秀英')

  const desk = await road.followToConsole("The doctor's console")
  await desk.page.getByRole('link', { name: /#\d+/ }).first().click()
  await desk.messages.getByRole('link', { name: '开处方' }).click()
  await desk.sees('已选：')
  await desk.tab('处方信息')
  await desk.fillSheet()
  await desk.prescribe()

  await chat.getByRole('link', { name: '查看订单' }).click()
  await customer.tap('支付订单')
  await customer.answerModal('确认此订单？')
  await customer.sees('向栖禾大药房（西湖店）支付 ¥268.00')
  await customer.answerDevice('微信支付')
  await customer.sees('订单待商家确认')

  const store = await road.follow('The store')
  await store.tap('药店订单')
  await openNewestOrder(store)
  await store.tap('确认订单')
  await store.answerModal('是否确认订单？')
  await store.tap('确认发货')
  await store.fill('快递单号', 'SF1234567890')
  // Clicking this text takes the focus out of the number field. The carrier's name is expected
  // after that, although no step chooses a carrier.
  await store.text('填写快递单号').click()
  await store.sees('顺丰速运')
  await store.tap('确定')
  await store.sees('订单待收货')

  const buyer = await road.follow("The customer's orders")
  await buyer.tap(/待收货/)
  await openNewestOrder(buyer)
  await buyer.tap('确认收货')
  await buyer.answerModal('您已收到药品了吗？')
  // Confirming receipt moves the order on to the tab for pending reviews, so it is looked up again
  // there instead of being followed on the open page.
  await openTab(buyer, '待评价')
  await openNewestOrder(buyer)
  await buyer.tap('去评价')
  await buyer.page.getByRole('radio', { name: '5星' }).click()
  await buyer.tap('提交')
  await buyer.sees('订单已完成')

  const sales = await road.follow('The sales desk')
  await sales.tap('销售管理')
  await sales.tap('更多')
  await openTab(sales, '已完成')
  // nth counts from 0, so this is the second row, the first one below the column headings.
  await sales.page.getByRole('row').nth(1).getByRole('button', { name: '已完成' }).click()
  await sales.sees('分享了健康信息采集表', '客户已确认健康信息', '医生已开处方', '药店已发货', '客户已评价，订单完成')
})
