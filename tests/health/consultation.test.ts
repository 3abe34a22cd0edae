/*
 * These browser tests drive the app as a customer against a sandbox backend, through
 * prescriptions, paid consultations, the doctor list and reservations. A test acts through the app
 * fixture, may bend the next answer of a named request, and then checks the screen, the address,
 * the recorded requests or the stored rows. Faults are armed just before the step that triggers
 * the request, because they apply to the next one. Expected record ids and request counts rely on
 * a test finding only seeded data plus what it did itself.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { CartLineId } from '../../sandbox/seed/shop/cart'
import { consultations, reservations } from '../../sandbox/seed/health/consultations'
import { DoctorId, setDoctorsOnline } from '../../sandbox/seed/health/doctors'
import { PersonId } from '../../sandbox/seed/health/family'
import { MedicineId } from '../../sandbox/seed/shop/medicines'
import { PackageId } from '../../sandbox/seed/shop/packages'
import { quoteIdOf } from '../../sandbox/seed/shop/quotes'
import { recipes } from '../../sandbox/seed/health/recipes'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { pickPicture } from '../support/pictures'
import { touch } from '../support/touch'

const CHAT = '/pages/webView/index'
const SHEET = '/pages/order/placeOrder'

const person = (app: App, name: string) => app.page.getByRole('radio', { name })
const tick = (app: App, name: string | RegExp) => app.page.getByRole('checkbox', { name }).click()
/**
 * The page and the dialog it opens both have a button with this name, so the search is limited to
 * the dialog. Tapping by name alone is only clear while the dialog is closed.
 */
const submitButton = (app: App) => app.page.getByRole('dialog').getByRole('button', { name: '问诊开方' })

test.describe('a prescription', () => {
  test('is asked for from the purchase list', async ({ app }) => {
    await app.open('/pages/shopCart/index', { as: 'customer' })
    await app.page.getByRole('group', { name: '苯磺酸氨氯地平片' }).getByRole('checkbox').click()
    await app.sees(/总计：￥60.10/)
    await app.tap('问诊开药')
    await person(app, '张德福').getByText('张德福').click()
    // Nothing has been typed for this person yet, and the missing ID number is what stops the
    // request.
    await app.tap('问诊开方')
    await app.seesToast('含处方药，请补充身份证号')

    await person(app, '李秀英').getByText('李秀英').click()
    await app.fill('已确诊疾病', '高血压')
    // One byte over the limit is refused before any upload. The picture of exactly 2,000,000 bytes
    // further down is accepted, so the limit itself is included.
    await pickPicture(app, '添加图片', 2_000_001)
    await app.seesToast('图片大小不能大于2m')
    // The upload is answered without an error but with empty data. That must count as a failed
    // upload, not as a picture without an id.
    answerNext({ name: 'upLoadFile', data: {} })
    await pickPicture(app, '添加图片')
    await app.seesToast('上传图片失败')
    await pickPicture(app, '添加图片', 2_000_000)
    await expect(app.button('删除第1张图片')).toBeVisible()

    // Closing and reopening must keep the person, the diagnosis and the picture: nothing is
    // entered again before the request is sent.
    await app.tap('关闭')
    await app.tap('问诊开药')
    await app.tap('问诊开方')
    await app.isAt(CHAT, { type: 'doctor', member_id: String(PersonId.self), cart_ids: '1,2' })
    await app.sees('不允许')
    // The recipe is looked up by the id in the chat's address, which ties the page shown to the
    // row stored. The picture's id is given out on upload, so only its presence and number are
    // checked.
    expect(recipes().get(app.route.query.recipe_id)).toMatchObject({
      diagnosis: '高血压',
      image_ids: [expect.anything()],
      cart_ids: [CartLineId.cold, CartLineId.pressure],
    })
  })

  test('for a prescription medicine waits for the ID number of somebody on record', async ({ app }) => {
    await app.open(SHEET, { as: 'customer', query: { mid: MedicineId.pressure, qid: quoteIdOf(MedicineId.pressure) } })
    await app.tap('问诊开方')
    await expect(person(app, '李秀英')).toBeChecked()
    await person(app, '张德福').getByText('张德福').click()
    await tick(app, '冠心病')
    await submitButton(app).click()
    await app.seesToast('含处方药，请补充身份证号')

    // The ID number is added from within the open dialog. After saving, the same person must still
    // be chosen, so that the same button now goes through without another selection.
    await app.tap('编辑张德福')
    await app.fill('身份证号', '330102195503120019')
    await app.tap('保存')
    await expect(person(app, '张德福')).toBeChecked()
    await submitButton(app).click()
    await app.isAt(CHAT, { member_id: String(PersonId.husband), skill_group_id: '2' })
  })

  test('takes five proofs at most, and a person who has just been edited or added', async ({ app }) => {
    await app.open('/pages/shopCart/index', { as: 'customer' })
    await app.page.getByRole('group', { name: '苯磺酸氨氯地平片' }).getByRole('checkbox').click()
    await app.tap('问诊开药')
    for (const count of [1, 2, 3, 4, 5]) {
      await pickPicture(app, '添加图片')
      // Waiting for the delete button of each picture makes sure that one has arrived before the
      // next is picked.
      await expect(app.button(`删除第${count}张图片`)).toBeVisible()
    }
    // The button for adding goes away at five pictures and returns at four.
    await expect(app.button('添加图片')).toBeHidden()
    await app.tap('删除第1张图片')
    await app.answerModal('删除此图片？')
    await expect(app.button('添加图片')).toBeVisible()

    await app.tap('编辑张德福')
    await expect(app.page.getByLabel('姓名', { exact: true })).toHaveValue('张德福')
    await app.fill('姓名', '张德富')
    // The save itself succeeds and only the reload of the list after it fails. The user therefore
    // sees both the success and the offer to load again.
    failNext({ name: 'familyMemberList' })
    await app.tap('保存')
    await app.seesToast('保存成功')
    await app.sees('加载失败，点击重试')
    // While the list is missing, a request must be refused, since the chosen person can't be
    // confirmed.
    await app.tap('问诊开方')
    await app.seesToast('加载失败，请重试')
    await app.tap('加载失败，点击重试')
    // Nobody taps this person after the edit: saving chose him, and that choice has to survive the
    // failed reload.
    await expect(person(app, '张德富')).toBeChecked()

    await app.tap('+ 新增')
    await app.fill('姓名', '张小雨')
    await app.fill('手机号', '13800000031')
    await app.fill('年龄', '30')
    await app.page.getByRole('radio', { name: '女' }).click()
    // Holding the reload keeps the list in its loading state until release is called. Without it,
    // the tap in between could come too late to meet that state.
    const release = holdNext({ name: 'familyMemberList' })
    await app.tap('保存')
    await app.tap('问诊开方')
    await app.seesToast('加载中，请稍候')
    release()
    await expect(person(app, '张小雨')).toBeChecked()
  })

  test('for a package goes to customer service while no doctor is online', async ({ app }) => {
    setDoctorsOnline({ online: false })
    await app.open(SHEET, { as: 'customer', query: { quote_set_id: PackageId.pressure } })
    await app.tap('增加数量')
    await app.tap('问诊开方')
    await expect(person(app, '李秀英')).toBeChecked()
    await tick(app, '冠心病')
    // This box stands for the typed illness. It is not sent itself: ticking 冠心病 and typing 头晕
    // gives the diagnosis 冠心病,头晕.
    await tick(app, '其他')
    await app.fill('已确诊疾病', '头晕')
    await submitButton(app).click()
    await app.answerModal('暂无医生在线哦，安排客服为你服务')

    await app.isAt(CHAT, { type: 'service' })
    // The comparison is exact, so an additional field would fail it. The single tap on the plus
    // button makes the quantity 2.
    expect(requestsTo('createdRecipe')[0]?.params).toEqual({
      family_member_id: PersonId.self,
      diagnosis: '冠心病,头晕',
      image_ids: [],
      medicines: [{ quote_id: PackageId.pressure, num: 2, is_rx: null, is_gongyu: false }],
    })

    // What was typed stays for another try, but not for the next request, which may be for somebody else.
    await app.answerModal('是否允许并继续？', '不允许')
    await expect(app.page.getByRole('checkbox', { name: '冠心病' })).toBeChecked()
    await submitButton(app).click()
    await app.answerModal('暂无医生在线哦，安排客服为你服务')
    await app.answerModal('是否允许并继续？', '允许')
    await expect(app.page.locator('iframe')).toBeVisible()
    await app.back()
    await expect(app.page.getByRole('checkbox', { name: '冠心病' })).not.toBeChecked()
  })
})

test('a consultation is paid once a day, after a refused and a cancelled attempt', async ({ app }) => {
  await app.open('/pages/index/index', { as: 'customer' })
  await app.tap('在线问诊')
  await app.tap('咨询医生 ￥30')
  await expect(person(app, '李秀英')).toBeChecked()
  // The message of the refused request has to reach the user, joined to the app's own words in the
  // dialog.
  failNext({ name: 'payConsultingRecord', status: 400, code: 401108, msg: '账户受限' })
  await app.tap('咨询')
  await app.answerModal('支付申请失败，账户受限')
  await app.tap('咨询')
  await app.answerDevice('微信支付', '取消')
  await app.seesToast('取消支付')

  const release = holdNext({ name: 'useConsultingRecord' })
  await app.tap('咨询')
  await app.answerDevice('微信支付')
  // The request has been sent and hangs, so the waiting text can be checked without racing the
  // answer.
  await expect.poll(() => requestsTo('useConsultingRecord')).toHaveLength(1)
  await app.sees('正在与医生建立联系，请稍后')
  release()
  await app.seesToast('付费咨询成功')
  await app.isAt(CHAT, { type: 'paidConsultation', seat_no: '8001', record_id: '2' })
  expect(consultations().get(2)).toMatchObject({ is_pay: true, is_used: true })

  // Refusing the chat leaves record 2 unused by the customer, so the next try opens record 2
  // again. Once it was allowed, another try gets record 3, and no new payment is asked for.
  for (const [record_id, answer] of [
    ['2', '不允许'],
    ['2', '允许'],
    ['3', '允许'],
  ]) {
    await app.isAt(CHAT, { record_id })
    await app.answerModal('是否允许并继续？', answer)
    if (answer === '允许') await expect(app.page.locator('iframe')).toBeVisible()
    if (answer === '允许') await app.back()
    await app.tap('咨询医生')
    await app.tap('咨询')
  }
  // The three requests are the refused, the cancelled and the paid attempt. All the consultations
  // in the loop add none.
  expect(requestsTo('payConsultingRecord')).toHaveLength(3)
})

test('a consultation whose payment arrives after all is not charged again', async ({ app }) => {
  await app.open('/pages/index/consultation/index', { as: 'customer' })
  await app.tap('咨询医生 ￥30')
  await expect(person(app, '李秀英')).toBeChecked()
  await app.tap('咨询')
  await app.answerDevice('微信支付', '取消')
  await app.seesToast('取消支付')

  // The newest record is marked as paid behind the app's back, as if the cancelled payment had
  // gone through. The next tap must notice this and go straight to the chat.
  Object.assign(consultations().rows.at(-1) ?? {}, { is_pay: true })
  await app.tap('咨询')
  await app.isAt(CHAT, { type: 'paidConsultation' })
  expect(requestsTo('payConsultingRecord')).toHaveLength(1)
})

test('who pays and leaves the page is still brought to the doctor', async ({ app }) => {
  await app.open('/pages/index/index', { as: 'customer' })
  await app.tap('在线问诊')
  await app.tap('咨询医生 ￥30')
  await expect(person(app, '李秀英')).toBeChecked()
  // The answer is held back so that the customer is surely gone from the page when it arrives. The
  // app then has to ask before it opens the chat, not jump there.
  const release = holdNext({ name: 'useConsultingRecord' })
  await app.tap('咨询')
  await app.answerDevice('微信支付')
  await app.sees('正在与医生建立联系，请稍后')
  await app.back()
  await app.isAt('/pages/index/index')
  release()
  await app.answerModal('是否现在进入与医生的对话？', '进入')
  await app.isAt(CHAT, { type: 'paidConsultation', record_id: '1' })
})

test('a failed pull on the doctor list stops spinning and keeps the rows', async ({ app, page }) => {
  await app.open('/pages/index/consultation/index')
  await app.sees('孙慧')
  failNext({ name: 'getDoctorList' })
  // The finger pulls the row down by 300 and stays there until lift is called, which is what sets
  // off the refresh.
  const lift = await touch(page.getByRole('listitem', { name: '孙慧' }), 0, 300)
  await lift()
  await app.seesToast('服务器异常')
  await expect(page.locator('.uni-scroll-view-refresher')).toHaveCSS('height', '0px')
  await app.sees('孙慧')
})

test('an offline doctor takes a reservation, an online one opens a private chat', async ({ app }) => {
  const DETAIL = '/pages/index/doctor/detail'
  await app.open(DETAIL, { as: 'customer', query: { id: DoctorId.offline } })
  await app.tap('预约医师')
  await app.tap('确认')
  await app.seesToast('请输入手机号')
  // This number has ten digits and is refused as malformed, while the one with eleven passes.
  await app.fill('联系手机号', '1380000000')
  await app.tap('确认')
  await app.seesToast('请输入正确的手机号')
  await app.fill('联系手机号', '13800000001')
  await app.fill('咨询内容', '夜里睡不好')
  await app.tap('确认')
  await app.seesToast('预约成功')
  // The list must match in length too, so the two refused attempts have stored nothing.
  expect(reservations().rows).toMatchObject([{ doctor_id: DoctorId.offline, owner_id: 101, message: '夜里睡不好' }])

  await app.open(DETAIL, { as: 'customer', query: { id: DoctorId.online } })
  await app.tap('立即咨询')
  await app.isAt(CHAT, { type: 'private', seat_no: '8001' })
})
