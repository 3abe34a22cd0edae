import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { MallProductId } from '../../sandbox/seed/shop/mallProducts'
import { MedicineId } from '../../sandbox/seed/shop/medicines'
import { PackageId } from '../../sandbox/seed/shop/packages'
import { accounts } from '../../sandbox/seed/account/users'
import { expect, test } from '../support/journey'
import { enterSmsCode } from '../support/sms'
import { tapTwice } from '../support/taps'

const MEDICINE = '/pages/index/productDetail/index'
const PACKAGE = '/pages/index/comboDetail/index'
const PRODUCT = '/pages/index/civilianProductDetail/index'

test('a sub-category lists all its medicines, cheapest first', async ({ app, page }) => {
  await app.open('/pages/index/index')
  await app.tap('药品分类')
  await page.getByRole('tab', { name: '慢病用药' }).click()
  await app.tap('心脑血管')
  await app.tap('价格排序')
  const cards = page.getByRole('link')
  // Waits for the sorted answer, so that the scrolling below extends the sorted list and not the
  // one before it.
  await expect(cards.first()).toContainText('美托洛尔')
  await app.scrollToEnd()
  await expect(cards).toHaveCount(13)

  // allTextContents does not wait, so the count of 13 has to be settled first. The prices become
  // numbers because as text "12.5" would sort before "9".
  const prices = (await cards.allTextContents()).map((text) => Number(/￥([\d.]+)/.exec(text)?.[1]))
  // Sorts a copy: sort works in place, and an array compared with itself would pass in any order.
  expect(prices).toEqual([...prices].sort((a, b) => a - b))
})

test('the list pages again after a short result, and drops the answer for an older text', async ({ app, page }) => {
  await app.open('/pages/index/productList/index')
  const cards = page.getByRole('link')
  await app.fill('输入搜索内容', '黄芪')
  // A single hit is less than a page of 10, so the list has reached its end here and must start
  // paging afresh for the next text.
  await expect(cards).toHaveCount(1)

  const release = holdNext({ name: 'getMedicineC3' })
  await app.fill('输入搜索内容', '枸杞')
  // The held request must be out before the text is cleared, or the hold could catch the request
  // for the empty text instead.
  await expect.poll(() => requestsTo('getMedicineC3').at(-1)?.params.search).toBe('枸杞')
  await app.tap('清除')
  await expect(cards).toHaveCount(10)
  // The late answer for 枸杞 arrives when the list already shows the unfiltered page. Two full pages
  // of 10 after the scroll show that it neither replaced the cards nor ended the paging.
  release()
  await app.scrollToEnd()
  await expect(cards).toHaveCount(20)

  failNext({ name: 'getMedicineC3' })
  await app.fill('输入搜索内容', '片')
  await app.sees('加载失败')
  // The 20 cards of the previous text must not stay under the error.
  await expect(cards).toHaveCount(0)
  await app.tap('重试')
  await expect(cards).toHaveCount(10)
})

test('a customer finds a medicine, compares its quotes and saves it', async ({ app, page }) => {
  await app.open('/pages/category/index', { as: 'customer' })
  await app.tap('搜索')
  await app.isAt('/pages/index/search/index')
  await page.getByRole('searchbox').fill('感冒')
  await page.keyboard.press('Enter')
  await app.text('感冒灵颗粒').click()

  await app.sees('主治疾病：', '最低销售价格:', '15.8元', '共 2 个商家销售')
  await app.tap('供应价格')
  await expect(page.getByRole('listitem').first()).toContainText('￥17.3')
  await app.tap('收藏')
  await app.seesToast('收藏成功')
  // The same button now undoes the favourite, so the test leaves the account's favourites as it
  // found them.
  await app.tap('收藏')
  await app.seesToast('取消收藏')

  await app.back()
  await app.isAt('/pages/index/search/index')
  // Leaves the search page and enters it anew, so the word must have been kept beyond the page
  // that searched for it.
  await app.back()
  await app.tap('搜索')
  await app.sees('历史搜索')
  await expect(app.button('感冒')).toBeVisible()
  await app.tap('清空历史搜索')
  await app.answerModal('确定清空历史搜索记录吗？')
  await expect(app.button('感冒')).toBeHidden()
})

test('a search pages again after a short result, and leaves no medicines under another word', async ({ app, page }) => {
  async function search(text: string) {
    await page.getByRole('searchbox').fill(text)
    await page.keyboard.press('Enter')
  }
  const cards = page.getByRole('link')
  await app.open('/pages/index/search/index')
  await search('黄芪')
  await expect(cards).toHaveCount(1)
  await search('片')
  await expect(cards).toHaveCount(10)
  await app.scrollToEnd()
  // Index 10 is the eleventh card, which can only come from a second page. It need only be in the
  // document, not in view.
  await expect(cards.nth(10)).toBeAttached()

  failNext({ name: 'getMedicineC3' })
  await search('胶囊')
  await app.seesToast('加载失败')
  await app.sees('历史搜索')
  await expect(cards).toHaveCount(0)
})

test('an id from a link cannot remove other favourites', async ({ app }) => {
  // A made-up record that is already a favourite, so that the tap below removes it instead of
  // adding it.
  answerNext({ name: 'getMedicineDetail2', data: [{ id: 1, is_fav: true }] })
  await app.open(MEDICINE, { as: 'customer', query: { id: '1&ids=34' } })
  await app.tap('收藏')
  await app.seesToast('取消收藏')
  // The whole id travels as one value. Joined to a query string unescaped, its & would begin a
  // second `ids` and name favourite 34 as well.
  expect(requestsTo('delCollection')[0]?.params).toEqual({ ids: '1&ids=34' })
})

test('a prescription medicine folds its manual, and a comment can be reported', async ({ app, page }) => {
  await app.open(MEDICINE, { as: 'customer', query: { id: MedicineId.pressure, pharmacy_id: 2 } })
  await app.sees('30元', '共 2 个商家销售')
  await expect(page.getByRole('listitem')).toHaveCount(1)
  await app.tap('点击查看说明书全文')
  await app.tap('同意')

  await app.button('更多').first().click()
  await app.tap('举报')
  await app.tap('确定')
  // An empty report is refused and the form stays open for the choices below.
  await app.seesToast('请选择投诉内容')
  await page.getByRole('checkbox', { name: '营销广告' }).click()
  await page.getByRole('checkbox', { name: '低俗色情' }).click()
  await app.tap('确定')
  await app.seesToast('投诉成功')
  // The reasons are joined with a comma in an order that does not follow the ticking: 营销广告 was
  // ticked first but comes second.
  expect(requestsTo('medicineComment')[0]?.params.report_reason).toBe('低俗色情,营销广告')
})

test('a package is saved and taken to the purchase sheet', async ({ app }) => {
  await app.open('/pages/index/index', { as: 'customer' })
  await app.tap('健康套餐')
  await app.sees('热销产品套餐')
  await app.text('血压管理季度套餐').click()
  await app.sees('套餐说明书', '包含处方药，请仔细阅读说明书', 'x 3盒')
  await app.tap('收藏')
  await app.seesToast('收藏成功')
  await app.tap('立即购买')
  // Values read back from the address are strings, so the id and the flag are compared as text.
  await app.isAt('/pages/order/placeOrder', { quote_set_id: String(PackageId.pressure), make_recipe: 'true' })
  await app.sees('血压管理季度套餐', /商品总额\s*￥268.00/, '问诊开方')
})

test('a package from a live loads again after a failure and is paid at its live price', async ({ app }) => {
  // Set before the page opens, because it fails the very next comboDetail; the retry below then
  // gets through.
  failNext({ name: 'comboDetail' })
  await app.open(PACKAGE, { as: 'customer', query: { id: PackageId.cold, live_id: 9 } })
  await app.sees('加载失败')
  await expect(app.button('立即购买')).toBeHidden()
  await app.tap('重试')
  await app.sees('直播价 ¥49.90')
  await app.tap('立即购买')
  // The package id travels as `qid`, and `live_id` has to come along for the order to stay tied to
  // the live.
  await app.isAt('/pages/order/payment', { qid: String(PackageId.cold), num: '1', live_id: '9' })
})

test('a sold-out package can be shared but not bought', async ({ app }) => {
  await app.open(PACKAGE, { as: 'customer', query: { id: PackageId.soldOut } })
  await expect(app.button('库存不足')).toBeDisabled()
  await app.tap('分享')
  await app.sees('生成二维码')
})

test('a consumer product is ordered in the chosen spec', async ({ app, page }) => {
  const choose = (name: string) => page.getByRole('radio', { name }).click()
  await app.open(PRODUCT, { as: 'customer', query: { id: MallProductId.tea } })
  await app.sees('¥29.90', '库存 86')
  await choose('60包礼盒')
  await app.seesToast('该规格缺货')
  // The same 60包礼盒 is refused for another reason once 菊花决明子 is chosen, so the message depends on
  // the combination.
  await choose('菊花决明子')
  await choose('60包礼盒')
  await app.seesToast('该规格已下架')
  // Refused specs are not kept as a choice, so the size is still open and buying is stopped.
  await app.tap('立即购买')
  await app.seesToast('请选择完整规格')
  await choose('30包')
  await app.sees('¥48.90', '库存 18', '0.3千克')

  await app.tap('立即购买')
  await app.tap('增加数量')
  // The page behind the sheet has a button of the same name, hence the lookup inside the dialog.
  // One increase from 1 makes 2 x 48.90 = 97.80 on the order page.
  await page.getByRole('dialog').getByRole('button', { name: '立即购买' }).click()
  await app.isAt('/pages/order/civilianPlaceOrder')
  await app.sees('确认订单', '菊花决明子 / 30包', '97.80')
})

test('the second of two quick taps neither buys nor orders', async ({ app, page }) => {
  const sheet = page.getByRole('dialog')
  await app.open(PRODUCT, { as: 'customer', query: { id: MallProductId.tea } })
  await page.getByRole('radio', { name: '菊花决明子' }).click()
  await page.getByRole('radio', { name: '30包' }).click()
  // The sheet has a 立即购买 of its own. It must still be open after both taps, since the next steps
  // raise the quantity and buy in it.
  await tapTwice(app.button('立即购买'), app.button('立即购买'), () => sheet.waitFor())
  await sheet.getByRole('button', { name: '增加数量' }).click()
  await sheet.getByRole('button', { name: '立即购买' }).click()

  await page.getByRole('button', { name: /优惠券/ }).click()
  const coupon = sheet.getByRole('radio').last()
  // Choosing the coupon closes the sheet, and the second tap is aimed at the submit button of the
  // page. Had it ordered, the deliberate tap that follows would make two requests, not one.
  await tapTwice(coupon, app.button('提交订单'), () => sheet.waitFor({ state: 'detached' }))
  await app.tap('提交订单')
  await app.isAt('/pages/order/civilianOrderDetail')
  expect(requestsTo('createMallUserOrder')).toHaveLength(1)
})

// Two ways to arrive without a verified phone: signed in as wechatOnly, or signed out. The visitor
// verifies the customer's number and must end up under the customer's name.
for (const { as, phone, name } of [
  { as: 'wechatOnly', phone: '13700000009', name: accounts.wechatOnly.name },
  { as: undefined, phone: accounts.customer.phone, name: accounts.customer.name },
] as const) {
  test(`a purchase by ${as ?? 'a visitor'} goes on once a phone number is verified`, async ({ app, page }) => {
    await app.open(PRODUCT, { as, query: { id: MallProductId.oats } })
    await app.tap('立即购买')
    await page.getByRole('dialog').getByRole('button', { name: '立即购买' }).click()
    await app.isAt('/pages/login/index', { act: 'bind-phone' })
    await enterSmsCode(app, phone)
    await app.tap('确定')
    await app.seesToast('绑定成功')
    await app.isAt('/pages/order/civilianPlaceOrder')
    expect(await app.stored('userinfo')).toMatchObject({ phone, nick_name: name })
    // One step back leads to the product, so the login page must not remain in the history between
    // it and the order page.
    await app.back()
    await app.isAt(PRODUCT)
  })
}
