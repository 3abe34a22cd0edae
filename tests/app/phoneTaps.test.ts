/*
 * Takes an order through the iOS and HarmonyOS releases, from the drug list on the home page to
 * the payment and back from the order list.
 */
import { resetState } from '../../sandbox/core/state'
import { expect, test } from '../support/journey'
import { PhoneApp } from '../support/PhoneApp'

test('both phone releases take an order from the home page to the payment', async ({ context, sandbox, faults }) => {
  // It may have to build the releases first.
  test.slow()
  for (const osName of ['ios', 'harmonyos'] as const) {
    // The second release must find neither the cart nor the order of the first.
    resetState()
    const phone = await PhoneApp.create(await context.newPage(), sandbox.url, faults, osName)
    await phone.open('/pages/index/index', { as: 'customer' })
    await phone.tap('药品清单')
    await phone.tap('增加数量')
    await phone.tap('结算')
    await phone.tap('确认订单')
    await phone.answerDevice('微信支付')
    await phone.isAt('/pages/mine/myOrders/index')
    await phone.tap('返回')
    await expect(phone.button('查看订单')).toBeVisible()
    phone.close()
  }
})
