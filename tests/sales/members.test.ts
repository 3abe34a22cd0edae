/*
 * Covers the member centre, the team pages and the card that binds a trainee: adding, inviting,
 * editing, choosing and handing over members. The tests work through the screen and then look at
 * the recorded requests or the seed records to see what was really stored. Failures are queued
 * just before the step that should meet them, and the step is then repeated to show that the form
 * survived.
 */
import { answerNext, failNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { accounts } from '../../sandbox/seed/account/users'
import { memberOfAccount, members, SaleCustomerId, viperRecord } from '../../sandbox/seed/sales/members'
import { StudentId, students } from '../../sandbox/seed/trainees/students'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'

const CENTRE = '/pages/salesManage/member/index'
const TEAM = '/pages/salesManage/myTeam/index'

/**
 * Takes the first match, so the text should single out one member; with two alike, the later card
 * is never touched.
 */
const card = (app: App, text: string) => app.page.getByRole('listitem').filter({ hasText: text }).first()
const tapIn = (app: App, text: string, name: string | RegExp) => card(app, text).getByRole('button', { name }).click()
const openTab = (app: App, name: string) => app.page.getByRole('tab', { name }).click()

/**
 * Fills the form from one pasted line and waits until the region has been split into its three
 * parts. It doesn't save, because its callers differ in that: one double-clicks, the other loses
 * the answer.
 */
async function enterMember(app: App) {
  await app.tap('+ 添加会员')
  await app.fill('智能粘贴', '王建国 13800000002 浙江省杭州市西湖区文一路8号')
  await app.tap('粘贴并识别')
  await app.sees('浙江省 杭州市 西湖区')
}

test('a pasted member is invited and bound', async ({ app, newApp }) => {
  await app.open(CENTRE, { as: 'service' })
  await enterMember(app)
  // The double click is deliberate: the count of addMember requests below must still be 1.
  await app.button('保存').dblclick()
  await app.seesToast('操作成功')
  await tapIn(app, '王建国', '邀请绑定')
  const code = app.page.getByRole('img', { name: '邀请二维码' })
  // The picture has to be there before the requests are counted, or a code still being fetched
  // would be missed.
  await expect(code.locator('img')).toBeAttached()
  expect(requestsTo('addMember')).toHaveLength(1)
  expect(requestsTo('QrCodeMap')).toHaveLength(1)
  await app.tap('卡片分享')
  await app.answerDevice('分享小程序到微信')

  const newcomer = await newApp()
  // The newcomer enters through the very path on the shared card, so a wrong link in the card
  // fails here.
  await newcomer.open(String(deviceCalls('wechat.shareMiniProgram')[0]?.path), { as: 'newcomer' })
  await newcomer.sees('周小禾邀请您加入')
  await newcomer.tap('立即加入')
  // The binding is read from the stored members, not from either screen, and polled because the
  // tap doesn't wait for it.
  await expect.poll(() => memberOfAccount(accounts.newcomer.id)?.name).toBe('王建国')

  await openTab(app, '会员管理')
  await tapIn(app, '王建国', /解除绑定/)
  await app.answerModal('确定解除会员绑定吗？')
  await tapIn(app, '王建国', '删除会员')
  await app.answerModal('确定删除该会员吗？')
  await expect(card(app, '王建国')).toHaveCount(0)

  await openTab(app, '会员订单')
  await app.sees('共1件套餐 包含3件商品', '查看物流信息')
  await openTab(app, '分享记录')
  await app.sees('审核通过', '会员名：')
  await app.button('查看详情').first().click()
  await expect(app.button('重新分享')).toBeVisible()
})

test('a member who was added without an answer is found behind the refusal of the next try', async ({ app }) => {
  await app.open(CENTRE, { as: 'service' })
  await enterMember(app)
  // The first save reaches the store but its answer doesn't reach the app. The second is therefore
  // refused as a duplicate, and going back must show the member that was in fact added.
  await loseAnswer(app, 'addMember')
  await app.tap('保存')
  await app.seesToast('网络连接失败')
  await app.tap('保存')
  await app.seesToast('该会员已存在')
  await app.back()
  await expect(card(app, '王建国')).toBeVisible()
})

test('a member is edited only once loaded, and the card follows', async ({ app }) => {
  // Has to be queued before the page opens, since the staff list is requested on opening.
  failNext({ name: 'getServiceList' })
  await app.open(CENTRE, { as: 'manager' })
  await app.tap('重新加载客服')
  await app.choose('客服', '陈晓岚')
  // The array fixes both the number and the order of the members: exactly these two belong to the
  // chosen colleague.
  await expect(app.page.getByRole('listitem')).toHaveText([/未实名/, /罗长海/])
  await app.fill('搜索', '罗长海')
  await app.page.keyboard.press('Enter')
  await expect(app.page.getByRole('listitem')).toHaveText([/罗长海/])
  await app.fill('搜索', '')
  await app.choose('客服', '周小禾')
  // The editor gets no data at first; the fields are filled after the retry, so that loading can't
  // overwrite what was typed.
  failNext({ name: 'getMemberDetail' })
  await tapIn(app, '马桂兰', '会员编辑')
  await app.tap('重试')
  await app.fill('姓名', '马桂芬')
  await app.fill('智能粘贴', '王建国 13800000002 浙江省杭州市西湖区文一路8号')
  await app.tap('粘贴并识别')
  await expect(app.page.getByLabel('收货人姓名')).toHaveValue('王建国')
  await app.fill('手机号', '13800000009')
  // Refuses one save. The next tap sends the form again with nothing retyped, so the refused
  // values must still be in it.
  failNext({ name: 'editMemberDetail', status: 400, code: 400111, msg: '手机号已被绑定' })
  await app.tap('保存')
  await app.seesToast('手机号已被绑定')
  await app.tap('保存')
  await expect(card(app, '马桂芬').getByRole('button')).toHaveText(['会员编辑'])
  // The member's own phone and the recipient's are separate: the paste went into the address,
  // ending in 2, while the phone typed afterwards, ending in 9, belongs to the member.
  expect(members().get(SaleCustomerId.unbound)).toMatchObject({
    phone: '13800000009',
    address: { name: '王建国', phone: '13800000002' },
  })
})

test('choose mode lists only the own members, and nothing to manage', async ({ app }) => {
  await app.open(CENTRE, { as: 'service', query: { select: 1 } })
  await expect(app.page.getByRole('listitem').getByRole('button')).toHaveText(['选择会员', '选择用药人'])
  // The list has been seen by now, so the missing tabs aren't just a page that hasn't loaded.
  await expect(app.page.getByRole('tab')).toHaveCount(0)
  await app.tap('选择会员')
  await app.isAt('/pages/index/index')

  await app.open(CENTRE, { as: 'service', query: { select: 1 } })
  await app.tap('选择用药人')
  await tapIn(app, '张德福', '选择')
  await app.isAt('/pages/index/index')
})

test('a manager adds a sub-account and hands a leaver’s members to it', async ({ app }) => {
  await app.open('/pages/salesManage/custoService/index', { as: 'manager' })
  await app.sees('经理：陈晓岚')
  await app.tap('我的团队')
  await app.sees('陈晓岚（营销经理）')
  await app.tap('添加')
  await app.fill('客服姓名：', '张三')
  // The first number belongs to an existing account and is refused, the second is new. The name is
  // typed once before the loop, so it must outlive the refusal.
  for (const phone of [accounts.customer.phone, '13900000077']) {
    await app.fill('手机号码：', phone)
    await app.tap('确认新建')
    await app.answerModal('确认添加 张三？')
    if (phone === accounts.customer.phone) await app.seesToast('手机号已被绑定')
  }
  await expect(app.button(/张三/)).toBeVisible()

  await app.tap('管理')
  await app.chooseAction('离职交接')
  await app.fill('搜索', accounts.service.phone)
  await app.page.keyboard.press('Enter')
  await app.fill('接手人', '13900000077')
  // Leaving and returning between typing and confirming checks that both numbers typed above are
  // kept.
  await app.leave()
  await app.comeBack()
  answerNext({ name: 'getServiceList2', data: [{ id: 1, name: '张三', phone: '13900000077' }] })
  await app.tap('确定')
  const all = app.page.getByRole('checkbox', { name: '全选' })
  await app.sees('马桂兰 13700000021')
  await all.click()
  await app.tap('确定')
  // The page's own button has the same name, so the second confirmation is looked for inside the
  // dialog.
  await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await app.seesToast('该客户已全部交接')
  await expect(all).not.toBeChecked()
  expect(viperRecord(members().get(SaleCustomerId.bound)).sharer_name).toBe('张三')
  await app.back()
  await expect(app.text('注意：此操作不可逆')).toBeHidden()
})

test('a query does not make a manager', async ({ app }) => {
  // The query claims the manager flag for a service account; the buttons for adding, managing and
  // changing must stay away all the same.
  await app.open(TEAM, { as: 'service', query: { is_manager: true, pharmacy_id: 1 } })
  await app.tap(/林小满/)
  await app.sees('创建时间：')
  await expect(app.button(/添加|管理|确认修改/)).toHaveCount(0)
  await app.open('/pages/salesManage/resign/searchStaff', { as: 'service' })
  await app.sees('您没有权限')
})

test('the binding card shows its trainee after a sign-in', async ({ app }) => {
  // No account is given, so the page opens signed out, and the faked WeChat authorisation below
  // signs in as service.
  await app.open('/pages/salesManage/bindShare/index', { query: { id: StudentId.withoutPhoneAndNickname } })
  await app.tap('微信授权登录')
  await app.answerDevice('微信授权', '成功', 'service')
  await app.sees('待绑定', '周小禾')
  await app.tap('分享')
  await app.answerDevice('分享小程序到微信')
  expect(deviceCalls('wechat.shareMiniProgram')).toMatchObject([{ path: /bindShare\/index\?id=\d+$/ }])
  // Ties the trainee to the newcomer's account directly in the store. The open card must pick up
  // the name when the app returns.
  students().get(StudentId.withoutPhoneAndNickname).user_id = accounts.newcomer.id
  await app.comeBack()
  await app.sees('王建国')
})
