/*
 * Follows one customer through a package order, a purchase inside a live and a chat with staff,
 * all on one Road. Both purchases go through the faked device answers for payment, and the chat
 * needs two handles at once, because each side checks on its own page what the other has said.
 */
import { chatLines, chatWith, say } from '../support/chat'
import { expect, test } from '../support/journey'
import { LiveViewer } from '../support/LiveViewer'
import { Road } from '../support/Road'

test('the customer buys a package, buys in a live and chats', async ({ app }) => {
  const road = await Road.open(app, 'The customer')

  const buyer = await road.follow('Buy a package')
  await buyer.tap('健康套餐')
  await buyer.sees('热销产品套餐')
  await buyer.text('换季感冒常备套餐').click()
  await buyer.tap('立即购买')
  await buyer.sees('商品总额')
  // The label is the same as on the step before; waiting for the total in between makes this tap
  // land on the next step.
  await buyer.tap('立即购买')
  await buyer.sees('套餐包含以下：', '李秀英')
  await buyer.tap('确认订单')
  await buyer.answerDevice('微信支付')
  await buyer.isAt('/pages/mine/myOrders/index')

  const viewer = await road.follow('Buy in a live')
  await viewer.tap('直播列表')
  await viewer.tap(/冬季血压管理/)
  await new LiveViewer(viewer).tap('抢购商品')
  await viewer.tap('立即购买')
  // The button that opened the dialog has the same name, so the search is limited to the dialog.
  await viewer.page.getByRole('dialog').getByRole('button', { name: '立即购买' }).click()
  await viewer.sees('收货人：李秀英', '待选择')
  await viewer.tap('提交订单')
  await viewer.answerModal('您有可使用的优惠券', '继续下单')
  await viewer.tap('立即支付')
  await viewer.answerDevice('打开微信小程序')
  await viewer.answerDevice('小程序支付')
  await viewer.sees('待发货')

  const customer = await road.follow('Chat as 李秀英')
  await chatWith(customer, '周小禾').click()
  await say(customer, '药收到了')
  const staff = await road.follow('answer as 周小禾')
  await chatWith(staff, '李秀英').click()
  // The count is retried until the message arrives, and a message shown twice fails it.
  await expect(chatLines(staff, '药收到了')).toHaveCount(1)
  await say(staff, '记得饭后吃')
  await expect(chatLines(customer, '记得饭后吃')).toHaveCount(1)
})
