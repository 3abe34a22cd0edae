/*
 * Covers what a pharmacy offers: single medicines, packages with their questionnaires, its licence
 * and its settings, plus the chooser and the sample withdrawal. Many tests take a row straight
 * from the sandbox and change it while an editor is open, which plays a colleague saving at the
 * same time. The editor must then keep the changes that the user did not touch and ask before
 * overwriting a contested one. Other tests hold, lose or fail an answer to see that nothing is
 * saved twice, too early or from a page that did not load.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { withdrawQuestionnaire } from '../../sandbox/rest/pharmacy/packages'
import { PharmacyId } from '../../sandbox/seed/pharmacy/pharmacies'
import { MedicineId, medicines } from '../../sandbox/seed/shop/medicines'
import { PackageId, packages } from '../../sandbox/seed/shop/packages'
import { quoteIdOf, quotes } from '../../sandbox/seed/shop/quotes'
import type { App } from '../support/App'
import { chooseOption, inBinjiang, MINE, openFromMine, openTab } from '../support/backOffice'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'
import { pickPicture } from '../support/pictures'

const EDITOR = '/pages/pharmacy/combo/edit'
const CHOOSER = '/pages/pharmacy/combo/comp/choose'
const TEMPLATES = '/pages/pharmacy/combo/healthInfo'

/** `--color-danger`. */
const RED = 'rgb(201, 48, 44)'

/**
 * An input for numbers has the role spinbutton rather than textbox, so callers need not know which
 * kind a field is.
 */
const field = (app: App, name: string) =>
  app.page.getByRole('textbox', { name, exact: true }).or(app.page.getByRole('spinbutton', { name, exact: true }))
const item = (app: App, name: string) => app.page.getByRole('group', { name })

/**
 * Starts in the package editor and ends there again. Ticks are gathered over several searches, so
 * a product stays chosen when the next search replaces the list.
 */
async function chooseProducts(app: App, ...names: string[]) {
  await app.tap('选择产品')
  for (const name of names) {
    await app.fill('输入搜索内容', name)
    await app.tap('搜索')
    // Waits for the search to take effect before ticking; it also means that each name must find
    // exactly one product.
    await expect(app.page.getByRole('listitem')).toHaveCount(1)
    await app.page.getByRole('checkbox', { name, exact: true }).click()
  }
  await app.tap('完成')
  await app.isAt(EDITOR)
}

test('a medicine is put on the shelf, offered to customers and taken off again', async ({ app }) => {
  const { medicine_name, reg_code1 = '' } = medicines().get(MedicineId.cough)
  await openFromMine(app, '产品上架', inBinjiang())
  await openTab(app, '批准文号')
  await app.fill('输入搜索内容', reg_code1)
  await expect(app.page.getByRole('listitem')).toHaveCount(1)
  await app.text(medicine_name).click()
  // Tapped without a price first, to see the refusal and the field turn red; a valid price then
  // has to remove the colour.
  await app.tap('确认上架')
  await app.seesToast('请输入大于0的数值，最多保留2位小数')
  await expect(field(app, '零售价格')).toHaveCSS('color', RED)
  await app.fill('零售价格', '12.50')
  await expect(field(app, '零售价格')).not.toHaveCSS('color', RED)
  await app.button('确认上架').dblclick()
  await app.seesToast('添加成功')
  await app.isAt('/pages/pharmacy/productShelf/index')
  await app.sees('￥12.5')
  // Comparing with an array also checks its length, so the double click must have added one quote.
  // The typed 12.50 is sent as the number 12.5.
  expect(requestsTo('addQuoteMedicine').map(({ params }) => params)).toMatchObject([
    { price: 12.5, quote_id: '', expire: null },
  ])

  // The same price has to reach customers, on the pharmacy's page as well as on the product's.
  await app.open('/pages/pharmacy/info', { as: 'customer', query: { mode: 1, pid: PharmacyId.order } })
  await app.text(medicine_name).click()
  await app.isAt('/pages/index/productDetail/index', { id: String(MedicineId.cough), pharmacy_id: '2' })
  await app.sees('￥12.5')

  await openFromMine(app, '药店商品', inBinjiang())
  await app.text(medicine_name).click()
  // Only the status is chosen here; the stock of 0 seen on reopening follows from it.
  await chooseOption(app, '销售状态', '缺货')
  await app.tap('确认下架')
  await app.seesToast('修改成功')
  await app.isAt('/pages/pharmacy/info')
  await app.text(medicine_name).click()
  await expect(field(app, '库存数量')).toHaveValue('0')
})

test('an editor keeps the stock of the moment, and asks only about a price that both have changed', async ({ app }) => {
  // This is the sandbox's own row, not a copy: what the test assigns to it acts as another user's
  // save, and what the app saves can be read from it.
  const quote = quotes().get(quoteIdOf(MedicineId.cold))
  const query = { pharmacy_id: quote.pharmacy_id, quote_id: quote.id }
  await app.open('/pages/pharmacy/productShelf/detail', { as: 'admin', query })
  await app.fill('供货源', '厂家')
  // Price and stock change behind the open editor, but the user has edited only the source, so
  // both new values must survive without a question.
  Object.assign(quote, { price: 99, stock: 3 })
  await app.tap('修改并上架')
  await app.seesToast('修改成功')
  expect(quote).toMatchObject({ price: 99, stock: 3, source: '厂家' })

  await app.open('/pages/pharmacy/productShelf/detail', { as: 'admin', query })
  await app.fill('零售价格', '88')
  // Now both sides have changed the price: 88 on screen, 77 in the row. Declining leaves 77, the
  // next save asks again, and only consent writes 88. The stock of 2, which the user never
  // touched, stays.
  Object.assign(quote, { price: 77, stock: 2 })
  await app.tap('修改并上架')
  await app.answerModal('已更新为：77元。仍保存', '取消')
  expect(quote.price).toBe(77)
  await app.tap('修改并上架')
  await app.answerModal('已更新为：77元。仍保存')
  await app.seesToast('修改成功')
  expect(quote).toMatchObject({ price: 88, stock: 2 })

  await app.open('/pages/pharmacy/productShelf/detail', { as: 'admin', query })
  await chooseOption(app, '销售状态', '预定')
  // A change of status must not carry the stock that the editor loaded back into the row.
  Object.assign(quote, { stock: 1 })
  await app.tap('修改并上架')
  await app.seesToast('修改成功')
  expect(quote).toMatchObject({ status: 'booking', stock: 1 })

  await app.open('/pages/pharmacy/productShelf/detail', { as: 'admin', query })
  // This time the quantity itself is contested. The question names the colleague's 缺货, and consent
  // brings back both the 100 and the booking status that goes with it.
  await app.fill('数量', '100')
  Object.assign(quote, { status: 'out-of-stock', stock: 0 })
  await app.tap('修改并上架')
  await app.answerModal('已更新为：缺货。仍保存')
  await app.seesToast('修改成功')
  expect(quote).toMatchObject({ status: 'booking', stock: 100 })
})

test('a licence is uploaded and shown, and the pharmacy is switched with its setting', async ({ app }) => {
  await openFromMine(app, '上传资质', inBinjiang())
  // The limit is 2 × 1024 × 1024 = 2,097,152 bytes: one byte more is refused, and exactly that
  // size goes through below.
  await pickPicture(app, '药品经营许可证编号', 2_097_153)
  await app.seesToast('图片大小不能大于2MB')
  // Held so that 保存 can be tapped in the middle of the upload, which must be refused with a hint
  // to wait.
  const upload = holdNext({ name: 'upLoadFile' })
  await pickPicture(app, '药品经营许可证编号', 2_097_152)
  await expect(app.page.getByRole('progressbar')).toBeVisible()
  await app.tap('保存')
  await app.seesToast('图片上传中，请稍候')
  upload()
  // The bar's disappearance marks the end of the upload; saving sooner would only bring up the
  // same hint again.
  await expect(app.page.getByRole('progressbar')).toHaveCount(0)
  await app.tap('保存')
  await app.seesToast('操作成功')
  await app.isAt(MINE)

  await app.tap('药店资质')
  await app.sees('公示药品经营许可证如下', '证号：浙CB5710066')
  await app.choose('切换药店', '栖禾大药房（西湖店）')
  await app.seesToast('已切换到栖禾大药房（西湖店）')
  await app.sees('证号：浙CB5710128')
  // The pharmacy is stored together with its setting, so pages that read the storage do not keep
  // the previous pharmacy's.
  expect(await app.stored('drugStore')).toMatchObject({ id: PharmacyId.live, setting: { show_live_list: true } })

  await app.text('简介').click()
  await app.sees('91330106MA2XH0001A', '经营范围：')
  // Two clicks take the sorting to its second state, in which the blood pressure monitor comes
  // first.
  await app.text('价格排序').click()
  await app.text('价格排序').click()
  await expect(app.page.getByRole('listitem').first()).toContainText('电子血压计')
})

test('a switch of pharmacy ends with its page, and one that was made shows on the tab', async ({ app }) => {
  await openFromMine(app, '药店资质', inBinjiang())
  await expect(app.button('切换药店：栖禾大药房（滨江店）')).toBeVisible()
  const release = holdNext({ name: 'getStoreDetailAll' })
  // The listener is set up before the answer is let go, otherwise a quick response could slip past
  // it.
  const late = app.page.waitForResponse(/manager\/pharmacy\/1$/)
  await app.choose('切换药店', '栖禾大药房（西湖店）')
  await app.back()
  await app.isAt(MINE)
  release()
  await late
  // Gives the page that was left time to act on the late answer. Without this pause the check
  // below could pass before a wrong switch happened.
  await app.quiet()
  expect(await app.stored('drugStoreId')).toBe(PharmacyId.order)

  await app.tap('药店资质')
  await app.choose('切换药店', '栖禾大药房（西湖店）')
  await app.seesToast('已切换到栖禾大药房（西湖店）')
  // With this request failing, the tab cannot learn the name from the server and has to show the
  // pharmacy that the switch left behind.
  failNext({ name: 'getMeStore' })
  await app.back()
  await app.sees('当前药店：', '栖禾大药房（西湖店）')
})

test('a package is put together and listed in the shop, and its default answers are kept', async ({ app }) => {
  await openFromMine(app, '套餐管理')
  await app.tap('添加产品套餐')
  // force skips Playwright's wait for the control to become clickable, so the tap lands even
  // before any product is chosen and the hint can be seen.
  await app.text('选择主产品').click({ force: true })
  await app.seesToast('请先选择产品')
  await chooseProducts(app, '感冒灵颗粒', '板蓝根颗粒')
  await item(app, '板蓝根颗粒').getByRole('button', { name: '增加数量' }).click()
  // The page works the amount out by itself from the products and their quantities, here with one
  // unit more of the second product.
  await expect(field(app, '套餐金额:')).toHaveValue('43.60')
  await app.fill('套餐名称:', '冬日防感冒套餐')
  await app.fill('套餐描述:', '两味常备')
  await app.choose('套餐主产品:', '板蓝根颗粒')
  await app.fill('最低折扣:', '80')
  await app.tap('保存')
  await app.seesToast('操作成功')
  await app.isAt('/pages/pharmacy/combo/index')

  await app.text('冬日防感冒套餐').click()
  await app.tap('查看详情')
  await openTab(app, '女')
  await app.page.getByRole('radio', { name: '哺乳期' }).click()
  await app.tap('保存')
  // Saving changed answers asks whether they become the default; opening the details once more
  // shows that they were kept.
  await app.answerModal('是否保存新的默认模版')
  await app.seesToast('保存成功')
  await app.tap('查看详情')
  await openTab(app, '女')
  await expect(app.page.getByRole('radio', { name: '哺乳期' })).toBeChecked()

  await app.open('/pages/index/productList/packageList', { as: 'customer', query: { id: 1 } })
  await app.text('冬日防感冒套餐').click()
  // The 43.60 of the editor appears without its trailing zero on the customer's side.
  await app.sees('43.6')
})

test('a package whose answer got lost is found in the list', async ({ app }) => {
  await openFromMine(app, '套餐管理')
  await app.tap('添加产品套餐')
  await chooseProducts(app, '感冒灵颗粒')
  await app.fill('套餐名称:', '冬日防感冒套餐')
  await app.fill('套餐描述:', '常备')
  await app.choose('套餐主产品:', '感冒灵颗粒')
  await app.fill('最低折扣:', '80')
  // The package is created although its answer never arrives. The way out is a look at the list,
  // and the single request proves that nothing was sent a second time.
  await loseAnswer(app, 'addCombo')
  await app.tap('保存')
  await app.answerModal('没有收到服务器的答复', '查看套餐')
  await app.isAt('/pages/pharmacy/combo/index')
  await app.sees('冬日防感冒套餐')
  expect(requestsTo('addCombo')).toHaveLength(1)
})

test("a colleague's terms for a package are not taken back unseen", async ({ app }) => {
  const set = packages().get(PackageId.cold)
  await app.open(EDITOR, { as: 'admin', query: { id: set.id } })
  await app.fill('套餐描述:', '常备')
  await app.fill('最低折扣:', '85')
  // The discount is contested, 85 on screen against 95 in the row, and so it is asked about. The
  // payment method and deposit were not edited, so they are kept without a question.
  Object.assign(set, { pay_method: 'deposit', deposit: 15, min_discount: 95 })
  await app.tap('保存')
  await app.answerModal('已更新为：最低折扣95%。仍保存', '取消')
  // Declining keeps the user's other input and sends nothing.
  await expect(field(app, '套餐描述:')).toHaveValue('常备')
  expect(requestsTo('editCombo')).toEqual([])
  // Typing the colleague's own value ends the conflict, so this save goes through without a
  // question.
  await app.fill('最低折扣:', '95')
  await app.tap('保存')
  await app.seesToast('操作成功')
  expect(set).toMatchObject({ desc: '常备', pay_method: 'deposit', deposit: 15, min_discount: 95 })

  await app.open(EDITOR, { as: 'admin', query: { id: set.id } })
  await app.fill('套餐金额:', '20')
  // Only the price is typed, yet the deposit is asked about too. On consent the price of 20 is
  // saved with the deposit of 15 that the editor had loaded, and the colleague's 30 is
  // overwritten.
  Object.assign(set, { deposit: 30 })
  await app.tap('保存')
  await app.answerModal('已更新为：预付金 + 货到付款（预付30元）。仍保存')
  await app.seesToast('操作成功')
  expect(set).toMatchObject({ price: 20, deposit: 15 })
})

test('the editor notices changed products, and generates a missing questionnaire', async ({ app }) => {
  // Has to happen before the editor opens, so that it finds the package without a questionnaire.
  withdrawQuestionnaire({ id: PackageId.cold })
  await app.open(EDITOR, { as: 'admin', query: { id: PackageId.cold } })
  await expect(field(app, '套餐金额:')).toHaveValue('59.9')
  await chooseProducts(app, '感冒灵颗粒', '健胃消食片')
  // The stored 59.9 is shown as it is until the products change; from then on the amount is
  // calculated from them.
  await expect(field(app, '套餐金额:')).toHaveValue('76.30')
  await app.sees('产品已变化,点击保存后将重新生成')
  await app.tap('返回')
  await app.answerModal('产品已变化，仍要退出？', '取消')

  await item(app, '健胃消食片').getByRole('button', { name: '减少数量' }).click()
  await app.tap('重新生成')
  // 查看详情 appears once there is a questionnaire to look at, so it marks the end of the generation.
  await expect(app.button('查看详情')).toBeVisible()

  // A failed request says nothing about whether a questionnaire exists, so the page may offer to
  // load again but not to generate.
  failNext({ name: 'healthCollect' })
  await app.open(EDITOR, { as: 'admin', query: { id: PackageId.cold } })
  await expect(app.button('重试')).toBeVisible()
  await expect(app.button('重新生成')).toHaveCount(0)
})

test('what failed to load cannot be saved', async ({ app }) => {
  // Each case is a path, its query and, if needed, a step that runs right before opening. The data
  // '{' is broken JSON, and the last case is a questionnaire still being generated.
  const cases: [string, object, (() => unknown)?][] = [
    ['/pages/pharmacy/productShelf/detail', { pharmacy_id: 1, quote_id: 1 }],
    ['/pages/pharmacy/productShelf/detail', { pharmacy_id: 1, medicine_id: 999 }],
    ['/pages/pharmacy/aptitude', {}, () => failNext({ name: 'getStoreDetailAll' })],
    [EDITOR, {}],
    [EDITOR, { id: 1 }],
    [TEMPLATES, { id: PackageId.cold }, () => answerNext({ name: 'healthCollect', data: { male_template: '{' } })],
    [TEMPLATES, { id: PackageId.cold }, () => withdrawQuestionnaire({ id: PackageId.cold, generating: true })],
  ]
  for (const [path, query, arrange] of cases) {
    arrange?.()
    await app.open(path, { as: 'admin', query: { ...query } })
    // The path is the message of the check, so a failure names the page concerned.
    await expect(app.button('重试'), path).toBeVisible()
    // Looked for only after 重试 is visible; on a page not yet drawn the missing buttons would prove
    // nothing.
    await expect(app.button(/保存|上架/)).toHaveCount(0)
  }
})

test('the chooser takes one medicine with its quote, or one pharmacy with its package', async ({ app }) => {
  const options = app.page.getByRole('radio')
  await app.open(CHOOSER, { as: 'admin', query: { mode: 2 } })
  await app.tap('完成')
  await app.seesToast('请选择产品')
  await app.text('感冒灵颗粒').click()
  await options.last().click()
  await expect(options.last()).toBeChecked()
  await app.text('川贝枇杷糖浆').click()
  // Another medicine replaces the options of the first, and with them the choice that was made
  // there.
  await expect(options).toHaveCount(1)

  await app.open(CHOOSER, { as: 'admin', query: { mode: 3 } })
  await app.text('余杭店').click()
  await app.sees('暂无套餐')
  await app.text('滨江店').click()
  await options.filter({ hasText: '血糖管理月度套餐' }).click()
  await expect(app.page.getByRole('radio', { checked: true })).toHaveCount(1)
  await app.tap('完成')
  // The chooser was opened directly and has no editor to return to, so it ends on the home page.
  await app.isAt('/pages/index/index')
})

test('the sample withdrawal checks its amount and opens its records', async ({ app }) => {
  await app.open('/pages/pharmacy/withdrawal/index', { as: 'admin' })
  // Fills in the whole balance, which is below the minimum of 4000 and therefore refused.
  await app.tap('全部提现')
  await app.tap('确认提现')
  await app.seesToast('提现金额不能小于4000元')
  // The framework shows a value set by the page a moment late, and can join it with what is typed.
  await expect(app.page.getByLabel('提现金额', { exact: true })).toHaveValue('0.00')
  await app.fill('提现金额', '4000')
  await app.tap('确认提现')
  await app.seesToast('提现申请已提交')
  await app.tap('提现记录')
  await app.sees('平台结算货款')
})
