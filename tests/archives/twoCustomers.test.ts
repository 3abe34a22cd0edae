/*
 * Lets two pieces of work for different customers overlap in one app. A notification opens a
 * second page above an unfinished one, staff make choices there, and going back has to find the
 * lower page as it was. The danger is state that both pages share, such as the chosen package,
 * doctor, person or cart, so each test makes choices on top that differ from those below. It then
 * completes or inspects the lower page and compares it with its own customer.
 */
import { toQueryString, type Query } from '@/utils/url'
import { holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { ArchiveId } from '../../sandbox/seed/archives/archives'
import { DoctorId } from '../../sandbox/seed/health/doctors'
import { familyMembers, PersonId } from '../../sandbox/seed/health/family'
import { SaleCustomerId } from '../../sandbox/seed/sales/members'
import { PackageId } from '../../sandbox/seed/shop/packages'
import { StudentId } from '../../sandbox/seed/trainees/students'
import type { App } from '../support/App'
import { answer, ARCHIVE_FORM, lastSent, section, tapInSection, tapOnCard } from '../support/archives'
import { expect, test } from '../support/journey'
import { storedTarget } from '../support/orderTargets'
import { chooseFromMenu, SUB_PAGES, tapInDialog, TRAINEE_LIST } from '../support/trainees'

const BUILDER = '/pages/salesManage/questionnaire'
const COMPLAINTS = '目前有哪些疾病或不适'

/** A tapped notification opens its page on top of the one where staff are at work. */
async function openOnTop(app: App, path: string, query: Query = {}) {
  // The tests here open the app with `app_push_enabled` already in storage. The query travels as
  // one string beside the path, and the arrival is checked so that later taps do not hit the page
  // underneath.
  await app.tapNotification({ extras: { targetPage: path, query: toQueryString(query) } })
  await app.isAt(path)
}

/**
 * Goes back one page for each path, nearest first, and waits for each arrival. Two quick steps
 * back without the wait could hide a wrong page in between.
 */
async function backTo(app: App, ...paths: string[]) {
  for (const path of paths) {
    await app.back()
    await app.isAt(path)
  }
}

test('an archive goes on for its own customer after another was begun on top', async ({ app }) => {
  await app.open(`${SUB_PAGES}/userInformation`, {
    as: 'assistant',
    query: { type: '建档' },
    storage: { app_push_enabled: true, ...storedTarget('createRecord', { doctor: { id: DoctorId.online } }) },
  })
  // The first archive must have loaded its person before the other is opened above it, or there
  // would be nothing yet to disturb.
  await expect(app.page.getByLabel('用药人名')).toHaveValue('李秀英')

  await openOnTop(app, TRAINEE_LIST)
  await chooseFromMenu(app, '张德顺', '建档')
  await app.tap('建档')
  await tapOnCard(app, '血压管理季度套餐', '选择')
  await tapInDialog(app, '更换')
  // By now another trainee, package and doctor have been chosen, and the dialog is left without
  // finishing. None of it may reach the archive below.
  await app.page.getByRole('radio', { name: '吴启明' }).click()
  await backTo(app, `${SUB_PAGES}/combo`, `${SUB_PAGES}/archiveRecords`, TRAINEE_LIST, `${SUB_PAGES}/userInformation`)

  await app.tap('下一步')
  await app.sees('套餐：换季感冒常备套餐')
  await answer(app, COMPLAINTS, '无')
  await app.tap('保存草稿')
  await app.seesToast('草稿保存成功')
  expect(lastSent('postHealthyArchive')).toMatchObject({
    student_id: StudentId.customer,
    quote_id: PackageId.cold,
    doctor_id: DoctorId.online,
    family_member_id: PersonId.self,
  })
  await expect(app.button('建档')).toBeEnabled()
})

test('a stored archive hears only the choices that were made for it', async ({ app }) => {
  // Both forms have the same path and differ only in `shareId`, so the path alone cannot tell
  // which of them a choice is meant for.
  const form = (shareId: number) => ({ params: { shareId, type: '修改', role: '客服', phone_user_id: 101 } })
  // The lower form is still waiting for its details when the upper one opens. Its late answer has
  // to fill the lower form and leave the upper one alone.
  const release = holdNext({ name: 'retrieveHealthRecordDetails' })
  await app.open(ARCHIVE_FORM, { as: 'service', query: form(ArchiveId.draft), storage: { app_push_enabled: true } })
  await expect.poll(() => requestsTo('retrieveHealthRecordDetails')).toHaveLength(1)

  await openOnTop(app, ARCHIVE_FORM, form(ArchiveId.pendingCustomised))
  await app.sees('套餐：自定义套餐')
  release()
  await app.quiet()
  await tapInSection(app, '用药人信息', '更换')
  await tapOnCard(app, '张德福', '选择')
  await expect(section(app, '用药人信息')).toContainText('张德福')
  await tapInSection(app, '医生信息', '更换')
  await tapInDialog(app, '更换')
  await app.page.getByRole('radio', { name: '吴启明' }).click()
  await app.tap('下一步')
  await expect(section(app, '医生信息')).toContainText('吴启明')
  await app.tap('选择套餐')
  await tapOnCard(app, '血压管理季度套餐', '选择')
  await app.sees('套餐：血压管理季度套餐')
  // Person, doctor and package were all changed in the upper form without saving, so the lower one
  // must send its own three values.
  await app.back()

  await app.sees('套餐：换季感冒常备套餐')
  await app.tap('保存草稿')
  await app.seesToast('草稿保存成功')
  expect(lastSent('updateHealthRecord')).toMatchObject({
    quote_id: PackageId.cold,
    doctor_id: DoctorId.online,
    family_member_id: PersonId.self,
  })
  // The lower form was opened directly, with no list beneath it, so saving ends at the start page.
  await app.isAt('/pages/index/index')
})

test('an order on behalf stays with its trainee and cart', async ({ app }) => {
  const form = `${SUB_PAGES}/placeOrderBehalf`
  await app.open(form, {
    as: 'assistant',
    query: { id: PackageId.nonDrug },
    storage: { app_push_enabled: true, ...storedTarget('nonDrug') },
  })
  await app.fill('智能识别：', '张丽 13800000011 浙江省杭州市西湖区文三路 90 号')
  await app.tap('粘贴并识别')
  await expect(app.page.getByLabel('收货人名：')).toHaveValue('张丽')

  await openOnTop(app, TRAINEE_LIST)
  await chooseFromMenu(app, '张德顺', '非药品下单')
  await app.isAt(`${SUB_PAGES}/selectProduct`)
  // The page on top had begun an order for 张德顺, which made him the latest trainee. The form below
  // must still send 李秀英 as its trainee.
  await backTo(app, TRAINEE_LIST, form)
  await expect(app.page.getByLabel('学员名称：')).toHaveValue('李秀英')
  await app.tap('代客-需客户支付并确认')
  await app.seesToast('提交成功')
  expect(requestsTo('substitutudePutOrder')).toMatchObject([{ params: { student_id: StudentId.customer } }])
})

test('a health table keeps its member while another table is made on top', async ({ app }) => {
  // This member has nobody to choose yet, so the second table would otherwise stop at the choice
  // of a person.
  familyMembers().insert({ userId: SaleCustomerId.unbound, name: '马建军', phone: '13700000023', age: 40, sex: '男' })
  // Chooses the package, then the member, then the person, and waits until the person is shown.
  // The seller's own member and the person may differ, as with 马桂兰 and 马建军.
  const begin = async (member: string, person: string) => {
    await app.page.getByRole('group', { name: '换季感冒常备套餐' }).getByRole('button', { name: '选定' }).click()
    await app.tap('我的会员')
    await tapOnCard(app, member, '选择用药人')
    await tapOnCard(app, person, '选择')
    await app.sees('用药人信息', person)
  }
  await app.open(BUILDER, { as: 'service', storage: { app_push_enabled: true } })
  await begin('李秀英', '李秀英')
  await openOnTop(app, '/pages/salesManage/index')
  await app.tap('生成订单')
  await begin('马桂兰', '马建军')
  await backTo(app, '/pages/salesManage/index', BUILDER)
  await app.sees('李秀英')
  await expect(app.text('马建军')).toBeHidden()
})
