/*
 * Follows a shared package from the desk to the buyer's order: pricing and sharing it, entering
 * address and patient, ordering, and asking a doctor for a prescription. The buyer's pages send
 * whoever lacks an address or a patient to the matching form and then back to the order. Most
 * checks compare stored people, addresses and orders before and after, because the main risk is
 * overwriting one person's data with another's. The small helpers fill in a form and submit it, so
 * a caller must already be on that form.
 */
import type { ApiName } from '@/api/catalog'
import { failNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { addressesOf } from '../../sandbox/seed/account/addresses'
import { accounts } from '../../sandbox/seed/account/users'
import { personsOf } from '../../sandbox/seed/health/family'
import { recipes } from '../../sandbox/seed/health/recipes'
import { medicineOrders, OrderId } from '../../sandbox/seed/orders/medicineOrders'
import { PackageId, packages } from '../../sandbox/seed/shop/packages'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { AgentDesk } from '../support/AgentDesk'

const PAGES = '/pages/salesManage/productLink/components'

const sent = (name: ApiName) => requestsTo(name).map(({ params }) => params)

/**
 * Copies a listed package and overrides its price and sharer; the spread stands first so that the
 * new values win. Callers put the returned id in the page query.
 */
function sharedPackage(id: number, price: number) {
  return packages().insertUnlisted({ ...packages().get(id), price, sharer_id: accounts.service.id }).id
}

async function saveAddress(app: App) {
  await app.fill('智能粘贴', '王建国 13800000002 浙江省杭州市西湖区文一路8号')
  await app.tap('粘贴并识别')
  await app.sees('浙江省 杭州市 西湖区')
  await app.tap('保存')
}

/**
 * Expects a form without a chosen sex: the first submission is meant to be refused, and the later
 * one goes through with the sex and a disease added.
 */
async function savePerson(app: App) {
  await app.fill('真实姓名：', '王建国')
  await app.fill('用药人年龄：', '66')
  await app.tap('问诊开药')
  await app.seesToast('请选择性别')
  await app.page.getByRole('radio', { name: '男', exact: true }).click()
  await app.tap('添加疾病')
  await app.fill('疾病名称', '高血压')
  await app.tap('确定')
  await app.tap('问诊开药')
}

test('a package is shared at its own price by link, poster and card', async ({ app, newApp }) => {
  await app.open('/pages/salesManage/custoService/index', { as: 'service', storage: { apiHeader: 'test' } })
  await app.sees('经理：陈晓岚')
  await app.tap('产品链接')
  await app.page.getByRole('radio', { name: '西湖店' }).click()
  await app.tap('确认选择')
  await app.tap('库存不足')
  await app.sees('查看库存')
  await app.tap('取消')
  await app.page.getByRole('listitem').filter({ hasText: '换季感冒' }).getByRole('button', { name: '选择' }).click()
  await app.tap('改价')
  // A negative price must be refused with the dialog still open, since the next price is typed
  // into the same field.
  await app.fill('一口价', '-1')
  await app.tap('确定')
  await app.seesToast('请输入一口价')
  await app.fill('一口价', '45.5')
  await app.tap('确定')

  await app.tap('点击分享')
  await app.tap('微信')
  await app.answerDevice('分享小程序到微信')
  const path = /shareProductDetails\?pharmacy_id=1&package_id=\d+&price=45.5&env_systeam=2&pharmacy_live_id=1$/
  expect(deviceCalls('wechat.shareMiniProgram')).toMatchObject([{ path: expect.stringMatching(path), preview: true }])
  for (const form of ['小程序链接', '小程序海报']) {
    await app.tap('点击分享')
    await app.tap('其他')
    await app.tap(form)
    await app.seesToast(form === '小程序链接' ? '已复制到剪贴板' : '海报生成成功')
  }
  // The Set drops repeats, so link and poster must have led to exactly two different values,
  // however many requests were sent.
  expect(new Set(sent('QrCodeMap').map(({ value }) => value)).size).toBe(2)

  const buyer = await newApp()
  // The second phone opens the query that was sent off to make the short link, so it arrives as
  // somebody who followed that link would.
  await buyer.open(`/pages/index/jumper?${String(sent('getClassSortLink')[0]?.query)}`, { as: 'newcomer' })
  await buyer.sees('换季感冒常备套餐', /45\.50/)
  // Matches a tab only while it is selected. The checks below go both ways: scrolling must select
  // the last tab, and tapping a tab must scroll to its section.
  const tab = (name: string) => buyer.page.getByRole('tab', { name, selected: true })
  await buyer.scrollToEnd()
  await expect(tab('资质')).toBeVisible()
  await buyer.page.getByRole('tab', { name: '说明书' }).click()
  await expect(buyer.text('示例药品说明书')).toBeInViewport()
  await expect(tab('说明书')).toBeVisible()
})

test('a newcomer fills in both forms and orders at the server’s price', async ({ app }) => {
  const package_id = sharedPackage(PackageId.cold, 45.5)
  // The price of 1 in the query contradicts the stored 45.5, and the order has to come out at
  // 45.5.
  await app.open(`${PAGES}/shareProductDetails`, { as: 'newcomer', query: { package_id, price: 1 } })
  await app.tap('购买')
  await saveAddress(app)
  await savePerson(app)
  await app.sees('配送至：浙江省 杭州市 西湖区 文一路8号', '包邮')
  await app.button('支付订单').dblclick()
  await app.seesToast('下单成功')
  await app.isAt('/pages/mine/myOrders/detail')
  // One entry in the array means that the double click placed one order.
  expect(sent('userConfirmOrder')).toMatchObject([{ amount: 1, medicines: [{ num: 4, quote_id: package_id }] }])
  expect(medicineOrders().rows.at(-1)).toMatchObject({ total_price: 45.5, customer_service: { name: '周小禾' } })
})

test('another name corrects the person on record, or stands for a relative or somebody new', async ({ app }) => {
  const family = () => personsOf(accounts.customer.id)
  // Object.assign returns its target, so relative is the object held in the list and not a copy,
  // and later comparisons see its current state.
  const relative = Object.assign(family()[1] ?? {}, { name: '王建国', health_json: '[{"question":"过敏史"}]' })
  Object.assign(family()[0] ?? {}, { disease: ['糖尿病'], product_link_json: '{"gms":"1"}' })
  const open = () => app.open(`${PAGES}/patientInfo`, { as: 'customer', query: { quote_id: PackageId.cold } })
  const diabetes = app.page.getByRole('checkbox', { name: '糖尿病' })
  const allergic = app.page.getByRole('radiogroup', { name: '过敏史' }).getByRole('radio', { name: '是' })
  await open()
  await app.page.getByRole('checkbox', { name: '冠心病' }).click()
  await app.fill('真实姓名：', '李秀瑛')
  await app.page.getByLabel('真实姓名：').blur()
  await app.chooseAction('更正“李秀英”的姓名')
  await app.tap('问诊开药')
  await app.seesToast('保存成功')
  // Two entries mean the correction renamed the first person instead of adding one. The disease
  // ticked on the page doesn't touch the stored disease list.
  expect(family()).toMatchObject([{ name: '李秀瑛', disease: ['糖尿病'] }, relative])
  // The answers are merged: gms was stored beforehand and must survive beside the ones added by
  // this visit.
  expect(JSON.parse(family()[0]?.product_link_json ?? '')).toMatchObject({ gms: '1', gwbs: '1', list: ['冠心病'] })

  // A deep copy is needed, because the records themselves change with later saves and would then
  // be compared with themselves.
  const before = structuredClone(family())
  await open()
  await expect(allergic).toBeChecked()
  // After the refused save the test carries on in the same form, without opening it again.
  failNext({ name: 'putFamilyMember', msg: '年龄有误' })
  await app.tap('问诊开药')
  await app.seesToast('年龄有误')
  await app.fill('真实姓名：', '王建国')
  await app.page.getByLabel('真实姓名：').blur()
  await app.chooseAction('换一位用药人')
  await app.answerModal('用药人已更换，请核对信息')
  await expect(diabetes).not.toBeChecked()
  await expect(allergic).not.toBeChecked()
  // What was typed for somebody else is not the buyer's own.
  await app.fill('用药人年龄：', '88')
  await app.fill('真实姓名：', '李秀瑛')
  await app.page.getByLabel('真实姓名：').blur()
  await app.answerModal('用药人已更换，请核对信息')
  await expect(allergic).toBeChecked()
  await expect(app.page.getByLabel('用药人年龄：')).not.toHaveValue('88')
  await app.fill('真实姓名：', '王建国')
  await app.page.getByLabel('真实姓名：').blur()
  await app.chooseAction('换一位用药人')
  await app.answerModal('用药人已更换，请核对信息')
  await expect(allergic).not.toBeChecked()
  // The same name is entered a second time. 71 has to appear, so the 88 typed earlier and never
  // saved must be forgotten.
  await expect(app.page.getByLabel('用药人年龄：')).toHaveValue('71')
  await allergic.click()
  await app.tap('问诊开药')
  await app.seesToast('保存成功')
  const answers = expect.stringContaining('"gms":"1"')
  // Built on the copy taken before, so every other field of the relative must be unchanged. The
  // birth date may be any number, because the form asks for an age.
  const updated = { ...before[1], birth_date: expect.any(Number), product_link_json: answers }
  expect(family()).toMatchObject([before[0], updated])

  await open()
  await app.fill('真实姓名：', '赵小兰')
  await app.page.getByLabel('真实姓名：').blur()
  await app.chooseAction('换一位用药人')
  await app.answerModal('用药人已更换，请核对信息')
  await app.page.getByRole('radio', { name: '女', exact: true }).click()
  await app.tap('问诊开药')
  await app.seesToast('请输入您的年龄')
  await app.fill('用药人年龄：', '35')
  await app.tap('问诊开药')
  await app.seesToast('保存成功')
  // slice(2) skips the two people already known, so exactly one person may have been added.
  expect(family().slice(2)).toMatchObject([{ name: '赵小兰', sex: '女', phone: '' }])

  // The server goes on naming 赵小兰 for the link, and would have the order prescribed for her.
  await open()
  await app.fill('真实姓名：', '李秀瑛')
  await app.page.getByLabel('真实姓名：').blur()
  await app.chooseAction('换一位用药人')
  await app.answerModal('用药人已更换，请核对信息')
  await app.tap('问诊开药')
  await app.seesToast('保存成功')
  // The new entry has the same name as the first person but an empty id_card: choosing somebody
  // new must create a fourth record even when the name is already taken.
  expect(family().slice(3)).toMatchObject([{ name: '李秀瑛', id_card: '' }])
})

test('another address is stored for the order alone, beside the own one', async ({ app }) => {
  // Copied before anything is saved, so that a changed own address shows up in the comparison at
  // the end.
  const own = structuredClone(addressesOf(accounts.customer.id))
  await app.open(`${PAGES}/confirmOrder`, {
    as: 'customer',
    query: { quote_id: PackageId.cold },
    storage: { app_push_enabled: true },
  })
  await app.sees(/配送至：浙江省 杭州市 西湖区 文三路/)
  // The notification leads away in the middle of an order. After going back, the address must
  // still be there once the page has come to rest.
  await app.tapNotification({ extras: { targetPage: '/pages/mine/myOrders/detail', query: `id=${OrderId.shipped}` } })
  await app.sees('订单待收货')
  await app.back()
  await app.isAt(`${PAGES}/confirmOrder`)
  await app.quiet()
  await app.sees(/配送至：浙江省 杭州市 西湖区 文三路/)
  await app.tap(/配送至/)
  // Saving the untouched address must add nothing: the final comparison leaves room for a single
  // new one.
  await app.tap('保存')
  await app.isAt(`${PAGES}/confirmOrder`)
  await app.tap(/配送至/)
  await saveAddress(app)
  await app.tap(/配送至：浙江省 杭州市 西湖区 文一路8号/)
  await app.fill('详细地址:', '文一路9号')
  await app.tap('保存')
  await app.sees(/文一路9号/)
  // Skips as many addresses as there were before. Since the list must equal the old ones plus this
  // one, changing 8号 to 9号 has to edit the new address and not add a second.
  const [other] = addressesOf(accounts.customer.id).slice(own.length)
  expect(addressesOf(accounts.customer.id)).toEqual([...own, other])
  expect(other).toMatchObject({ address: '文一路9号', is_default: false })
})

test('a buyer may leave the forms, is sent back to them, and asks for one prescription', async ({ app }) => {
  const package_id = sharedPackage(PackageId.pressure, 250)
  await app.open(`${PAGES}/confirmOrder`, { as: 'newcomer', query: { quote_id: package_id, package_id } })
  await app.tap('取消')
  await app.isAt(`${PAGES}/patientInfo`)
  await app.back()
  // Neither address nor patient exists yet, so paying leads first to the address form and, when
  // tapped again, to the patient form.
  await app.tap('支付订单')
  await saveAddress(app)
  await app.sees('配送至：')
  await app.tap('支付订单')
  await savePerson(app)

  // Saving the stored person again keeps the diseases.
  await app.tap('选择用药人')
  await expect(app.page.getByRole('checkbox', { name: '高血压' })).toBeChecked()
  await app.tap('问诊开药')
  await app.isAt(`${PAGES}/confirmOrder`)
  expect(personsOf(accounts.newcomer.id)).toMatchObject([{ disease: ['高血压'] }])

  await app.tap('支付订单')
  await app.seesToast('处方创建成功')
  await app.answerModal('是否允许并继续？', '允许')
  await app.back()
  // The doctor has this person's request by now.
  await app.sees('王建国 男 66岁')
  await expect(app.button('选择用药人')).toBeHidden()
  // The prescription was already requested, so paying again must open the chat for the same
  // recipe. The check on createPrescription below allows a single request in all.
  await app.tap('支付订单')
  await app.isAt('/pages/webView/index', { type: 'doctor', recipe_id: String(recipes().rows.at(-1)?.id) })
  expect(sent('createPrescription')).toMatchObject([{ product_link_id: String(package_id) }])

  await app.answerModal('是否允许并继续？', '允许')
  const chat = app.page.frameLocator('iframe').getByRole('log')
  await expect(chat).toContainText('请求中')
  // The doctor works on a page of his own beside the buyer's, which is why the buyer's page is
  // brought to the front again afterwards.
  const desk = await AgentDesk.beside(app)
  await desk.take(`请求处方 #${recipes().rows.at(-1)?.id}`, '开处方')
  // The disease entered in savePerson must reach the doctor as the chosen answer.
  await desk.sees('购买时填写的病情', '1. 线下已确诊疾病', '已选：高血压', '5. 过敏史')
  await desk.tab('处方信息')
  await desk.field('诊断').fill('高血压')
  await desk.fillSheet()
  await desk.prescribe()
  await app.page.bringToFront()
  await chat.getByRole('link', { name: '查看订单' }).click()
  await app.sees('订单待付款', '查看处方')
})
