/*
 * Drives the archive pages in a browser against the sandbox server and checks both what staff and
 * doctors see and what the server received or stored. Tests prepare their case by changing seed
 * rows or by queueing a failed, held or replaced answer, which has to happen before the tap that
 * sends the request. Afterwards they read the request log or the rows, because a toast alone does
 * not show how often or with what content something was sent.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { ArchiveId, archives } from '../../sandbox/seed/archives/archives'
import { ShareId, shares } from '../../sandbox/seed/archives/shares'
import { familyMembers, PersonId } from '../../sandbox/seed/health/family'
import { MedicineId } from '../../sandbox/seed/shop/medicines'
import { PackageId } from '../../sandbox/seed/shop/packages'
import { quoteIdOf } from '../../sandbox/seed/shop/quotes'
import { StudentId } from '../../sandbox/seed/trainees/students'
import type { App } from '../support/App'
import {
  answer,
  ARCHIVE_FORM,
  ARCHIVE_LIST,
  codeOf,
  lastSent,
  newest,
  openArchive,
  QUESTIONNAIRE,
  section,
  tapInSection,
  tapOnCard,
  tapTwice,
  WEB_CHAT,
} from '../support/archives'
import { expect, test } from '../support/journey'
import { storedTarget } from '../support/orderTargets'
import { cardOf, SUB_PAGES, tapInDialog } from '../support/trainees'
import { AgentDesk } from '../support/AgentDesk'

/**
 * Turns the seeded row into a draft and returns the code by which its card is found. It has to run
 * before the list is opened, which would otherwise show the old status.
 */
function withoutProducts() {
  Object.assign(archives().get(ArchiveId.withoutProducts), { status: 'draft' })
  return codeOf(ArchiveId.withoutProducts)
}

/**
 * Goes through the price dialog from opening to confirming, but does not wait for an outcome.
 * Callers check the toast or the next step themselves, since the dialog may refuse the price.
 */
async function setPrice(app: App, price: string) {
  await app.tap('修改')
  await app.fill('一口价', price)
  await tapInDialog(app, '确定')
}

test('a doctor approves an archive with advice, which staff then see; staff cannot review', async ({ app, newApp }) => {
  const staff = await newApp()
  await openArchive(staff, ArchiveId.pending, { type: '详情', role: '医生' })
  await staff.tap('审核')
  await staff.fill('客户健康建议：', '没问题')
  await staff.tap('通过')
  // The poll waits until the request is in the server's log. Only then does the unchanged status
  // below show that the server itself turned staff down.
  await expect.poll(() => requestsTo('doctorReviewHealthRecord')).toHaveLength(1)
  expect(archives().get(ArchiveId.pending).status).toBe('pending')

  await app.open('/pages/live/files/studentList/doctorFileManagement', { as: 'doctor' })
  await app.sees('再次审核')
  await tapOnCard(app, codeOf(ArchiveId.pending), '审核')
  await app.sees('血压管理季度套餐')
  await expect(app.page.getByLabel('其他：')).toBeDisabled()
  // This first approval carries no advice and has to stop in the page. The total of two requests
  // further down leaves room just for the staff attempt and one real approval.
  await app.tap('审核')
  await app.tap('通过')
  await app.seesToast('请输入审核意见')
  await app.fill('客户健康建议：', '按时服药，低盐饮食')
  // The request does reach the server, which stores the approval, but the page never gets the
  // answer. It must still report success, and without asking twice: with `times: 1` a repeated
  // request would pass through normally and be counted as a third.
  await app.page.route('**/audit', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await tapTwice(app, '通过')
  await app.seesToast('审核通过')
  await expect(cardOf(app, codeOf(ArchiveId.pending))).toContainText('已审核')
  expect(requestsTo('doctorReviewHealthRecord')).toHaveLength(2)

  await expect(cardOf(app, codeOf(ArchiveId.rejected))).toContainText('诊断意见：请补充近一周的血压记录')
  await tapOnCard(app, codeOf(ArchiveId.rejected), '再次审核')
  await app.tap('审核')
  await app.fill('客户健康建议：', '请补充心电图')
  // A failed refusal shows the server's own message, so the doctor learns that the archive was not
  // judged.
  failNext({ name: 'doctorReviewHealthRecord', status: 504, msg: '网关超时' })
  await app.tap('拒绝')
  await app.seesToast('网关超时')

  // The staff app from the start of the test now looks through the list, so the advice it finds
  // has travelled from the doctor's page through the server.
  await staff.open(ARCHIVE_LIST, { as: 'supervisor' })
  await staff.page.getByRole('tab', { name: '已审核' }).click()
  await expect(cardOf(staff, codeOf(ArchiveId.pending))).toContainText('诊断意见：按时服药，低盐饮食')
})

test('a doctor who approves an archive that staff have just changed is shown it first', async ({ app, newApp }) => {
  await openArchive(app, ArchiveId.pending, { type: '详情', role: '医生', as: 'doctor' })
  await app.tap('审核')
  await app.fill('客户健康建议：', '低盐饮食')

  // Staff start only after the doctor has opened the archive and typed advice, so the doctor's
  // copy is out of date by the time of the approval.
  const staff = await newApp()
  await openArchive(staff, ArchiveId.pending)
  // The ID number comes with the details of the person, so waiting for it keeps the next answer
  // from going into a form that is still loading.
  await staff.sees('330102195803120020')
  await answer(staff, '肝功能', '异常')
  await staff.tap('分享医生')
  await staff.isAt(WEB_CHAT)

  await app.tap('通过')
  await app.answerModal('该档案刚刚被修改')
  await expect(app.page.getByLabel('肝功能').getByRole('radio', { name: '异常' })).toBeChecked()
  // Nothing may be judged yet, because the doctor had not seen the changed answer. The advice
  // typed before the reload has to survive it, as the check after the next tap shows.
  expect(requestsTo('doctorReviewHealthRecord')).toEqual([])
  await app.tap('审核')
  await expect(app.page.getByLabel('客户健康建议：')).toHaveValue('低盐饮食')
  await app.tap('通过')
  await app.seesToast('审核通过')
})

test('an archive without products gets a stocked package, and needs a price for it', async ({ app }) => {
  const code = withoutProducts()
  await app.open(ARCHIVE_LIST, { as: 'supervisor' })
  await tapOnCard(app, code, '修改')
  await app.tap('选择套餐')
  await app.isAt(`${SUB_PAGES}/modifyPackage`, { phramcy_id: '1' })
  // A package that is short of stock offers 库存不足 in place of 选择. The button opens a dialog that
  // names the product at fault and leaves the archive without a package.
  await tapOnCard(app, '肠胃调理套餐', '库存不足')
  await app.sees('查看库存', '健胃消食片')
  await tapInDialog(app, '取消')
  await tapOnCard(app, '换季感冒常备套餐', '选择')

  await app.sees('套餐：换季感冒常备套餐')
  await app.quiet()
  await app.tap('保存草稿')
  await app.seesToast('一口价不能为0')
  // The lowest price is 80 % of the package price: 59.90 × 0.8 = 47.92, so 47 is refused. The
  // dialog stays open after that, which is why 50 is filled in below without tapping 修改 again.
  await setPrice(app, '47')
  await app.seesToast('价格不能低于￥47.92')
  await app.fill('一口价', '50')
  await tapInDialog(app, '确定')
  await app.tap('保存草稿')
  // `[\s\S]*` also matches line breaks, so the two texts may stand on different lines of the card.
  await expect(cardOf(app, code)).toContainText(/普通套餐[\s\S]*货到付款 50元/)
  expect(lastSent('updateHealthRecord')).toMatchObject({ quote_id: PackageId.cold, address: { name: '李秀英' } })
})

test('an archive that gets prescription medicines needs another price, and for the doctor an ID number', async ({
  app,
}) => {
  // The husband has no ID number on record. That does not matter for the draft's present package,
  // but does as soon as prescription medicines come in.
  Object.assign(archives().get(ArchiveId.draft).table, { family_member_id: PersonId.husband })
  await openArchive(app, ArchiveId.draft)
  await app.tap('选择套餐')
  await tapOnCard(app, '血压管理季度套餐', '选择')
  await app.sees('套餐：血压管理季度套餐', '张德福')
  await app.quiet()
  // Sharing with the doctor stops at the ID number, whereas the draft below gets past it and stops
  // at the price: the old one lies under 268 × 0.8 = 214.40.
  await app.tap('分享医生')
  await app.seesToast('用药人身份证不能为空')
  await app.tap('保存草稿')
  await app.seesToast('价格不能低于￥214.40')
  await setPrice(app, '220')
  // The next look-up of the person fails, and the draft has to be stored all the same.
  failNext({ name: 'medicationPersonnelDetail' })
  await app.tap('保存草稿')
  await app.seesToast('草稿保存成功')
  // One request in all shows that the two refused taps above sent nothing.
  expect(requestsTo('updateHealthRecord')).toHaveLength(1)
})

test('the cart hands a customised package to the form, which asks for its price; other changes stay', async ({
  app,
}) => {
  await openArchive(app, ArchiveId.draft)
  await answer(app, '肝功能', '异常')
  await app.tap('选择套餐')
  await tapOnCard(app, '换季感冒常备套餐', '自定义套餐')
  // Adding the same medicine twice makes one line with the number 2, not two lines: 2 × 13.90
  // gives the 27.80 on the form.
  for (const _ of [1, 2]) await tapOnCard(app, '板蓝根颗粒', '添加')
  await app.tap('购物车')
  await app.tap('下一步')

  await app.sees('套餐：自定义套餐', '销售价：￥27.80')
  await app.quiet()
  await app.tap('保存草稿')
  // A price agreed for the old package says nothing about the new products, so the form wants it
  // confirmed before it stores anything.
  await app.seesToast('产品已更换，请重新确认一口价')
  await setPrice(app, '25')
  await app.tap('保存草稿')
  await app.isAt('/pages/index/index')
  const quotes = [{ quote_id: quoteIdOf(3), num: 2 }]
  const { table } = archives().get(ArchiveId.draft)
  expect(table).toMatchObject({ custom_quote_set: true, price: 25, quotes })
  // The liver question stands at index 3. Its answer was given before the trip through the cart,
  // so finding it here shows that the cart replaced the products alone. An empty `health_json`
  // would make the parse throw and fail the test.
  expect(JSON.parse(table.health_json ?? '')[3]).toMatchObject({ question: '肝功能', input: ['异常'] })
})

test('an archive keeps its answers when staff come back to its person, and adds what is new on record', async ({
  app,
}) => {
  const self = familyMembers().get(PersonId.self)
  // The person's record gains an allergy that the stored archive does not know. Opening the
  // archive has to merge it in and tell staff which part was updated.
  self.health_json = self.health_json?.replace('"青霉素"', '"青霉素","头孢类"')
  await openArchive(app, ArchiveId.draft)
  await app.answerModal('已按用药人资料更新：过敏史')
  await answer(app, '过敏史详情', '花粉')
  // The way to another person and back would lose 花粉, given in the form just now, if choosing a
  // person simply replaced the answers by those on record.
  for (const person of ['张德福', '李秀英']) {
    await tapInSection(app, '用药人信息', '更换')
    await tapOnCard(app, person, '选择')
    await app.isAt(ARCHIVE_FORM)
    await app.quiet()
  }

  await tapInSection(app, '用药人信息', '更换')
  await tapOnCard(app, '李秀英', '修改')
  await answer(app, '过敏史详情', '海鲜')
  // The change of the person is stored, but the list then fails to reload. The archive has to
  // learn of 海鲜 even so.
  failNext({ name: 'medicationPersonnel' })
  await app.tap('修改')
  await app.seesToast('修改成功')
  await app.isAt(`${SUB_PAGES}/drugUserList`)
  await app.seesToast('获取列表失败')
  await app.back()
  await app.isAt(ARCHIVE_FORM)
  await app.tap('保存草稿')
  await app.seesToast('草稿保存成功')
  const [allergies] = JSON.parse(String(lastSent('updateHealthRecord')?.health_json))
  // The result is the union of three sources: 头孢类 from the changed record, 海鲜 from the edit of the
  // person and 花粉 from the form. The answers on record come first, the form's own last.
  expect(allergies.input).toEqual(['有', '青霉素', '头孢类', '其他', '海鲜', '花粉'])
})

test('an archive keeps its answers when staff choose its person anew after a failed load', async ({ app }) => {
  const { table } = archives().get(ArchiveId.draft)
  // The other way round from the test before: here the archive holds the additional allergy and
  // the person's record lacks it.
  table.health_json = table.health_json?.replace('"青霉素"', '"青霉素","头孢类"')
  failNext({ name: 'medicationPersonnelDetail' })
  await openArchive(app, ArchiveId.draft)
  await app.sees('部分信息加载失败')
  await tapInSection(app, '用药人信息', '更换')
  await tapOnCard(app, '李秀英', '选择')
  await app.isAt(ARCHIVE_FORM)
  await app.tap('保存草稿')
  await app.seesToast('草稿保存成功')
  const { health_json, info_json } = lastSent('updateHealthRecord') ?? {}
  // 头孢类 moves to the end because the record's own answers, 有, 青霉素 and 其他, lead and whatever the
  // archive has beyond them is appended.
  expect(JSON.parse(String(health_json))[0].input).toEqual(['有', '青霉素', '其他', '头孢类'])
  expect(info_json).toContain('148/92 mmHg')
})

test('an archive keeps its package when staff only look at a customised one', async ({ app }) => {
  await app.open(ARCHIVE_LIST, { as: 'supervisor' })
  const edit = () => tapOnCard(app, codeOf(ArchiveId.draft), '修改')
  await edit()
  await app.tap('选择套餐')
  await tapOnCard(app, '血压管理季度套餐', '自定义套餐')
  await tapOnCard(app, '板蓝根颗粒', '添加')
  // Leaving the cart by the back button is no choice, although a product was added there. Only 下一步
  // in the cart hands its products to the form.
  await app.back()
  await app.isAt(`${SUB_PAGES}/modifyPackage`)
  await app.back()
  await app.isAt(ARCHIVE_FORM)
  await app.sees('套餐：换季感冒常备套餐')
  await app.tap('保存草稿')
  await app.isAt(ARCHIVE_LIST)
  expect(lastSent('updateHealthRecord')).toMatchObject({ quote_id: PackageId.cold, custom_quote_set: false })

  // Opening the archive again shows that the abandoned cart is not picked up later either.
  await edit()
  await app.sees('套餐：换季感冒常备套餐')
})

test('an archive is found by its number and copied, and the copy deleted', async ({ app }) => {
  await app.open(ARCHIVE_LIST, { as: 'supervisor' })
  await app.tap('筛选')
  await app.choose('搜索类型', '档案编号')
  await app.fill('搜索值', codeOf(ArchiveId.shared))
  await app.tap('搜索')
  // Waiting for a single card makes sure that the filter has taken effect, so 复制 below belongs to
  // the archive searched for.
  await expect(app.page.getByRole('listitem')).toHaveCount(1)
  await tapTwice(app, '复制')
  await app.seesToast('复制成功')
  await app.sees('保存草稿')
  const { id, code = '' } = newest(archives())
  expect(JSON.parse(app.route.query.params ?? '')).toMatchObject({ shareId: id, type: '复制', role: '客服' })
  // Two quick taps may make one copy only, or staff would be left with a stray archive.
  expect(requestsTo('copyHealthRecord')).toHaveLength(1)

  await app.back()
  // The filter still holds the number of the original, which the copy does not have, so it has to
  // be reset before the copy's card can appear.
  await app.tap('筛选')
  await app.tap('重置')
  await app.tap('搜索')
  await tapOnCard(app, code, '删除')
  await app.answerModal('确认删除吗？')
  await app.seesToast('删除成功')
  await expect(cardOf(app, code)).toBeHidden()
})

test('the list of archives stands where staff left it to look at one', async ({ app }) => {
  // Sixty copies make the list long enough to scroll. The hyphen at the end of the code keeps
  // cards apart: without it `DA-2` would also be found in `DA-20`.
  for (let at = 0; at < 60; at++) archives().insert({ ...archives().get(ArchiveId.shared), code: `DA-${at}-` })
  await app.open(ARCHIVE_LIST, { as: 'supervisor' })
  // The list grows while it is scrolled, so the step is repeated until the seeded archive behind
  // the copies comes into view. The short timeout lets each failed round end quickly.
  await expect(async () => {
    await app.scrollToEnd()
    await expect(cardOf(app, codeOf(ArchiveId.shared))).toBeInViewport({ timeout: 500 })
  }).toPass()

  const card = cardOf(app, 'DA-20-')
  await card.scrollIntoViewIfNeeded()
  await app.quiet()
  // The position on the screen, not just visibility, is remembered. It is polled at the end
  // because the list may need a moment to return to its place.
  const place = await card.boundingBox()
  await tapOnCard(app, 'DA-20-', '详情')
  await app.isAt(ARCHIVE_FORM)
  await app.back()
  await app.isAt(ARCHIVE_LIST)
  await app.quiet()
  await expect.poll(() => card.boundingBox()).toEqual(place)
})

test('ordering from an archive first cancels its running share', async ({ app }) => {
  await app.open(ARCHIVE_LIST, { as: 'service' })
  const order = () => tapOnCard(app, codeOf(ArchiveId.running), '下单')
  // Code 400099 tells the page that a task is running. The message here holds no id to cancel, so
  // the page can merely report it; the second tap gets the server's own answer, and the page
  // offers to cancel.
  failNext({ name: 'filePlaceOrder', status: 400, code: 400099, msg: '任务进行中' })
  await order()
  await app.seesToast('已存在进行中的任务')
  await order()
  await app.answerModal('已存在进行中的任务,需要取消进行中的任务吗？')
  await app.seesToast('取消成功！请重新分享')
  expect(shares().get(ShareId.ofArchive).status).toBe('cancelled')

  // The third order is held so that the page can be tried while it waits. A trial click checks
  // whether the button could be clicked without doing it, and must time out because the page is
  // blocked.
  const release = holdNext({ name: 'filePlaceOrder' })
  await order()
  await expect.poll(() => requestsTo('filePlaceOrder')).toHaveLength(3)
  await expect(app.button('复制').first().click({ trial: true, timeout: 500 })).rejects.toThrow('Timeout')
  release()
  await app.isAt(QUESTIONNAIRE, {
    modeType: '1',
    newShare: '1',
    student: '301',
    canModified: 'false',
    phone_user_id: '101',
  })
  await app.sees('发送客户')
  // The questionnaire has to show the new share made from this archive, not the one cancelled
  // above.
  expect(shares().get(app.route.query.table_id).archive_id).toBe(ArchiveId.running)
})

test('the details are read-only, and lead to the record that the customer gets', async ({ app }) => {
  await openArchive(app, ArchiveId.running, { type: '详情' })
  await app.sees('（￥20.00）预付金 + 货到付款')
  // `toBeHidden` also passes while a button does not exist yet, so the text above has to be seen
  // first to prove that the page has loaded.
  for (const name of ['修改', '更换', '选择套餐']) await expect(app.button(name)).toBeHidden()
  await app.tap('分享客户')
  await app.seesToast('分享客户成功')
  await app.isAt('/pages/mine/subPackages/healthRecord/detail', { id: String(ArchiveId.running) })
})

test('a link brings neither the cart nor the address of another run into an archive', async ({ app }) => {
  // This is what another run would have left in storage: a different trainee, a different address
  // and a customised cart. The form has to take all of that from the archive instead.
  const storage = storedTarget('createRecord', {
    user: { id: StudentId.unlinked },
    address: { name: '张德顺' },
    items: [{ id: quoteIdOf(MedicineId.calcium) }],
    isCustomized: true,
  })
  await openArchive(app, ArchiveId.draft, { storage })
  await app.sees('套餐：换季感冒常备套餐', '330102195803120020')
  await app.quiet()
  await app.tap('保存草稿')
  await app.seesToast('草稿保存成功')
  expect(lastSent('updateHealthRecord')).toMatchObject({ custom_quote_set: false, address: { name: '李秀英' } })

  // The query names trainee 301 while the stored target belongs to someone else, so no archive may
  // be begun from here.
  await app.open(`${SUB_PAGES}/archiveRecords`, { as: 'service', storage, query: { currentStudent: { id: 301 } } })
  await expect(app.button('建档')).toBeDisabled()
})

// Each of these answers supplies a part of what the save sends, so the failure of a single one has
// to block it.
for (const name of ['medicationPersonnelDetail', 'comboDetail', 'getStudentDetail'] as const) {
  test(`an archive is not saved while ${name} has failed`, async ({ app }) => {
    failNext({ name })
    await openArchive(app, ArchiveId.draft)
    await app.sees('部分信息加载失败')
    await app.tap('保存草稿')
    await app.seesToast('加载失败，请重试')
    expect(requestsTo('updateHealthRecord')).toEqual([])

    await app.tap('部分信息加载失败，点击重试')
    // The retry runs in the background and an early tap may still be refused. Tapping is repeated
    // until a request with both the person and the package has gone out.
    await expect(async () => {
      await app.tap('保存草稿')
      expect(lastSent('updateHealthRecord')).toMatchObject({
        family_member_id: PersonId.self,
        quote_id: PackageId.cold,
      })
    }).toPass()
  })
}

test('the doctor of an archive is replaced, and the chat opens at the new seat', async ({ app }) => {
  // This failure meets the first attempt to change the doctor and is used up by it, so the second
  // one gets through.
  failNext({ name: 'getPharmacyInfo' })
  await openArchive(app, ArchiveId.pendingCustomised)
  await app.sees('套餐：自定义套餐', '坐席号：8001')
  const chooseOther = async () => {
    await tapInSection(app, '医生信息', '更换')
    await tapInDialog(app, '更换')
  }
  await chooseOther()
  await app.seesToast('服务器异常')
  await chooseOther()
  await app.page.getByRole('radio', { name: '吴启明' }).click()
  await app.tap('下一步')
  await app.isAt(ARCHIVE_FORM)
  await expect(section(app, '医生信息')).toContainText('内分泌科')
  await app.tap('分享医生')
  // Seat 8002 belongs to the newly chosen doctor. The old one sat at 8001, so that number here
  // would mean that the change had been lost.
  await app.isAt(WEB_CHAT, { seat_no: '8002', skill_group_id: '2' })
  expect(lastSent('updateHealthRecord')).toMatchObject({ doctor_id: 2, custom_quote_set: true, quotes: { length: 5 } })

  await app.answerModal('是否允许并继续？', '允许')
  const chat = app.page.frameLocator('iframe').getByRole('log')
  await expect(chat).toContainText('请求中')
  // The doctor's side of the chat is played at a second desk, which takes the request and approves
  // it; the log in the iframe must then follow.
  const desk = await AgentDesk.beside(app)
  await desk.take(`建档信息表 #${ArchiveId.pendingCustomised}`, '审核', '8002')
  await desk.tab('医生建议')
  await desk.tap('通过')
  await expect(chat).toContainText('建档审核通过')
  await desk.sees('副主任医师')
})

test('with a person left to the customer, deleting still deletes, even with unreadable answers', async ({ app }) => {
  // The two texts fail in different ways: `{` cannot be parsed at all, while `null` parses but
  // yields no list of questions.
  Object.assign(archives().get(ArchiveId.draft).table, { health_json: '{', info_json: 'null' })
  answerNext({ name: 'medicationPersonnelDetail', data: { is_manual: true } })
  await openArchive(app, ArchiveId.draft)
  await app.sees('该健康信息表由客户自行填写')
  await app.tap('删除草稿')
  await app.answerModal('确认删除吗？')
  await app.seesToast('删除草稿成功')
  // With such a person the other buttons share the table with the customer. Deleting must not take
  // that way.
  expect(requestsTo('shareHealthRecordToCustomer')).toEqual([])
})
