import { requestsTo } from '../../sandbox/core/traffic'
import { CartLineId, cartLines } from '../../sandbox/seed/shop/cart'
import { MedicineId } from '../../sandbox/seed/shop/medicines'
import { PharmacyId } from '../../sandbox/seed/pharmacy/pharmacies'
import { quoteIdOf, quotes } from '../../sandbox/seed/shop/quotes'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'

const CART = '/pages/shopCart/index'
const SHEET = '/pages/order/placeOrder'
const syrup = { mid: MedicineId.cough, qid: quoteIdOf(MedicineId.cough), pharmacy_id: PharmacyId.live }

/**
 * The lines repeat the same controls, so a button or checkbox is looked up inside the one line
 * with this exact name.
 */
const line = (app: App, name: string) => app.page.getByRole('group', { name, exact: true })

test('the purchase list is edited and one of its lines ordered', async ({ app }) => {
  await app.open(CART, { as: 'customer' })
  await app.sees(/总计：￥31.60/)
  await line(app, '感冒灵颗粒').getByRole('button', { name: '增加数量' }).click()
  await app.sees(/总计：￥47.40/)

  await app.tap('管理')
  const everything = app.page.getByRole('checkbox', { name: '全选', exact: true })
  // Ticks everything, then unticks it. Each click must bring exactly one more getCartList, and the
  // loop ends with nothing chosen, which the refused deletion below relies on.
  for (const ticked of [true, false]) {
    const loads = requestsTo('getCartList').length
    await everything.click()
    await expect.poll(() => requestsTo('getCartList').length).toBe(loads + 1)
    await expect(line(app, '川贝枇杷糖浆').getByRole('checkbox')).toBeChecked({ checked: ticked })
  }
  await app.tap('删除')
  await app.answerModal('确定移出清单？')
  await app.seesToast('未选择药品')
  // The deletion only goes through if the line ends up ticked, so the second click of the pair
  // must not untick it.
  await line(app, '川贝枇杷糖浆').getByRole('checkbox').dblclick()
  await app.tap('删除')
  await app.answerModal('确定移出清单？')
  await expect(line(app, '川贝枇杷糖浆')).toBeHidden()

  await line(app, '感冒灵颗粒').getByRole('checkbox').click()
  await app.sees(/总计：￥47.40/)
  await app.button('结算').first().click()
  await app.isAt('/pages/order/payment', { cart_ids: String(CartLineId.cold) })
  await app.sees('x 3盒')
  // The request is already out before 确认订单 is tapped. Its 3 boxes at 15.80 make the 47.40 above.
  expect(requestsTo('createOrder')[0]?.params.medicines).toEqual([{ quote_id: quoteIdOf(MedicineId.cold), num: 3 }])

  await app.tap('确认订单')
  await app.answerDevice('微信支付', '取消')
  // A cancelled payment does not bring the ordered line back to the list.
  await app.back()
  await app.sees('苯磺酸氨氯地平片')
  await expect(line(app, '感冒灵颗粒')).toBeHidden()
})

test('a quantity is saved although the list is left at once', async ({ app, page }) => {
  await page.clock.install()
  await app.open('/pages/index/index', { as: 'customer' })
  await app.tap('药品清单')
  await app.sees('感冒灵颗粒')
  // Page timers stand still from here, so a save that waits for a delay could not run; leaving
  // must trigger it. The target lies a minute ahead because the clock can only be moved forward.
  await page.clock.pauseAt(Date.now() + 60_000)
  await line(app, '感冒灵颗粒').getByRole('button', { name: '增加数量' }).click()
  await app.back()
  await expect.poll(() => cartLines().get(CartLineId.cold).num).toBe(3)
})

test('a medicine is bought only between its minimum and its stock', async ({ app }) => {
  Object.assign(quotes().get(syrup.qid), { price: 12.5, min_buy_num: 2, stock: 3 })
  await app.open(SHEET, { as: 'newcomer', query: syrup })
  await app.sees('店铺公告', /商品总额\s*￥12.50/)
  await app.tap('立即购买')
  await app.seesToast('最小购买量：2')

  // The stock caps 50 at 3, hence 3 x 12.50 = 37.50 below.
  await app.fill('数量', '50')
  await app.tap('加入清单')
  await app.seesToast('添加成功')
  await app.sees(/商品总额\s*￥37.50/)
  expect(cartLines().rows.at(-1)).toMatchObject({ quote_id: syrup.qid, num: 3 })
})

test('a visitor is asked to sign in before buying', async ({ app }) => {
  // Without `as` the app starts signed out. The 99 follows the spread and so replaces the
  // pharmacy_id in `syrup`.
  await app.open(SHEET, { query: { ...syrup, pharmacy_id: 99 } })
  await app.tap('立即购买')
  await expect(app.text('店铺公告')).toBeHidden()
  await app.answerModal('请登录账户', '去登录')
  await app.isAt('/pages/login/index')
})
