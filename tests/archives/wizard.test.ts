/*
 * Walks through the steps by which staff make an archive or a questionnaire: package and doctor,
 * then person and address, then the health questions, and at last sharing or saving. Some tests
 * start at the trainee list to get the real stack of pages, others open one step directly with a
 * prepared target in storage. Each step passes its result on through that target, so many tests go
 * back, change something and go forward again. Held and lost answers check that nothing is sent
 * too early, stored twice or credited to the wrong person.
 */
import { ageFromIdCard } from '@/utils/idCard'
import { asRecord, asText } from '@/utils/loose'
import { splitAddress } from '@/utils/url'
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { withdrawQuestionnaire } from '../../sandbox/rest/pharmacy/packages'
import { customerIdOf } from '../../sandbox/seed/account/users'
import { archives } from '../../sandbox/seed/archives/archives'
import { ShareId, shares } from '../../sandbox/seed/archives/shares'
import { DoctorId, doctors, setDoctorsOnline } from '../../sandbox/seed/health/doctors'
import { familyMembers, PersonId, verifiedBy } from '../../sandbox/seed/health/family'
import { PharmacyId } from '../../sandbox/seed/pharmacy/pharmacies'
import { sceneCodes } from '../../sandbox/seed/sharing/sceneCodes'
import { PackageId, packageRecord, packages } from '../../sandbox/seed/shop/packages'
import type { App } from '../support/App'
import {
  answer,
  lastSent,
  newest,
  codeOf,
  leaveWebChat,
  QUESTIONNAIRE,
  section,
  tapInSection,
  tapOnCard,
  tapTwice,
  WEB_CHAT,
} from '../support/archives'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'
import { storedTarget } from '../support/orderTargets'
import { cardOf, chooseFromMenu, SUB_PAGES, tapInDialog, tick, TRAINEE_LIST } from '../support/trainees'

const COMPLAINTS = '目前有哪些疾病或不适'

/**
 * Spares a test the steps before `page` by storing what they would have left. `parts` replaces
 * pieces of that target; `{ combo: {} }` stands for an archive without products.
 */
const openStep = (app: App, page: string, parts: Parameters<typeof storedTarget>[1] = {}) =>
  app.open(`${SUB_PAGES}/${page}`, {
    as: 'assistant',
    query: { type: '建档' },
    storage: storedTarget('createRecord', parts),
  })

/**
 * Takes the whole way from the trainee list, so that the pages beneath exist for tests that go
 * back or return to the records.
 */
async function startArchive(app: App) {
  await app.open(TRAINEE_LIST, { as: 'assistant' })
  await chooseFromMenu(app, '李秀英', '建档')
  await app.isAt(`${SUB_PAGES}/archiveRecords`)
  await app.tap('建档')
}

/**
 * The name is filled in by the page itself. Waiting for it matters, because 下一步 on a form that is
 * still empty would be refused.
 */
async function passRecipientStep(app: App) {
  await expect(app.page.getByLabel('用药人名')).toHaveValue('李秀英')
  await app.tap('下一步')
}

test('staff share a package order, whose short link opens the questionnaire for the customer', async ({
  app,
  newApp,
}) => {
  await app.open(TRAINEE_LIST, { as: 'assistant' })
  await chooseFromMenu(app, '李秀英', '药品下单')
  await tapOnCard(app, '换季感冒常备套餐', '选择')
  await app.sees('孙慧', '(在线)')
  await tapInDialog(app, '下一步')

  await app.fill('智能识别', '王小明 13912345678 杭州滨江区江南大道88号')
  await app.tap('识别')
  await app.sees('浙江省 杭州市 滨江区')
  // Two taps must store the changed address once and open one next page, which the count of
  // `editViper` below confirms.
  await tapTwice(app, '下一步')

  await app.sees('浙江省 杭州市 滨江区 江南大道88号')
  expect(requestsTo('editViper')).toHaveLength(1)
  await answer(app, COMPLAINTS, '无')
  await tapTwice(app, '分享客户')
  await app.tap('分享小程序')
  await app.answerDevice('分享小程序到微信')
  await app.tap('生成短链')
  await app.answerModal('短链生成成功', '取消')
  const share = newest(shares())
  // Sharing was tapped twice, and both the mini program and the short link were used, yet all of
  // it has to rest on one share.
  expect(requestsTo('createShare')).toHaveLength(1)
  expect(share).toMatchObject({ quote_id: PackageId.cold, price: 59.9, doctor_id: DoctorId.online, health_json: null })
  expect(share).toMatchObject({ family_member_id: PersonId.self, address: { name: '王小明' }, custom_quote_set: null })
  const link = `${QUESTIONNAIRE}?table_id=${share.id}&student=301&phone_user_id=101&canModified=true&managerPhone=13900000004`
  expect(deviceCalls('wechat.shareMiniProgram')).toMatchObject([{ title: '健康信息采集表', path: link }])

  const customer = await newApp()
  // The customer arrives with nothing but the id of the scene. The jumper page has to turn it into
  // the questionnaire with the right `table_id`.
  await customer.open('/pages/index/jumper', { as: 'customer', query: { scene: sceneCodes().rows.at(-1)?.id } })
  await customer.isAt(QUESTIONNAIRE, { table_id: String(share.id) })
  await customer.sees('浙江省 杭州市 滨江区', COMPLAINTS)
})

test('a table is shared again while it is open, and a new one once the customer has used it', async ({ app }) => {
  await app.open(`${SUB_PAGES}/comboShare`, {
    as: 'assistant',
    query: { type: '下单' },
    storage: storedTarget('placeOrder'),
  })
  // Shares the table once and finds the stored row by the `table_id` in the path handed to the
  // device. The row itself is returned, so `toBe` can tell whether two shares used the same table.
  const sharedTable = async () => {
    await app.tap('分享客户')
    await app.tap('分享小程序')
    await app.answerDevice('分享小程序到微信')
    await app.tap('关闭')
    const path = asText(asRecord(deviceCalls('wechat.shareMiniProgram').at(-1)).path)
    return shares().get(splitAddress(path).query.table_id)
  }
  await answer(app, COMPLAINTS, '无')
  const first = await sharedTable()
  expect(await sharedTable()).toBe(first)

  // The table no longer equals the one being shared, so the server reports a running task.
  // Declining to cancel must leave the old share alone and offer nothing to send.
  await app.fill('其他需要告知医生的情况', '对花生过敏')
  await app.tap('分享客户')
  await app.answerModal('已存在进行中的任务,需要取消进行中的任务吗？', '取消')
  await expect(app.button('分享小程序')).toBeHidden()

  // Changing the row directly plays the part of a customer who has confirmed the table. After that
  // a new one may be made without asking.
  first.status = 'confirmed'
  const second = await sharedTable()
  expect(second.info_json).toContain('对花生过敏')
  second.status = 'confirmed'
  // Nothing was edited since the second table, but that one is used up, so the same content goes
  // into a third, running one.
  expect(await sharedTable()).toMatchObject({ status: 'running', info_json: second.info_json })
})

test('an order from another pharmacy takes another doctor, a typed person and a lower price', async ({ app }) => {
  await app.open(TRAINEE_LIST, { as: 'service' })
  await chooseFromMenu(app, '张德顺', '药品下单')
  await app.sees('滨江店')
  await tapOnCard(app, '滨江店', '选择')
  await tapOnCard(app, '血糖管理月度套餐', '选择')
  await tapInDialog(app, '更换')
  // This doctor cannot be chosen. `force` skips the check that the button can take a click, so the
  // page itself has to ignore it and keep 孙慧.
  await app.page.getByRole('radio', { name: '郑若兰' }).click({ force: true })
  await app.sees('指定医生：孙慧')
  await app.page.getByRole('radio', { name: '吴启明' }).click()
  await app.tap('下一步')

  await app.fill('智能识别', '浙江省宁波市海曙区中山西路12号，张德顺，13700000303')
  await app.tap('识别')
  await expect(app.page.getByLabel('用药人名')).toHaveValue('张德顺')
  await app.tap('下一步')
  await app.seesToast('请输入身份证号码')
  // The lower-case x at the end is a valid check character, which the field turns into a capital.
  await app.fill('身份证号', '33020319500101001x')
  await expect(app.page.getByLabel('身份证号', { exact: true })).toHaveValue('33020319500101001X')
  // The answer is an error although the person may have been stored. Adding the row by hand below
  // creates just that state.
  failNext({ name: 'postFamilyMember', status: 504, msg: '网关超时' })
  await app.tap('下一步')
  await app.seesToast('网关超时')
  // The server has added the person all the same.
  const userId = customerIdOf(Number(lastSent('postFamilyMember')?.user_id))
  familyMembers().insert({ userId, name: '张德顺', phone: '13700000303', ...verifiedBy('33020319500101001X') })
  // The second tap has to find the stored person instead of adding one again. It then fails at the
  // next request, so a third tap is needed to go on.
  failNext({ name: 'editFamilyMemberDefault', msg: '请稍后再试' })
  await app.tap('下一步')
  await app.seesToast('请稍后再试')
  await app.tap('下一步')

  await app.sees('含处方', '是否经常饮酒')
  // One row proves that the retries made no duplicate. The sex follows from the ID number, whose
  // 17th digit is 1: odd stands for male.
  expect(familyMembers().rows.filter(({ name }) => name === '张德顺')).toMatchObject([{ sex: '男', is_default: true }])
  await app.tap('修改')
  // The limit is 168.00 × 0.8 = 134.40, so 134 is just too low while 150 passes.
  await app.fill('一口价', '134')
  await tapInDialog(app, '确定')
  await app.seesToast('价格不能低于￥134.40')
  await app.fill('一口价', '150')
  await app.page.getByRole('radio', { name: '预付金 + 货到付款' }).click()
  await app.fill('预付金额', '30')
  await tapInDialog(app, '确定')
  await app.seesToast('修改成功')
  await app.sees('销售价：￥168.00', '一口价：￥150.00', '（￥30.00）预付金 + 货到付款')

  await answer(app, COMPLAINTS, '无')
  await app.tap('分享客户')
  await app.sees('生成短链')
  expect(shares().rows.at(-1)).toMatchObject({ pharmacy_id: PharmacyId.order, doctor_id: 2, price: 150, deposit: 30 })
})

test('an archive is saved as a draft, gets another person and goes to the doctor', async ({ app }) => {
  await startArchive(app)
  await app.sees('换季感冒常备套餐')
  await tapOnCard(app, '换季感冒常备套餐', '选择')
  await tapInDialog(app, '下一步')
  await passRecipientStep(app)

  await answer(app, '过敏史详情', '花粉')
  // The text beside 其他 is kept apart from the choices: the choices go into `input`, the text into
  // `ortherRep`, as the stored answer below shows.
  await app.fill('其他：', '芒果、桃')
  await app.sees(COMPLAINTS)
  // The question about complaints is still open, and even a draft needs it answered.
  await app.tap('保存草稿')
  await app.seesToast('请填写完整健康信息')
  await answer(app, COMPLAINTS, '无')
  await tapTwice(app, '保存草稿')
  await app.seesToast('草稿保存成功')

  await app.isAt(`${SUB_PAGES}/archiveRecords`)
  const archive = newest(archives())
  // The address was not touched in this run, so passing the step must not send it again.
  expect(requestsTo('editViper')).toEqual([])
  expect(requestsTo('postHealthyArchive')).toHaveLength(1)
  expect(archive.table.quotes).toEqual([{ quote_id: PackageId.cold, num: 4 }])
  expect(JSON.parse(archive.table.health_json ?? '')[0]).toMatchObject({
    input: ['有', '青霉素', '其他', '花粉'],
    ortherRep: '芒果、桃',
  })
  await expect(cardOf(app, codeOf(archive.id))).toContainText('草稿')
  await tapOnCard(app, codeOf(archive.id), '修改')
  await app.sees('330102195803120020')
  await tapInSection(app, '用药人信息', '更换')
  await app.sees('张德福')
  await tapOnCard(app, '张德福', '选择')
  await expect(section(app, '用药人信息')).toContainText('张德福')
  // The husband has no ID number, and that of the person before must not linger under his name.
  await expect(section(app, '用药人信息')).not.toContainText('身份证')
  await app.sees('是否经常饮酒')
  // Another person brings other questions. Those on pregnancy and the allergy of 李秀英 have to go.
  for (const gone of ['青霉素', '是否怀孕', '是否处于孕期']) await expect(app.text(gone)).toBeHidden()
  // The complaint was answered for 李秀英 and does not count for 张德福, so it is asked again.
  await app.tap('分享医生')
  await app.seesToast('请填写完整健康信息')
  await app.tap('删除草稿')
  await app.answerModal('确认删除吗？', '取消')
  await answer(app, COMPLAINTS, '无')
  await app.tap('分享医生')
  await app.isAt(WEB_CHAT, {
    type: 'createRecord',
    recipe_id: String(archive.id),
    seat_no: '8001',
    skill_group_id: '2',
  })
  await leaveWebChat(app)
  // The archive is now waiting for the doctor, and turning it back into a draft would take it away
  // in the middle of the review.
  await app.tap('保存草稿')
  await app.seesToast('未审核状态，不能保存草稿')
  // A refused archive is judged again. On the way back to the chat, staff leave the doctor's approval alone.
  archive.status = 'rejected'
  await app.tap('分享医生')
  await app.isAt(WEB_CHAT)
  await leaveWebChat(app)
  expect(archive.status).toBe('pending')
  // The approval is set directly in the row, as if it had come in while staff were in the chat.
  archive.status = 'approved'
  await app.tap('分享医生')
  // Going on to the chat saves nothing here, so staff are warned. Sending the archive once more
  // would put it back to `pending`, which the check below rules out.
  await app.answerModal('进入对话不会保存此处的修改', '进入对话')
  await app.isAt(WEB_CHAT)
  await leaveWebChat(app)
  expect(archive.status).toBe('approved')
  await app.tap('保存草稿')
  await app.seesToast('草稿保存成功')
  await expect(cardOf(app, codeOf(archive.id))).toContainText(/草稿[\s\S]*张德福/)
})

test('an archive without products carries nothing of a package chosen before, and the next one its new address', async ({
  app,
}) => {
  await startArchive(app)
  await tapOnCard(app, '血压管理季度套餐', '选择')
  // The package was tapped but its dialog was left, so a trace of it may remain in the target. The
  // archive without products must carry none of it.
  await tapInDialog(app, '取消')
  await app.tap('无产品建档')
  await tapInDialog(app, '下一步')
  failNext({ name: 'getBHistoryList' })
  await app.fill('收货地址', '文一路 8 号')
  await passRecipientStep(app)

  await app.isAt(`${SUB_PAGES}/noProductFiling`)
  await answer(app, COMPLAINTS, '无')
  // Nothing has been stored yet, so there is nothing to delete.
  await app.tap('删除草稿')
  await app.seesToast('请先保存草稿或分享医生')
  await app.tap('保存草稿')
  await app.sees('类型: 无产品建档')
  expect(lastSent('postHealthyArchive')).toMatchObject({ quotes: null, quote_is_rx: false, pay_method: 'cod' })
  // The key itself has to be absent; the pattern above would not notice a leftover `quote_id`.
  expect(lastSent('postHealthyArchive')).not.toHaveProperty('quote_id')

  await app.tap('建档')
  await tapOnCard(app, '换季感冒常备套餐', '选择')
  await tapInDialog(app, '下一步')
  // The address changed during the first archive is what the second one starts from.
  await expect(app.page.getByLabel('收货地址')).toHaveValue('文一路 8 号')
  // Three steps back lead straight to the list, so no page of the finished archive is left in the
  // stack.
  for (const page of [`${SUB_PAGES}/combo`, `${SUB_PAGES}/archiveRecords`, TRAINEE_LIST]) {
    await app.back()
    await app.isAt(page)
  }
})

for (const [page, noProducts] of [
  ['comboShare', false],
  ['noProductFiling', true],
] as const) {
  test(`a step back from ${page} keeps the answers, and finds what is new on record`, async ({ app }) => {
    // A locator looks for its element each time it is used, so it can be made before the page is
    // open and still works after each return to it.
    const remarks = app.page.getByLabel('其他需要告知医生的情况')
    await app.open(`${SUB_PAGES}/userInformation`, {
      as: 'assistant',
      query: { type: '建档', noProducts },
      storage: storedTarget('createRecord', noProducts ? { combo: {} } : {}),
    })
    await passRecipientStep(app)
    await answer(app, '肝功能', '异常')
    await answer(app, COMPLAINTS, '无')
    await app.fill('其他需要告知医生的情况', '对花生过敏')
    const stepBack = async () => {
      await app.back()
      await app.isAt(`${SUB_PAGES}/userInformation`)
    }
    await stepBack()
    await app.tap('下一步')
    await expect(remarks).toHaveValue('对花生过敏')
    await expect(app.page.getByLabel('肝功能').getByRole('radio', { name: '异常' })).toBeChecked()

    await stepBack()
    const person = familyMembers().get(PersonId.self)
    // Only the record changes here, in an answer that staff did not touch. Going forward again
    // must bring in the new text without undoing what staff entered.
    person.health_json = person.health_json?.replace('"芒果"', '"青霉素皮试阳性"')
    await app.tap('下一步')
    await expect(remarks).toHaveValue('对花生过敏')
    await app.tap('保存草稿')
    await app.seesToast('草稿保存成功')
    // The gaps skip two questions: index 0 is the allergies, which follow the record, and index 3
    // the liver, which keeps the answer of staff.
    const [allergies, , , liver] = JSON.parse(String(lastSent('postHealthyArchive')?.health_json))
    expect([allergies.ortherRep, liver.input]).toEqual(['青霉素皮试阳性', ['异常']])
  })
}

test('a late answer leaves a recognised person alone, who keeps the allergies on record without an ID number', async ({
  app,
}) => {
  // The customer's own person is still on the way when another one is recognised, and arrives only
  // at `release`.
  const release = holdNext({ name: 'getFamilyMemberRx' })
  await openStep(app, 'userInformation', { combo: packageRecord(packages().get(PackageId.pressure)) })
  const found = { name: '张桂英', phone: '13912345678', id_card: '33010219500312002x' }
  const { health_json, userId } = familyMembers().get(PersonId.self)
  // The later fields win: the record gets the same name, birth data and sex as the recognised
  // person, but no ID number and another phone. The match therefore cannot rest on either of those
  // two.
  const onRecord = { ...found, ...verifiedBy(found.id_card), id_card: '', phone: '13700000001', health_json, userId }
  familyMembers().insert(onRecord)
  answerNext({ name: 'autoCheck', data: found })
  await app.fill('智能识别', Object.values(found).join(' '))
  await app.tap('识别')
  await expect(app.page.getByLabel('用药人名')).toHaveValue('张桂英')
  release()
  await app.quiet()
  await app.tap('下一步')
  await app.isAt(`${SUB_PAGES}/comboShare`)
  // The new person takes the recognised details and the health answers on record. The sex comes
  // from the ID number, whose 17th digit is 2: even stands for female.
  expect(lastSent('postFamilyMember')).toMatchObject({
    ...found,
    id_card: '33010219500312002X',
    sex: '女',
    health_json,
  })
  await expect(app.page.getByLabel('其他：')).toHaveValue('芒果')
})

test("a receiver who is recognised early does not take the place of the customer's own person", async ({ app }) => {
  const release = holdNext({ name: 'getFamilyMemberRx' })
  await openStep(app, 'userInformation')
  // Unlike the text in the test before, this one holds an address and no ID number, so it
  // describes who receives the parcel.
  await app.fill('智能识别', '王小明 13912345678 杭州滨江区江南大道88号')
  await app.tap('识别')
  await expect(app.page.getByLabel('用药人名')).toHaveValue('王小明')
  release()
  // The recognised name was only a stopgap for the person. The late answer replaces it there,
  // while the receiver stays 王小明.
  await expect(app.page.getByLabel('用药人名')).toHaveValue('李秀英')
  await expect(app.page.getByLabel('收货人名')).toHaveValue('王小明')
})

test('a person whom the last page names is no longer left to the customer', async ({ app }) => {
  await openStep(app, 'userInformation')
  await tick(app, '由客户自己填写用药人信息')
  await app.tap('下一步')
  await tapInSection(app, '用药人信息', '更换')
  await tapOnCard(app, '张德福', '选择')
  // The choice was made on the last page, so the step before has to take it over and drop the tick
  // set there earlier.
  await app.back()
  await expect(app.page.getByLabel('用药人名')).toHaveValue('张德福')
})

test('a question of an unknown type is answered by text', async ({ app }) => {
  // The template is JSON text inside the answer. `scale` is a type the form has no control for,
  // and it must reach the server unchanged beside the typed text.
  const female_template = JSON.stringify({ questions: [{ question: '疼痛程度', type: 'scale' }] })
  answerNext({ name: 'healthCollect', data: { female_template } })
  await openStep(app, 'comboShare')
  await expect(app.page.getByLabel('疼痛程度')).toHaveValue('')
  await app.fill('疼痛程度', '较轻')
  await app.tap('保存草稿')
  await app.seesToast('草稿保存成功')
  expect(JSON.parse(String(lastSent('postHealthyArchive')?.info_json))).toMatchObject([
    { type: 'scale', input: '较轻' },
  ])
})

test('a customised package goes through the cart and gets a newly added person', async ({ app }) => {
  // The deposit of 70 is chosen to clash later: it exceeds the price of 60 that staff enter, so it
  // has to be lowered as well.
  Object.assign(packages().get(PackageId.cold), { pay_method: 'deposit', deposit: 70, original_price: 65 })
  await startArchive(app)
  await tapOnCard(app, '换季感冒常备套餐', '自定义套餐')
  await tapInDialog(app, '下一步')
  for (const name of ['板蓝根颗粒', '川贝枇杷糖浆', '板蓝根颗粒']) await tapOnCard(app, name, '添加')
  // Three taps on two kinds of medicine give a badge of 2.
  await expect(app.button('购物车')).toHaveText('2')
  await app.tap('购物车')
  await app.sees('清空', 'OTC')
  await expect(app.text('非药品')).toBeHidden()
  await tapOnCard(app, '板蓝根颗粒', '增加数量')
  await app.tap('下一步')

  await tapInSection(app, '用药人信息', '选择')
  await app.tap('+ 新增用药人资料')
  await app.fill('姓名：', '李小宝')
  // An age of 0 is valid for a baby and must not be taken for an empty field; the last page shows
  // it again.
  await app.fill('年龄：', '0')
  await answer(app, '性别：', '男')
  await app.fill('手机号：', '13800000021')
  // The server adds the person, but its answer gets lost.
  await app.page.route('**/user/family_member', (route) => route.fetch().then(() => route.abort()))
  // The person is stored but the page sees a broken connection. It has to find out by itself that
  // the person exists and report success, and one request in all is allowed.
  await tapTwice(app, '新增')
  await app.seesToast('新增成功')
  await tapOnCard(app, '李小宝', '选择')
  await expect(app.page.getByLabel('用药人名')).toHaveValue('李小宝')
  await app.tap('下一步')

  // Three packs at 13.90 make 41.70, and the syrup at 22.00 brings the total to 63.70. Without an
  // agreed price the fixed price starts at that total.
  await app.sees('套餐：自定义套餐', '销售价：￥63.70', '数量：×3', '数量：×1', '年龄：0')
  await expect(app.text('一口价：').locator('..')).toContainText('63.70')
  await expect(app.text('是否怀孕')).toBeHidden()
  expect(requestsTo('postFamilyMember')).toHaveLength(1)

  await app.tap('保存草稿')
  await app.seesToast('产品已更换，请重新确认一口价')
  await app.tap('修改')
  // 60 is above the lowest price of 63.70 × 0.8 = 50.96, so the refusal comes from the deposit of
  // 70 alone.
  await app.fill('一口价', '60')
  await tapInDialog(app, '确定')
  await app.seesToast('预付金需小于一口价')
  await app.fill('预付金额', '20')
  await tapInDialog(app, '确定')
  for (const page of ['userInformation', 'shoppingCart']) {
    await app.back()
    await app.isAt(`${SUB_PAGES}/${page}`)
  }
  await tapOnCard(app, '板蓝根颗粒', '增加数量')
  await app.tap('下一步')
  await expect(app.page.getByLabel('用药人名')).toHaveValue('李小宝')
  await app.tap('下一步')
  // One more pack raises the total by 13.90 to 77.60. The agreed 60 stays on display but no longer
  // counts, since it was meant for the smaller cart.
  await app.sees('销售价：￥77.60', '一口价：￥60.00')
  await app.tap('保存草稿')
  await app.seesToast('产品已更换，请重新确认一口价')
})

test('the packages stay those of one pharmacy, though staff make another current in the cart', async ({ app }) => {
  await app.open(`${SUB_PAGES}/combo`, {
    as: 'manager',
    query: { type: '建档' },
    storage: storedTarget('createRecord'),
  })
  await tapOnCard(app, '换季感冒常备套餐', '自定义套餐')
  await tapInDialog(app, '下一步')
  await app.tap('购物车')
  await app.tap(/^药店：/)
  await app.page.getByRole('radio', { name: '滨江店' }).click()
  await app.tap('确认选择')
  // The switch takes effect elsewhere, but this archive already has a pharmacy. The message tells
  // staff that its products still come from there.
  await app.answerModal('本档案的产品仍来自')
  for (const page of ['customizedPackage', 'combo']) {
    await app.back()
    await app.isAt(`${SUB_PAGES}/${page}`)
  }
  await tapInDialog(app, '取消')
  // 血 is part of a package name in both pharmacies, so the search would show 血糖管理月度套餐 if the page
  // had followed the switch.
  await app.fill('请输入套餐名称', '血')
  await app.page.keyboard.press('Enter')
  await app.sees('血压管理季度套餐')
  await expect(app.text('血糖管理月度套餐')).toBeHidden()
})

test('each person has their own sign data and answers, and nothing is sent while the questions load', async ({
  app,
}) => {
  await openStep(app, 'comboShare', { drugUser: { is_manual: true } })
  await app.sees('该健康信息表由客户自行填写')
  // Where the customer fills in the table, the questions are not needed and must not be asked for.
  expect(requestsTo('healthCollect')).toEqual([])

  const release = holdNext({ name: 'healthCollect' })
  await app.tap('更换')
  await tapOnCard(app, '李秀英', '选择')
  await app.sees('正在加载，请稍等…')
  // The person is chosen but the questions are still held back. Saving now would send an archive
  // without answers.
  await app.tap('保存草稿')
  await app.seesToast('加载中')
  release()
  await app.sees('是否处于孕期或哺乳期', '青霉素')
  await answer(app, '过敏史详情', '花粉')
  await app.fill('其他需要告知医生的情况', '对花生过敏')

  await app.tap('更换')
  await tapOnCard(app, '张德福', '选择')
  await app.sees('是否经常饮酒')
  for (const gone of ['青霉素', '身份证：', '是否怀孕']) await expect(app.text(gone)).toBeHidden()
  expect(requestsTo('postHealthyArchive')).toEqual([])

  // Coming back to 李秀英 has to restore what was typed for her, though 张德福 was shown in between with
  // answers of his own.
  await app.tap('更换')
  await tapOnCard(app, '李秀英', '选择')
  await expect(app.page.getByLabel('其他需要告知医生的情况')).toHaveValue('对花生过敏')
  await expect(app.page.getByRole('checkbox', { name: '花粉' })).toBeChecked()
})

test('when the customer is to name the person, every button shares the table', async ({ app }) => {
  await openStep(app, 'userInformation')
  await tick(app, '由客户自己填写用药人信息')
  await app.tap('下一步')
  await app.sees('客户自行填写')
  // With nobody named there is no archive to judge yet. The table goes to the customer instead,
  // and `share_doctor` records that it was meant for the doctor.
  await app.tap('分享医生')
  await app.tap('关闭')
  expect(lastSent('createShare')).toMatchObject({
    is_manual: true,
    family_member_id: 0,
    info_json: '',
    share_doctor: true,
  })
  // No person was chosen, so none may be made the customer's default.
  expect(requestsTo('editFamilyMemberDefault')).toEqual([])

  // Saving a draft also tries to share and therefore runs into the share made just before. It can
  // be cancelled like any other.
  await app.tap('保存草稿')
  await app.answerModal('已存在进行中的任务,需要取消进行中的任务吗？')
  await app.seesToast('取消成功！请重新分享')
})

test('sharing with the doctor stores one archive, however the chat turns out', async ({ app }) => {
  await openStep(app, 'comboShare', { doctor: { id: DoctorId.online } })
  await answer(app, COMPLAINTS, '无')
  // The first tap gets as far as the update and fails there. Later taps must go on with the stored
  // archive instead of posting another.
  failNext({ name: 'updateHealthRecord', msg: '请稍后再试' })
  await app.tap('分享医生')
  await app.seesToast('请稍后再试')

  // The doctor comes without a seat, so there is nowhere to open the chat. Staff get a message and
  // stay on the page.
  answerNext({ name: 'getDoctorDetail', data: { ...doctors().get(DoctorId.online), seat_no: '' } })
  await app.tap('分享医生')
  await app.answerModal('getOrderDetail接口丢失医生坐席')

  // With all doctors offline the chat falls back to customer service.
  setDoctorsOnline({ online: false })
  await app.tap('分享医生')
  await app.answerModal('暂无医生在线哦，安排客服为你服务')
  await app.isAt(WEB_CHAT, { type: 'service' })
  await leaveWebChat(app)
  // Three taps with three different outcomes have to leave one archive.
  expect(requestsTo('postHealthyArchive')).toHaveLength(1)

  await app.tap('删除草稿')
  await app.answerModal('确认删除吗？')
  await app.seesToast('删除草稿成功')

  await openStep(app, 'noProductFiling', { combo: {} })
  await answer(app, COMPLAINTS, '无')
  // Without an answer the page cannot know whether the archive exists, so it says so and offers a
  // look at the records rather than posting again.
  await loseAnswer(app, 'postHealthyArchive')
  await app.tap('分享医生')
  await app.answerModal('可能已经建档成功', '查看档案')
  await app.isAt(`${SUB_PAGES}/archiveRecords`)
  await tapOnCard(app, codeOf(newest(archives()).id), '修改')
  await app.sees('330102195803120020')
  await app.tap('分享医生')
  await app.isAt(WEB_CHAT, { type: 'createRecord', seat_no: 'null', skill_group_id: 'null' })
})

test('a lost answer to the cancelling of a table does not pass for a stored archive', async ({ app }) => {
  await openStep(app, 'comboShare')
  await answer(app, COMPLAINTS, '无')
  // The message carries the id of the running share as JSON, which is what lets the page offer to
  // cancel it.
  failNext({ name: 'postHealthyArchive', status: 400, code: 400099, msg: JSON.stringify({ id: ShareId.ofArchive }) })
  await loseAnswer(app, 'cancelLastShare')
  await app.tap('保存草稿')
  await app.answerModal('已存在进行中的任务')
  // Only the cancelling went unanswered; no archive had been accepted before it. The page must
  // report the connection and not claim that the archive may be stored.
  await app.seesToast('网络连接失败')
  await app.tap('保存草稿')
  await app.seesToast('草稿保存成功')
})

test('the trainee is named once the member record is there, which may hold no name', async ({ app }) => {
  const trainee = section(app, '学员信息')
  const release = holdNext({ name: 'getMemberDetail' })
  await openStep(app, 'comboShare')
  await app.sees(COMPLAINTS)
  // The dots mark values still on their way. Without them a slow answer would look like a member
  // with no name.
  await expect(trainee).toContainText('姓名：…手机号：…')
  release()
  await expect(trainee).toContainText('李秀英')

  // An answer of null is final, so the placeholders change to the texts for a value that does not
  // exist.
  answerNext({ name: 'getMemberDetail', data: null })
  await openStep(app, 'comboShare')
  await expect(trainee).toContainText('姓名：暂无手机号：--')
})

test('a questionnaire that failed to load is neither sent nor generated anew; a missing one can be', async ({
  app,
}) => {
  failNext({ name: 'healthCollect' })
  await openStep(app, 'comboShare')
  await app.sees('健康信息表加载失败')
  await app.tap('保存草稿')
  await app.seesToast('健康信息表加载失败')
  // A failed load does not mean that there is no questionnaire. Generating one here could replace
  // a good one, so the button must not be offered.
  await expect(app.button('重新生成')).toHaveCount(0)
  await expect(app.text('已生成')).toHaveCount(0)

  // Now the package really has none. The retry succeeds with an empty result, and only that offers
  // to generate one.
  withdrawQuestionnaire({ id: PackageId.cold })
  await app.tap('健康信息表加载失败，点击重试')
  await app.sees('暂无健康信息')
  // The load after generating is held back, to show that saving stays blocked until the new
  // questions are there.
  const release = holdNext({ name: 'healthCollect' })
  await app.tap('重新生成')
  await app.seesToast('已重新生成')
  await app.tap('保存草稿')
  await app.seesToast('加载中')
  release()
  await app.sees('已生成', COMPLAINTS)
})

test('a default doctor who is offline or missing is refused, and no earlier doctor stays', async ({ app }) => {
  // The default doctor goes offline before the step is opened, so the dialog has to refuse at 下一步
  // and not later in the chat.
  setDoctorsOnline({ id: DoctorId.online, online: false })
  await openStep(app, 'combo')
  await tapOnCard(app, '换季感冒常备套餐', '选择')
  await tapInDialog(app, '下一步')
  await app.seesToast('医生尚未上线')
  await tapInDialog(app, '取消')

  answerNext({ name: 'getDefaultDoctor', data: null })
  await tapOnCard(app, '换季感冒常备套餐', '选择')
  await tapInDialog(app, '下一步')
  await app.seesToast('未指定医生')
  await tapInDialog(app, '更换')
  // A doctor was shown in the first attempt. After an answer without one, that name must not still
  // stand in the dialog.
  await app.sees('指定医生：暂无')
  await app.tap('下一步')
  await app.seesToast('尚未选择医生')
})

test('an address that cannot be saved keeps staff on the step', async ({ app }) => {
  await openStep(app, 'userInformation')
  // The field is empty, so the button tries to paste and has to report that this failed.
  await app.tap('识别')
  await app.seesToast('粘贴失败，请重试')
  await app.fill('收货人名', '张')
  await app.tap('清除收货人名')
  await app.tap('下一步')
  await app.seesToast('请输入收货人姓名')

  await app.fill('收货人名', '张德福')
  failNext({ name: 'editViper' })
  await passRecipientStep(app)
  await app.answerModal('地址信息更新失败，请重试')
  await app.answerModal('地址更新失败')
  // The person is still made the default although the address failed. Waiting for that request
  // lets a wrong move to the next step show up before the page is checked.
  await expect.poll(() => requestsTo('editFamilyMemberDefault')).toHaveLength(1)
  await app.isAt(`${SUB_PAGES}/userInformation`)
})

test('a verified person is locked, a customer can save whom staff have edited, and nobody is added without a customer', async ({
  app,
}) => {
  const form = `${SUB_PAGES}/medicationUserInformation`
  failNext({ name: 'medicationPersonnelDetail' })
  await app.open(form, { as: 'service', query: { userId: 101, id: PersonId.self, type: '修改' } })
  await app.tap('重试')
  await app.sees('已实名用户姓名与身份证号无法修改')
  await expect(app.page.getByLabel('身份证号：')).toBeDisabled()
  await answer(app, '肝功能', '异常')
  await answer(app, '过敏史详情', '花粉')
  const self = familyMembers().get(PersonId.self)
  // The record changes while the form is open. Saving has to merge the new 头孢类 with the 花粉 of
  // staff instead of writing back the older list.
  self.health_json = self.health_json?.replace('"青霉素"', '"青霉素","头孢类"')
  await app.tap('修改')
  await app.seesToast('修改成功')
  const [allergies, , , liver] = JSON.parse(self.health_json ?? '')
  // `arrayContaining` ignores the order, because only the presence of both allergies matters.
  expect([allergies.input, liver.input]).toEqual([expect.arrayContaining(['头孢类', '花粉']), ['异常']])

  // The birthday differs from the one in the ID number typed below, 1960-01-01, so the request
  // shows which of the two was sent.
  const husband = Object.assign(familyMembers().get(PersonId.husband), { birthday: '1955-03-12' })
  await app.open(form, { as: 'service', query: { userId: 101, id: husband.id, type: '修改' } })
  const idCard = '330102196001010011'
  await app.fill('身份证号：', idCard)
  // A field of the web runtime takes a second text within 100 ms late.
  await expect(app.page.getByLabel('年龄：')).toHaveValue(String(ageFromIdCard(idCard)))
  // Clearing the ID number must also undo what was derived from it: the birthday goes back to
  // 1955-03-12.
  await app.fill('身份证号：', '')
  await app.fill('手机号：', '13800000022')
  await app.tap('修改')
  await app.seesToast('修改成功')
  expect(lastSent('putFamilyMember')).toMatchObject({ phone: '13800000022', birthday: '1955-03-12' })

  // The customer opens the same person after the edit by staff, and has to be able to save it
  // without changing anything.
  const editor = '/pages/mine/subPackages/healthRecord/familyMember/editMember'
  await app.open(editor, { as: 'customer', query: { id: husband.id } })
  await app.tap('保存')
  await app.seesToast('保存成功')

  // The link names no user, so there is no customer to whom a person could be added.
  await app.open(form, { as: 'service', query: { type: '新增' } })
  await app.tap('新增')
  await app.seesToast('用户ID不能为空')
})

test('pages that a link opens without what they need show nothing and send nothing', async ({ app }) => {
  // `params` is cut off in the middle of its JSON, and `currentStudent` is valid JSON but a list
  // instead of an object. Both have to count as absent rather than break the page.
  const query = { type: '建档', params: '{"shareId":', currentStudent: '[1]' }
  for (const page of ['userInformation', 'comboShare', 'noProductFiling', 'archiveRecords', 'acrchivePackage']) {
    await app.open(`${SUB_PAGES}/${page}`, { as: 'service', query })
    await app.sees('暂无数据')
  }
  const calls = ['getFamilyMemberRx', 'getAHistoryList', 'getHealthyArchive', 'retrieveHealthRecordDetails'] as const
  // The logs of all four calls are joined into one list, so a single stray request from one of the
  // five pages fails the test.
  expect(calls.flatMap(requestsTo)).toEqual([])
})
