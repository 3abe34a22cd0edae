/*
 * Walks a health questionnaire through the browser, from the staff builder to the customer's form
 * and on to doctor, payment and shipping. Page steps go through `app`, while results are also read
 * from two places beside the page: the recorded requests, through `sent`, and the sandbox's own
 * rows, such as `shares()` and `medicineOrders()`. Faults, canned answers and holds apply to the
 * next request of a name, so they are set before the tap that sends it. A hold returns the
 * function that lets the request go on, which gives a test time to look at the page in between.
 */
import type { ApiName } from '@/api/catalog'
import { OrderStatus, PayStatus } from '@/features/orders/medicineOrders/codes'
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { shipOrder } from '../../sandbox/rest/orders/medicineOrderControls'
import { withdrawQuestionnaire } from '../../sandbox/rest/pharmacy/packages'
import { accounts } from '../../sandbox/seed/account/users'
import { shares } from '../../sandbox/seed/archives/shares'
import { setDoctorsOnline } from '../../sandbox/seed/health/doctors'
import { familyMembers, PersonId } from '../../sandbox/seed/health/family'
import { medicineOrders } from '../../sandbox/seed/orders/medicineOrders'
import { memberOfAccount, members, SaleCustomerId } from '../../sandbox/seed/sales/members'
import { TableId } from '../../sandbox/seed/sales/tables'
import { PackageId, packages } from '../../sandbox/seed/shop/packages'
import { AgentDesk } from '../support/AgentDesk'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'

const TABLE = '/pages/salesManage/userQuestionnaire'
const CHAT = '/pages/webView/index'

/**
 * Several questions can offer the same answer, so the first match is taken; `exact` keeps 是 from
 * also matching a longer label that contains it.
 */
const choose = (app: App, name: string) => app.page.getByRole('radio', { name, exact: true }).first().click()
/**
 * A label can belong to other elements too. The intersection leaves the native control, which
 * `toHaveValue` needs.
 */
const field = (app: App, name: string) =>
  app.page.getByLabel(name, { exact: true }).and(app.page.locator('input, textarea'))
const sent = (name: ApiName) => requestsTo(name).map(({ params }) => params)
/**
 * Orders are tied to a table by the `recipe_id` on its share row, so a second order made for the
 * same recipe would show up as a second entry here.
 */
const ordersOf = (tableId: number) =>
  medicineOrders().rows.filter(({ recipe_id }) => recipe_id === shares().get(tableId).recipe_id)

/**
 * Fits a form that passes its checks, because it waits for the dialog. Where a check is expected
 * to refuse, or the form goes on without asking again, the tests tap the button directly.
 */
async function submit(app: App, button: string | RegExp = '确认以上信息') {
  await app.tap(button)
  await app.answerModal('提交医生审核？')
}

/**
 * Has to start on the chat page. The wait for the text inside the frame makes sure that the chat
 * has really loaded before the step back, which must end on the table again.
 */
async function leaveChat(app: App) {
  await app.answerModal('是否允许并继续？', '允许')
  await app.page.frameLocator('iframe').getByText('模拟在线客服').waitFor()
  await app.back()
  await app.isAt(TABLE)
}

/**
 * `member` is the customer whose family list is opened, `person` the one in that list who takes
 * the medicine; they can be the same, as with 李秀英. It returns once the builder shows the chosen
 * person.
 */
async function choosePerson(app: App, member: string, person: string) {
  await app.tap('我的会员')
  await app.page.getByRole('listitem').filter({ hasText: member }).getByRole('button', { name: '选择用药人' }).click()
  await app.isAt('/pages/mine/subPackages/healthRecord/familyMember/memberManage')
  await app.page.getByRole('listitem').filter({ hasText: person }).getByRole('button', { name: '选择' }).click()
  await app.sees('用药人信息')
}

/**
 * The group's name narrows the search to one package, since the button's own name does not tell
 * packages apart.
 */
const pickPackage = (app: App, name: string) =>
  app.page.getByRole('group', { name }).getByRole('button', { name: '选定' }).click()

test('a table goes from the builder through customer, doctor and store into the task log', async ({ app, newApp }) => {
  // Triples the timeout, because staff, customer and doctor take their turns within one test.
  test.slow()
  const staff = await newApp()
  await staff.open('/pages/salesManage/index', { as: 'service' })
  await staff.tap('生成订单')
  await pickPackage(staff, '血压管理季度套餐')
  await staff.tap('下一步')
  await staff.seesToast('请选择用药人信息')
  await choosePerson(staff, '李秀英', '李秀英')
  await staff.tap('改价')
  // 214.39 falls below the lowest price allowed and is refused; 240 passes and shows 28.00 taken
  // off. The 240 must then turn up in the share and again as the order's total.
  await staff.fill('一口价：', '214.39')
  await staff.tap('确定')
  await staff.seesToast('不能小于最低优惠价')
  await staff.fill('一口价：', '240')
  await staff.tap('确定')
  await staff.sees('- 28.00元')
  await staff.tap('下一步')
  await staff.tap('确认信息')
  await staff.seesToast('请填写完整信息')
  await staff.page.getByRole('checkbox', { name: '无', exact: true }).first().click()
  // The double click must still make one table: the expected array below has one element, and
  // `toMatchObject` compares the length of arrays as well.
  await staff.button('确认信息').dblclick()
  await staff.sees('分享小程序')
  expect(sent('createdShare')).toMatchObject([{ price: 240, family_member_id: PersonId.self, quote_is_rx: true }])
  // The new table is taken to be the last row. Its id is what links the customer's part of the
  // journey to the one the staff began.
  const table_id = Number(shares().rows.at(-1)?.id)

  await staff.open('/pages/salesManage/custoService/index', { as: 'service' })
  await expect(staff.page.getByRole('row').nth(1)).toContainText('未确认健康信息')

  // Opened without an account, so that the login on the table page itself is covered; the device's
  // answer then signs in the customer.
  await app.open(TABLE, { query: { table_id } })
  await app.tap('微信授权登录')
  await app.answerDevice('微信授权', '成功', 'customer')
  await app.fill('收货地址', '文三路 1 号')
  await submit(app)
  // Route queries hold text, hence `String` around the numeric id.
  await app.isAt(CHAT, { type: 'doctor', member_id: String(PersonId.self), skill_group_id: '2' })
  await leaveChat(app)
  // Once the table is sent, the stored id has to go, or the home page would go on reminding the
  // customer of it.
  expect(await app.stored('table_id')).toBeUndefined()
  // A second tap leads back to the chat without a dialog and without a second recipe.
  await app.tap('确认以上信息')
  await app.isAt(CHAT, { type: 'doctor' })
  expect(sent('createdRecipe')).toHaveLength(1)
  // The poll further down reads `order.order_status` from this same object, so it depends on `get`
  // handing out the live row.
  const order = medicineOrders().get(ordersOf(table_id)[0]?.id)
  expect(order).toMatchObject({ total_price: 240, address: { address: '文三路 1 号' } })

  const desk = await AgentDesk.beside(app)
  await desk.openSheet(`请求处方 #${order.recipe_id}`)
  await desk.fillSheet()
  await desk.prescribe()
  await expect.poll(() => order.order_status).toBe(OrderStatus.awaitingCustomer)

  // The doctor's desk was opened beside this page and is in front by now.
  await app.page.bringToFront()
  await app.open(TABLE, { as: 'customer', query: { table_id } })
  // With a prescription waiting, the same link no longer shows the form but leads to the order.
  await app.isAt('/pages/mine/myOrders/detail', { id: String(order.id) })
  await app.tap('支付订单')
  await app.answerModal('确认此订单？')
  await app.answerDevice('微信支付')
  await app.sees('订单待商家确认')
  // The store has no page in this journey; the control plays its part directly on the sandbox.
  shipOrder({ id: order.id })

  await staff.open('/pages/salesManage/custoService/index', { as: 'service' })
  await staff.page.getByRole('row').nth(1).getByRole('button', { name: '待收货' }).click()
  await staff.sees('分享了健康信息采集表', '客户已确认健康信息', '医生已开处方', '等待药店发货', '药店已发货')
})

test.describe('the builder', () => {
  test("asks by the person's sex, and carries neither terms nor an address over", async ({ app }) => {
    // Both packages get terms of their own, so a mix-up can be seen: after the change from the
    // first to the second, the share must say 50 as `deposit`, not 15 as `intention_deposit`.
    Object.assign(packages().get(PackageId.cold), { pay_method: 'intention_deposit', deposit: 15 })
    Object.assign(packages().get(PackageId.nonDrug), { pay_method: 'deposit', deposit: 50 })
    // Gives this member a man to choose, and no address, so whatever address remained after
    // choosing him would have come from somebody else.
    familyMembers().insert({ userId: SaleCustomerId.unbound, name: '马建军', phone: '13700000023', age: 40, sex: '男' })
    members().get(SaleCustomerId.unbound).address = null
    const leftOver = { pasteText: '孙慧 13800000009 浙江省杭州市西湖区文一路9号' }
    await app.open('/pages/salesManage/questionnaire', { as: 'service', storage: leftOver })
    await pickPackage(app, '换季感冒常备套餐')
    // The text left in storage by an earlier visit must not fill the new form.
    await expect(field(app, '智能粘贴')).toHaveValue('')
    await app.tap('改价')
    await app.tap('确定')
    await app.sees('意向金 + 货到付款', '¥15')
    await choosePerson(app, '李秀英', '张德福')
    // The recipient is the member, although the medicine is for 张德福.
    await expect(field(app, '收货人姓名')).toHaveValue('李秀英')
    await app.fill('智能粘贴', '王建国 13800000002 浙江省杭州市西湖区文一路8号')
    await app.tap('粘贴并识别')
    await expect(field(app, '收货人姓名')).toHaveValue('王建国')
    // Another person of the same member keeps the pasted recipient, whereas the next choice
    // changes the member and has to empty both recipient and pasted text.
    await choosePerson(app, '李秀英', '李秀英')
    await expect(field(app, '收货人姓名')).toHaveValue('王建国')
    await choosePerson(app, '马桂兰', '马建军')
    await expect(field(app, '收货人姓名')).toHaveValue('')
    await expect(field(app, '智能粘贴')).toHaveValue('')

    await app.tap('返回')
    await pickPackage(app, '居家健康监测套餐')
    // Sent as the male template alone, so the question appears because 马建军 is 男. The type `scale`
    // is one the form does not know; it must still reach the share, as the last line checks.
    const questions = [
      { question: '男性问题', type: 'radio', option: ['是', '否'], input: '是' },
      { question: '将来的题型', type: 'scale', input: '' },
    ]
    // The first load fails and the retry gets the answer set below. The way back has to stay open
    // in the meantime.
    failNext({ name: 'healthCollect' })
    await app.tap('下一步')
    await expect(app.button('上一步')).toBeVisible()
    answerNext({ name: 'healthCollect', data: { male_template: JSON.stringify({ questions }) } })
    await app.tap('重试')
    await app.sees('男性问题')
    // Replaces the preset 是, so the checked 否 after going back and forth proves that the given
    // answer was kept rather than loaded anew.
    await choose(app, '否')
    await app.tap('返回')
    await app.tap('下一步')
    await app.sees('男性问题')
    await expect(app.page.getByRole('radio', { name: '否', exact: true })).toBeChecked()
    // A table that arrived after a step back would be shared with the terms of before.
    const release = holdNext({ name: 'createdShare' })
    // With the request held, the page is caught in the moment between tap and reply.
    await app.tap('确认信息')
    await expect(app.button('上一步')).toBeDisabled()
    release()
    await app.sees('分享小程序')
    // Terms and price are those of the second package, and the address is null although one was
    // pasted for the other member.
    expect(sent('createdShare')).toMatchObject([{ pay_method: 'deposit', deposit: 50, address: null, price: 338 }])
    expect(sent('createdShare')[0]?.info_json).toContain('将来的题型')
  })

  test('keeps a pasted address, counts down while the questions are made, and steps back when they are not ready', async ({
    app,
  }) => {
    // Installed before the page opens, so that the countdown's timers are created on the
    // controlled clock.
    await app.page.clock.install()
    await app.open('/pages/salesManage/questionnaire', { as: 'service' })
    await pickPackage(app, '换季感冒常备套餐')
    await app.fill('智能粘贴', '王建国 13800000002 浙江省杭州市西湖区文一路8号')
    await app.tap('粘贴并识别')
    await expect(field(app, '收货人姓名')).toHaveValue('王建国')
    // The address was pasted before any member was chosen, and the first choice must not overwrite
    // it with the member's own.
    await choosePerson(app, '李秀英', '张德福')
    await expect(field(app, '收货人姓名')).toHaveValue('王建国')
    const release = holdNext({ name: 'healthCollect' })
    await app.tap('下一步')
    await app.page.clock.runFor(2000)
    // Two seconds in, the countdown stands somewhere in the twenties; the pattern leaves the exact
    // tick open.
    await app.sees(/请稍等2\ds/)
    // The state changes while the request is held, so the reply that comes after the release
    // reports a questionnaire still being generated.
    withdrawQuestionnaire({ id: PackageId.cold, generating: true })
    release()
    await app.answerModal('该健康表尚未生成完毕')
    await app.sees('张德福')
  })
})

test.describe('the customer', () => {
  test('pays the intention deposit at the second try, and only once', async ({ app }) => {
    await app.open(TABLE, { as: 'customer', query: { table_id: TableId.withDeposit } })
    await submit(app, '支付活动意向金 30 元')
    await app.answerDevice('微信支付', '取消')
    await app.seesToast('取消支付')
    // The information was confirmed at the first try, so the second goes straight to the payment
    // without the dialog.
    await app.tap('支付活动意向金 30 元')
    await app.answerDevice('微信支付')
    await app.isAt(CHAT, { type: 'doctor' })
    await leaveChat(app)
    await app.tap('确认以上信息')
    await app.isAt(CHAT)
    // One request for the cancelled payment and one for the completed one. The later tap adds
    // none, and both tries end in a single order.
    expect(sent('payOrder')).toHaveLength(2)
    expect(ordersOf(TableId.withDeposit)).toMatchObject([
      { online_pay_amount: 30, pay_status: PayStatus.depositPaid, order_status: OrderStatus.awaitingPrescription },
    ])
  })

  test('edits the real phone number, and goes on after a failure to the designated doctor', async ({ app }) => {
    // The student's id enters as a number in the link and must arrive in the recipe request as the
    // text 301.
    await app.open(TABLE, { as: 'customer', query: { table_id: TableId.designatedDoctor, student: 301 } })
    await expect(field(app, '身份证号')).toHaveValue('3301********0020')
    const phone = field(app, '手机号')
    await expect(phone).toHaveValue('138****0001')
    // The number is masked until the field is entered. Editing has to start from the real digits,
    // or the asterisks would be sent along.
    await phone.click()
    await expect(phone).toHaveValue('13800000001')
    // The trailing letter is dropped, which leaves the eleven digits.
    await phone.fill('13800000009a')
    await expect(phone).toHaveValue('13800000009')

    for (const name of ['familyMemberList', 'createdRecipe'] as const) failNext({ name })
    await submit(app)
    await app.seesToast('服务器异常')
    failNext({ name: 'createdRecipe', status: 400, msg: '手机号有误' })
    // No dialog this time: the table was already accepted with this phone number, and what is
    // repeated is the recipe.
    await app.tap('确认以上信息')
    await app.seesToast('手机号有误')
    await phone.fill('13800000008')
    // Without a doctor online the customer lands with customer service at seat 8001; once doctors
    // are back, the next tap reaches the designated doctor at the same seat.
    setDoctorsOnline({ online: false })
    await submit(app)
    await app.answerModal('暂无医生在线哦，安排客服为你服务')
    await app.isAt(CHAT, { type: 'service', seat_no: '8001' })
    await leaveChat(app)
    setDoctorsOnline({ online: true })
    await app.tap('确认以上信息')
    await app.isAt(CHAT, { type: 'designated_doctor', seat_no: '8001' })
    // Four taps, but two tables sent. The form goes out again after the phone number changes from
    // 13800000009 to 13800000008, and not on the taps that leave it as it was.
    expect(sent('confirmShareTableInfo')).toMatchObject([
      { phone: '13800000009', relation: 1 },
      { phone: '13800000008', relation: 0 },
    ])
    expect(sent('createdRecipe').at(-1)).toMatchObject({
      student_id: '301',
      customer_info_id: TableId.designatedDoctor,
    })
  })

  test('who leaves while the table is sent learns where the order is, on a page that takes taps', async ({ app }) => {
    // The stored id is what makes the home page show its reminder.
    await app.open('/pages/index/index', { as: 'customer', storage: { table_id: TableId.designatedDoctor } })
    await app.tap('您有健康信息收集表待完成哦~')
    // Both requests are held before the first is sent, so the customer can leave between them.
    const [confirms, orders] = [holdNext({ name: 'confirmShareTableInfo' }), holdNext({ name: 'createdRecipe' })]
    await submit(app)
    // Leaving earlier could mean that nothing had been sent yet.
    await expect.poll(() => sent('confirmShareTableInfo')).toHaveLength(1)
    await app.back()
    await app.isAt('/pages/index/index')
    confirms()
    // The recipe is still requested although the page that started it is gone.
    await expect.poll(() => sent('createdRecipe')).toHaveLength(1)
    // A trial click checks that the tab could take a tap without pressing it, so it fails if a
    // loading layer still covers the home page.
    await app.page.getByRole('tab', { name: '我的' }).click({ trial: true })
    orders()
    await app.seesToast('订单已提交，可在订单列表中查看')
  })

  test('fills in a table without a name, whose questions load at the second try', async ({ app }) => {
    failNext({ name: 'healthCollect' })
    // Here the table's id comes in as `scene` instead of `table_id`.
    await app.open(TABLE, { as: 'customer', query: { scene: TableId.nameless } })
    await app.sees('健康信息表加载失败')
    await app.tap('确认以上信息')
    await app.seesToast('请填写你的年龄')
    // Typed in two steps, because the recipient has to follow the name beyond its first character.
    for (const typed of ['张', '张小雨']) await app.fill('姓名', typed)
    await expect(field(app, '收货人姓名')).toHaveValue('张小雨')
    await app.fill('手机号', '13800000031')
    // Zero is a valid age: the next complaint is about the sex, so 0 was not taken for an empty
    // field.
    await app.fill('年龄', '0')
    await app.tap('确认以上信息')
    await app.seesToast('请选择性别')
    await choose(app, '女')
    await app.tap('确认以上信息')
    await app.seesToast('请填写完整的地址信息')
    // An address is optional, but not half of one. The copied name and phone count as a beginning,
    // and after both are emptied the complaint moves on to the questions that failed to load.
    await app.fill('收货人姓名', '')
    // The field is entered first, and then its clear button is tapped.
    await field(app, '收货人手机').click()
    await app.tap('清除收货人手机')
    await app.tap('确认以上信息')
    await app.seesToast('健康信息表加载失败')

    // Holding the reload leaves time to see the placeholder that stands in for the questions.
    const release = holdNext({ name: 'healthCollect' })
    await app.tap('健康信息表加载失败，点击重试')
    await app.sees('由性别信息生成')
    release()
    await app.page.getByRole('checkbox', { name: '无', exact: true }).first().click()
    await submit(app)
    await app.isAt(CHAT, { type: 'doctor' })
    expect(sent('confirmShareTableInfo')).toMatchObject([
      { name: '张小雨', sex: '女', age: 0, address: null, relation: 1 },
    ])
    // Without an address the key must be absent altogether, not sent as null.
    expect(sent('createdRecipe')[0]).not.toHaveProperty('address_id')
  })

  test('can give the age that an old ID number does not tell', async ({ app }) => {
    // An ID number of 15 digits has a two-digit birth year, here 58, so the century is open and
    // the age has to be typed.
    const person = { name: '李秀英', phone: '13800000001', id_card: '330102580312002' }
    answerNext({ name: 'getShareTableInfo', data: { ...person, id: TableId.nameless, is_customer: true } })
    await app.open(TABLE, { as: 'customer', query: { table_id: TableId.nameless } })
    await app.fill('年龄', '68')
    await app.tap('确认以上信息')
    await app.sees('提交医生审核？')
  })

  test('can load a table again after a failure', async ({ app }) => {
    // The two ways in load through different requests: a shared table by its id, a live offer by
    // its package. Either must recover with the retry button.
    const cases = [
      ['getShareTableInfo', { table_id: TableId.plain }],
      ['getLiveRole', { quote_id: PackageId.pressure }],
    ] as const
    for (const [name, query] of cases) {
      failNext({ name })
      await app.open(TABLE, { as: 'customer', query })
      await app.tap('重试')
      await expect(field(app, '姓名')).toHaveValue('李秀英')
    }
  })

  test('is not reminded of a table that cannot be filled in', async ({ app }) => {
    // The outcomes are functions because they may run only after the page has opened. Whether the
    // table belongs to somebody else, is cancelled, or is opened by staff, no id may remain
    // stored.
    const cases = [
      ['newcomer', TableId.plain, () => app.sees('这份健康信息表不是发给您的', 'getShareTableInfo接口')],
      ['newcomer', TableId.cancelled, () => app.answerModal('分享链接已失效')],
      ['service', TableId.plain, () => app.isAt('/pages/salesManage/custoService/statusLog')],
      ['service', TableId.transferred, () => app.answerModal('此订单已被转接')],
    ] as const
    for (const [as, table_id, outcome] of cases) {
      await app.open(TABLE, { as, query: { table_id } })
      await outcome()
      expect(await app.stored('table_id')).toBeUndefined()
    }
  })
})

test('the live path admits members only, and completes one without a name', async ({ app }) => {
  await app.open(TABLE, { as: 'newcomer', query: { quote_id: PackageId.pressure } })
  // Without a stored sharer the newcomer gets a code for adding customer service; the same link
  // with `live_sharer_id` further down shows the form.
  await app.sees('长按二维码添加专属客服')
  await app.open(TABLE, { as: 'customer', query: { quote_id: PackageId.cold } })
  await app.isAt('/pages/index/comboDetail/index', { id: String(PackageId.cold), medicine_set_id: '501' })

  await app.open(TABLE, { as: 'newcomer', query: { quote_id: PackageId.pressure }, storage: { live_sharer_id: 5 } })
  await app.fill('姓名', '王秀兰')
  // The pregnancy question depends on the sex, which is unknown until the ID number is complete.
  await expect(app.page.getByText('是否怀孕')).toHaveCount(0)
  // One digit short, and therefore refused. In the full number the 17th digit is 4; an even digit
  // there means female, so the pregnancy question appears.
  await app.fill('身份证号', '33010619620708004')
  await app.tap('确认以上信息')
  await app.seesToast('请输入正确的身份证号')
  await app.fill('身份证号', '330106196207080041')
  await app.sees('是否怀孕')
  await app.fill('手机号', '13800000002')
  await app.tap(/^收货地区/)
  for (const name of ['浙江省', '杭州市', '西湖区']) await app.page.getByRole('option', { name }).click()
  await app.fill('收货地址', '文一路 8 号')
  // Makes the first round of the loop fail at the recipe, so the second can change the answer
  // about whom the order is for.
  failNext({ name: 'createdRecipe', status: 400, code: 400, msg: '库存不足' })
  for (const answer of ['不是，为家人购买', '是我本人']) {
    // Looked at before each tap, so in the second round it shows that the failed order for a
    // relative did not complete the member's record.
    expect(sent('completeViper')).toEqual([])
    await app.tap('确认以上信息')
    await app.chooseAction(answer)
    await app.answerModal('提交医生审核？')
    if (answer !== '是我本人') await app.seesToast('库存不足')
  }
  await app.isAt(CHAT, { type: 'doctor' })
  // Buying for family goes out as `relation` 1, the customer's own order as 0, in the order of the
  // answers.
  expect(sent('confirmShareTableInfo')).toMatchObject([{ relation: 1 }, { relation: 0 }])
  expect(memberOfAccount(accounts.newcomer.id)).toMatchObject({
    name: '王秀兰',
    address: { region: '浙江省 杭州市 西湖区' },
  })
})

test("a broadcast's order for the customer's mother takes along none of the customer's illnesses", async ({ app }) => {
  // A copy, because the row itself would change along with any edit and the comparison at the end
  // would then prove nothing.
  const own = structuredClone(familyMembers().get(PersonId.self))
  await app.open(TABLE, { as: 'customer', query: { quote_id: PackageId.pressure } })
  await expect(field(app, '身份证号')).toHaveValue('3301********0020')
  await app.fill('姓名', '陈桂芳')
  // Leaving the field settles the new name, and that brings up the question of whether another
  // person is meant.
  await field(app, '姓名').blur()
  await app.chooseAction('换一位用药人')
  await app.answerModal('用药人已更换，请核对信息')
  await expect(field(app, '身份证号')).toHaveValue('')
  await app.fill('身份证号', '330102193203120029')
  await app.fill('手机号', '13800000021')
  await submit(app)
  await app.isAt(CHAT, { type: 'doctor' })
  expect(sent('confirmShareTableInfo')).toMatchObject([{ name: '陈桂芳', relation: 1 }])
  expect(familyMembers().get(PersonId.self)).toEqual(own)
  // The new row holds the answers in two columns, and the same matcher checks that the customer's
  // 芒果 appears in neither.
  const answers = expect.not.stringContaining('芒果')
  expect(familyMembers().rows.at(-1)).toMatchObject({ name: '陈桂芳', health_json: answers, info_json: answers })

  // Staff see the answers too, and so does whoever gets the table from them.
  const table_id = shares().rows.at(-1)?.id
  await app.open(TABLE, { as: 'service', query: { table_id, modeType: 1 } })
  await app.sees('肝功能')
})

test('a representative answers a new table before sending it, but only reads an old one', async ({ app }) => {
  // `newShare` is what opens the answers to the representative; the later visit without it can
  // only read.
  await app.open(TABLE, { as: 'service', query: { table_id: TableId.plain, modeType: 1, newShare: 1, student: 301 } })
  await choose(app, '偶尔漏服')
  // Two quick clicks must save the answers once.
  await app.button('发送客户').dblclick()
  await app.tap('分享小程序')
  await app.answerDevice('分享小程序到微信')
  expect(sent('editMemberShare')).toHaveLength(1)
  // `info_json` is text, so the answer is looked for in its serialized form, where even a single
  // choice is a list.
  expect(shares().get(TableId.plain).info_json).toContain('"input":["偶尔漏服"]')
  expect(deviceCalls('wechat.shareMiniProgram')).toMatchObject([
    { path: `${TABLE}?table_id=11&student=301&canModified=true` },
  ])
  // Looking at a table as staff must not set off the customer's reminder.
  expect(await app.stored('table_id')).toBeUndefined()

  await app.open(TABLE, { as: 'service', query: { table_id: TableId.nameless, modeType: 1 } })
  await app.sees('由客户自己填写')
  await expect(field(app, '收货人姓名')).not.toBeEditable()
  // The link names the phone number of one representative, so a different account is told, with
  // the middle digits masked, which one to use.
  await app.open(TABLE, {
    as: 'customer',
    query: { table_id: TableId.plain, modeType: 1, managerPhone: '13900000002' },
  })
  await app.sees('请使用账号139****0002登录后扫码')
})
