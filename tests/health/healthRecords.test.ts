/*
 * These tests cover the family members and health archives, as seen by the customer and by staff
 * acting for a customer. They change sandbox rows directly or bend single answers, then use the
 * editor, the chooser and the archive pages, and compare the screen with the stored rows. Several
 * of them put a change or a delay between opening the editor and the answer to a save, because
 * that is where data could be lost or doubled.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { ArchiveId, archives } from '../../sandbox/seed/archives/archives'
import { familyMembers, PersonId, personsOf } from '../../sandbox/seed/health/family'
import { accounts } from '../../sandbox/seed/account/users'
import { SaleCustomerId } from '../../sandbox/seed/sales/members'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'

const ROOT = '/pages/mine/subPackages/healthRecord'
const EDITOR = `${ROOT}/familyMember/editMember`
const CHOOSER = `${ROOT}/familyMember/memberManage`

/**
 * Answers such as 有 are only clear within their own question, so a radio button is looked up
 * inside its named group.
 */
const choice = (app: App, group: string, name: string) =>
  app.page.getByRole('radiogroup', { name: group }).getByRole('radio', { name })
const allergy = (app: App, name: string) =>
  app.page.getByRole('group', { name: '过敏史详情' }).getByRole('checkbox', { name })
const field = (app: App, name: string) => app.page.getByLabel(name, { exact: true })

test('a family member is added once, with what her ID number tells, and reopened locked', async ({ app }) => {
  await app.open(`${ROOT}/index`, { as: 'customer' })
  await app.sees('李秀英', '（本人）', '暂无记录')
  await app.tap('家庭成员')
  await app.tap('添加家庭成员')

  await app.fill('姓名', '张晓雨')
  await app.fill('手机号', '13800000012')
  await choice(app, '性别', '男').click()
  // The number holds the birth date 19900101, and its second last digit, 4, is even, which means
  // female. It must therefore override the 男 chosen just before. With a birthday on 1 January, the
  // age is simply this year minus 1990.
  await app.fill('身份证号', '330102199001010047')
  await expect(choice(app, '性别', '女')).toBeChecked()
  await expect(field(app, '年龄')).toHaveValue(String(new Date().getFullYear() - 1990))
  await app.sees('是否怀孕')
  await choice(app, '过敏史', '有').click()
  // A double tap must still leave the allergy ticked, which is checked once she is opened again.
  await allergy(app, '青霉素').dblclick()

  failNext({ name: 'putFamilyMember', msg: '保存繁忙' })
  await app.tap('保存')
  await app.seesToast('保存繁忙')
  const release = holdNext({ name: 'putFamilyMember' })
  // The server adds her, but its answer gets lost.
  await app.page.route('**/user/family_member/', (route) => route.fetch().then(() => route.abort()))
  // Two quick taps and a lost answer are both ways to add her twice. The app must still report
  // success.
  await app.button('保存').dblclick()
  release()
  await app.seesToast('保存成功')

  await app.tap(/张晓雨/)
  await app.sees('注：已实名用户的姓名与身份证号无法修改')
  await expect(allergy(app, '青霉素')).toBeChecked()
  await expect(field(app, '姓名')).toBeDisabled()
  // Skipping the two persons already on record must leave exactly one, which rules out a double.
  expect(personsOf(accounts.customer.id).slice(2)).toMatchObject([{ name: '张晓雨', sex: '女', relation: 1 }])
})

test('a save that is answered after the editor was left closes no other page', async ({ app }) => {
  await app.open(`${ROOT}/index`, { as: 'customer' })
  await app.tap('家庭成员')
  await app.tap(/张德福/)
  await app.fill('姓名', '张德富')
  const release = holdNext({ name: 'putFamilyMember' })
  await app.tap('保存')
  await app.back()
  await app.sees('添加家庭成员')
  // The failing reload gives proof that the late answer was handled: the retry button only appears
  // because of it. The chooser must still be the page on show afterwards.
  failNext({ name: 'familyMemberList' })
  release()
  await app.tap('重试')
  await app.sees('张德富')
  await app.isAt(CHOOSER)
})

test('unreadable sign data and a malformed ID number overwrite nothing', async ({ app }) => {
  // The stored answers are cut off in the middle, so parsing them fails. The variable is the
  // stored row itself, which lets the checks below read what the save wrote.
  const husband = Object.assign(familyMembers().get(PersonId.husband), { health_json: '[{"question":' })
  await app.open(EDITOR, { as: 'customer', query: { id: husband.id } })
  // The birth date is masked, and the second last digit, 2, would mean female. Neither may be
  // derived from it, so the age 71 and the sex 男 have to stay.
  await app.fill('身份证号', '330102********0020')
  await app.tap('保存')
  await app.seesToast('保存成功')
  expect(husband).toMatchObject({ age: 71, sex: '男' })
  expect(JSON.parse(husband.health_json)).toHaveLength(6)
})

test('the health record lists prescriptions and follows a change of the own record', async ({ app }) => {
  familyMembers().get(PersonId.self).id_card = ''
  await app.open(`${ROOT}/index`, { as: 'customer', query: { type: 2 } })
  await app.sees('待开处方', '已开处方', '已拒绝', '用药人: 李秀英')
  // Three states are listed, but only one prescription offers its details.
  await expect(app.button('处方详情')).toHaveCount(1)

  await app.tap('基本信息')
  await app.fill('姓名', '李秀兰')
  await app.tap('保存')
  await app.sees('李秀兰（本人）')
})

test("staff edit a customer's person in the staff scope", async ({ app }) => {
  const user_id = String(accounts.customer.id)
  // Two ids are given, and the customer's in user_cid has to win over 77, as the editor's address
  // shows. The address parameter is broken JSON, which must not keep the page from opening.
  await app.open(CHOOSER, { as: 'service', query: { mode: 2, user_id: 77, user_cid: user_id, address: '{broken' } })
  await app.sees('选择用药人')

  await app.tap(/张德福/)
  await app.isAt(EDITOR, { id: String(PersonId.husband), mode: '1', user_id })
  await app.fill('姓名', '张德富')
  // Meanwhile, the customer remembers an allergy.
  const husband = familyMembers().get(PersonId.husband)
  // The row changes after the editor has loaded it. Saving the new name must not write the old
  // answers back over this one.
  husband.health_json = JSON.stringify([{ field: 'allergy_history', question: '过敏史', input: ['有', '花粉'] }])
  await app.tap('保存')
  await app.sees('张德富')
  expect(JSON.parse(husband.health_json)[0].input).toEqual(['有', '花粉'])
  await expect(app.button('选择')).toHaveCount(2)
  await expect(app.button('添加家庭成员')).toBeHidden()

  await app.open(CHOOSER, { as: 'service', query: { mode: 2, user_id: SaleCustomerId.managers } })
  await app.tap('添加家庭成员')
  await app.fill('姓名', '罗长海')
  // With 17 digits the number is one short, so no age comes from it and the form asks for one. The
  // full number below supplies the age, and the same form is saved.
  await app.fill('身份证号', '33010219300312001')
  await app.fill('手机号', '13700000022')
  await app.tap('保存')
  await app.seesToast('请输入年龄')
  await app.fill('身份证号', '330102193003120013')
  await app.tap('保存')
  await expect(app.button('选择')).toHaveCount(1)
})

test('a customer pages through the archives and reads one, which only its sharer can send', async ({ app }) => {
  const shared = archives().get(ArchiveId.shared)
  // Ten copies beside the original are enough to need a second page.
  for (let copy = 0; copy < 10; copy++) archives().insert({ ...shared, code: `COPY${copy}` })
  await app.open(`${ROOT}/list`, { as: 'customer' })
  await app.sees('ID: COPY0')
  failNext({ name: 'miniProgramHealthRecordList' })
  await app.scrollToEnd()
  await app.seesToast('加载失败，请重试')
  await app.tap('重试')
  await app.text(`ID: ${shared.code}`).click()
  await app.sees('青霉素，其他（芒果）', '头晕 ，失眠', '148/92 mmHg')
  await expect(app.button('发送客户')).toBeHidden()
  // Page 2 is asked for twice, because the retry repeats the failed page and neither skips it nor
  // starts over.
  expect(requestsTo('miniProgramHealthRecordList').map(({ params }) => params.page)).toEqual(['1', '2', '2'])
})

test('the sharer sends an archive, whose id stays one value of the path', async ({ app }) => {
  const { id: _, ...shared } = archives().get(ArchiveId.shared)
  // The answer carries no id, so the link to share has to take it from the page's address.
  // Unescaped, the & in it would split off a second parameter named mode.
  answerNext({ name: 'retrieveHealthRecordDetails', data: shared })
  await app.open(`${ROOT}/detail`, { as: 'service', query: { id: '1&mode=1' } })
  await app.tap('发送客户')
  await app.tap('分享小程序')
  await expect
    .poll(() => deviceCalls('wechat.shareMiniProgram'))
    .toMatchObject([{ title: '档案详情', path: `${ROOT}/detail?id=1%26mode%3D1` }])
})
