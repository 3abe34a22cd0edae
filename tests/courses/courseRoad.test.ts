/*
 * Takes two apps through one course in a shared sandbox: staff send an enrolment link and a lesson
 * link, a newcomer signs up, watches and answers the quiz, and staff then look the result up. The
 * two scene ids join the halves, because the newcomer opens what staff have just shared.
 */
import { accounts } from '../../sandbox/seed/account/users'
import { LessonId } from '../../sandbox/seed/courses/courses'
import { openWatchRecord } from '../../sandbox/seed/courses/watching'
import {
  answerOutsidePage,
  chooseTab,
  ENROLLING,
  followScene,
  newestScene,
  openDesk,
  sentToWechat,
  signInWithWechat,
  startShare,
  tapOn,
} from '../support/courses'
import { expect, test } from '../support/journey'
import { cardOf, chooseFromMenu, TRAINEE_LIST } from '../support/trainees'

const LESSON = '开营课：读懂您的血压'
const { id, name } = accounts.newcomer

test('a newcomer signs up, watches and passes the quiz, and staff find all of it', async ({ app: staff, newApp }) => {
  test.slow()
  await openDesk(staff, { as: 'service', period: ENROLLING })
  await startShare(staff, undefined, 'APP招生链接（应用宝）')
  await sentToWechat(staff)
  // Must be read before the lesson is shared, because newestScene() would then give the scene of
  // the lesson.
  const enrolment = newestScene().id
  await startShare(staff, LESSON, 'APP看课链接（应用宝）')
  await staff.tap('确定')
  await sentToWechat(staff)
  const lesson = newestScene().id

  const newcomer = await newApp()
  await followScene(newcomer, enrolment)
  await signInWithWechat(newcomer, 'newcomer')
  await newcomer.tap('报名课程')
  await answerOutsidePage(newcomer, '同意并报名')
  await newcomer.sees('恭喜您，报名成功！')

  // The video plays in real time, so most of it is taken as watched.
  Object.assign(openWatchRecord(id, LessonId.opening), { progress: 66, watch_time: 66 })
  await newcomer.openLink(`cjapp://a/c/${lesson}?env_systeam=2`)
  await newcomer.tap('开始观看')
  await newcomer.tap('前往答题')
  // Picks one option for each of the two questions, both right, which staff later see as "2/2"
  // beside the paid 0.88 yuan.
  for (const answer of ['静坐五分钟', '遵医嘱继续服用'])
    await newcomer.page.getByRole('radio', { name: answer }).click()
  await newcomer.tap('提交')
  await newcomer.tap('确认提交')
  await newcomer.sees(/0\.88/)

  await tapOn(staff, LESSON, '数据')
  await expect(staff.button('观看人数')).toContainText('1人')
  await expect(staff.page.getByRole('group', { name: '答题红包金额' })).toContainText('0.88元')
  await chooseTab(staff, '参与记录')
  await chooseTab(staff, '答题正确')
  // The tab for right answers is chosen first, so the card also proves that the newcomer is filed
  // there.
  await expect(cardOf(staff, name)).toContainText('答题: 2/2')

  await staff.open(TRAINEE_LIST, { as: 'service' })
  await expect(cardOf(staff, name)).toContainText(ENROLLING)
  await chooseFromMenu(staff, name, '看课记录')
  await staff.sees(`${name}的看课记录`, LESSON)
})
