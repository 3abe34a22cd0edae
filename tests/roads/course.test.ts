/*
 * Drives one course through the browser from enrolment to payout, with staff, applicant and
 * trainee taking turns on a single Road. Staff share the enrolment link, the applicant consents
 * inside an iframe, and the lesson shared next leads to a quiz and a withdrawal of 0.88 yuan. The
 * staff handle from the first act is used again at the end, so the figures it reads depend on
 * everything done before.
 */
import { chooseTab, ENROLLING, startShare, tapOn } from '../support/courses'
import { expect, test } from '../support/journey'
import { Road, tapBack } from '../support/Road'
import { cardOf, chooseFromMenu } from '../support/trainees'

const LESSON = '开营课：读懂您的血压'
const NEWCOMER = '王建国'

test('a newcomer signs up, watches, passes the quiz and withdraws, and staff find all of it', async ({ app }) => {
  test.slow()
  const road = await Road.open(app, 'Course')

  const staff = await road.follow('Customer service')
  await staff.tap('栏目')
  await chooseTab(staff, ENROLLING)
  await startShare(staff, undefined, 'APP招生链接（应用宝）')
  await staff.answerDevice('分享网页到微信')

  const applicant = await road.follow('A newcomer opens the enrolment')
  await applicant.tap('报名课程')
  const consent = applicant.page.frameLocator('iframe')
  await consent.getByRole('button', { name: '同意并报名' }).click()
  // The click returns before the consent has been dealt with, so going back without this text
  // could leave the page too early.
  await consent.getByText('请返回上一页').waitFor()
  await tapBack(applicant)
  await applicant.sees('恭喜您，报名成功！')

  await startShare(staff, LESSON, 'APP看课链接（应用宝）')
  await staff.tap('确定')
  await staff.answerDevice('分享网页到微信')

  const trainee = await road.follow('The newcomer opens the lesson')
  await trainee.tap('开始观看')
  await trainee.sees('后可答题')
  // Playwright's click waits until the button can be pressed, so the 45 seconds cover the wait
  // announced by the text just seen.
  await trainee.button('前往答题').click({ timeout: 45_000 })
  for (const name of ['静坐五分钟', '遵医嘱继续服用']) await trainee.page.getByRole('radio', { name }).click()
  await trainee.tap('提交')
  await trainee.tap('确认提交')
  await trainee.tap('立即提现')
  await trainee.sees('栖禾健康转给您 ¥0.88')
  await trainee.answerDevice('微信确认收款')
  await trainee.seesToast('提现成功！')

  await tapOn(staff, LESSON, '数据')
  await expect(staff.button('观看人数')).toContainText('1人')
  await expect(staff.page.getByRole('group', { name: '答题红包金额' })).toContainText('0.88元')
  await chooseTab(staff, '参与记录')
  await chooseTab(staff, '答题正确')
  // Two radios were chosen in the quiz, so a fully correct result reads 2/2.
  await expect(cardOf(staff, NEWCOMER)).toContainText('答题: 2/2')

  await road.follow('Customer service finds the trainee')
  await staff.tap('学员列表')
  await expect(cardOf(staff, NEWCOMER)).toContainText(ENROLLING)
  await chooseFromMenu(staff, NEWCOMER, '看课记录')
  await staff.sees(`${NEWCOMER}的看课记录`, LESSON)
})
