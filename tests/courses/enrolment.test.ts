/*
 * Drives the app through following shared links, being bound to a staff member and signing up, and
 * through the pages near them: the course tab, the password page, the bind code and the phone
 * login. The tests change sandbox state directly, then check both what a page shows and what the
 * app has sent. Faults and held answers apply to coming requests of the given name, so they have
 * to be armed before the step that sends the request. Several checks count requests to prove that
 * something was not done twice.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { captchas } from '../../sandbox/rest/account/captcha'
import { admitApplicant, changeEnrolment, holdSignUps } from '../../sandbox/rest/courses/enrolment'
import { setDomains } from '../../sandbox/rest/sharing/shareLinks'
import { readSmsCode } from '../../sandbox/seed/account/sms'
import { accounts, userOf, userRecord } from '../../sandbox/seed/account/users'
import { signUps } from '../../sandbox/seed/courses/audience'
import { LessonId } from '../../sandbox/seed/courses/courses'
import { mapScene, SceneId } from '../../sandbox/seed/sharing/sceneCodes'
import { applications } from '../../sandbox/seed/trainees/applications'
import { StudentId, students } from '../../sandbox/seed/trainees/students'
import type { App } from '../support/App'
import { CHAT } from '../support/chat'
import {
  answerOutsidePage,
  card,
  chooseTab,
  COURSE_ROOM,
  COURSE_TAB,
  ENROLLING,
  followScene,
  LEAD_IN,
  newestScene,
  openDesk,
  RUNNING_LESSON,
  sentToWechat,
  SIGN_UP,
  signInWithWechat,
  startShare,
} from '../support/courses'
import { expect, test } from '../support/journey'
import { pickPicture } from '../support/pictures'
import { touch } from '../support/touch'

const HOME = '/pages/index/index'
const BIND_PAGE = '/pages/live/files/qhLiveRoom/bindStudent'
const LESSON = { live_id: 12, sharer_id: accounts.service.id, campPeriod: 101 }

/**
 * Reads the recorded requests anew at the moment of the call, in the order they were sent. Polls
 * therefore have to call it inside their callback, since a list taken earlier would not grow.
 */
const sent = (name: Parameters<typeof requestsTo>[0]) => requestsTo(name).map(({ params }) => params)

/**
 * Expects the profile form to be open already. The name typed here is the one that a later check
 * looks for in the stored "userinfo".
 */
async function completeProfile(app: App) {
  await pickPicture(app, '选择头像')
  await app.fill('微信昵称', '老王')
  await app.tap('完成设置')
}

test('a newcomer follows a shared lesson, is bound, and finds it under "课程"', async ({ app }) => {
  await followScene(app, SceneId.lesson)
  await signInWithWechat(app, 'newcomer')
  await app.sees(`“${RUNNING_LESSON}”`, 'ID：202')
  await app.tap(/^直播营销人员 /)
  const viewer = app.page.getByRole('dialog', { name: '图片预览' })
  await expect(viewer).toContainText('1 / 2')
  // touch() leaves the finger down and returns the function that lifts it, so the question about
  // saving has to appear during the press itself and not after it.
  const lift = await touch(viewer)
  await app.sees('是否保存图片到相册？')
  await lift()
  await app.answerModal('是否保存图片到相册？')
  await app.answerDevice('保存到相册')
  await app.seesToast('保存成功')
  await viewer.click({ position: { x: 20, y: 20 } })
  // A strict comparison with a list of one: following the link binds once, and the scene id goes
  // along as code_id.
  expect(sent('getLiveRole')).toEqual([
    { sharer_id: '5', live_id: '12', period_id: '101', code_id: `${SceneId.lesson}` },
  ])
  expect(sent('postLiveAccess')).toEqual([{ sharer_id: '5', live_id: '12', period_id: '101' }])

  // Another link, followed meanwhile, must not change the lesson.
  await app.page.evaluate(() => Object.assign(localStorage, { live_id: '21', live_campPeriod: '201' }))
  // The return to the page has to write its own ids again: live_id goes from the planted "21" back
  // to "12", and the lesson opened next is still 12 in period 101.
  await app.comeBack()
  await expect.poll(() => app.stored('live_id')).toBe('12')
  await app.tap('开始观看')
  await app.isAt(COURSE_ROOM, { id: '12', period_id: '101' })

  await app.back()
  await app.tap('返回首页')
  await chooseTab(app, '课程')
  await card(app, `课程：${RUNNING_LESSON}`).getByRole('button', { name: '进入观看' }).click()
  await app.isAt(LEAD_IN, { home_page: 'true' })
  // This second visit comes from the course tab and not from a scene, so its code_id is "0". The
  // entry may not exist yet while polling, hence the optional access.
  await expect.poll(() => sent('getLiveRole')[1]?.code_id).toBe('0')
})

// Two links times two tests make four tests. "as const" keeps the names as literals, which lets
// SceneId[name] below pass the type check.
for (const [name, path, text, query] of [
  ['lesson', LEAD_IN, `“${RUNNING_LESSON}”`, LESSON],
  ['enrolment', SIGN_UP, '"21 天稳血压训练营"', { pid: 103, sharer_id: accounts.service.id }],
] as const) {
  test(`the page of a shared ${name} takes a visitor with an expired session as a guest`, async ({ app }) => {
    await app.open(path, { as: 'newcomer', storage: { AuthorizationExpiry: '1' }, query })
    await signInWithWechat(app, 'newcomer')
    await app.isAt(path)
    await app.sees(text)
  })

  test(`an expired session ends on the page of a shared ${name}, which asks for the sign-in`, async ({ app }) => {
    await app.open('/pages/staticResources/index/index', { as: 'newcomer', storage: { AuthorizationExpiry: '1' } })
    // The new scene holds a path that leads to the jumper with the real scene id, so the link
    // passes through two lookups before it reaches the page.
    await app.openLink(`cjapp://a/c/${mapScene({ value: `pages/index/jumper?scene=${SceneId[name]}` })}`)
    await app.isAt(path)
    await signInWithWechat(app, 'newcomer')
    await app.sees(text)
    // Matching against an array also fixes its length, so the detour through the sign-in must end
    // in exactly one binding.
    await expect.poll(() => sent('getLiveRole')).toMatchObject([{ sharer_id: '5', code_id: `${SceneId[name]}` }])
  })
}

test("another employee's trainee is sent to customer service, even when the link claims a staff visit", async ({
  app,
}) => {
  // The later sharer_id replaces the one from LESSON, which makes the link come from an employee
  // who does not look after this customer.
  await app.open(LEAD_IN, { as: 'customer', query: { ...LESSON, sharer_id: accounts.assistant.id, is_admin: true } })
  await app.sees('请联系专属客服 周小禾', '客服“林小满”不是你的专属客服')
  await app.tap('联系客服')
  await app.isAt(CHAT)
})

test('the lead-in page explains a lesson that cannot be watched, and binds nobody', async ({ app }) => {
  // The functions run one by one inside the loop, because a fault armed too early could hit the
  // page of another case. The blocked student has to stay last: nothing here sets is_block back,
  // so a case after it would meet the same refusal.
  const cases: [arrange: () => unknown, text: string, query?: object][] = [
    [() => failNext({ name: 'getLiveInfo', status: 400, code: 400555 }), '该课程已过期请联系客服'],
    [() => failNext({ name: 'getLiveInfo', status: 400, code: 401106 }), '等待审核'],
    [() => failNext({ name: 'getLiveInfo', msg: '出错了' }), 'getLiveInfo接口：出错了'],
    [() => null, '暂不支持观看该课程', { live_id: LessonId.vzan, shareImage: '%{' }],
    [() => (students().get(StudentId.customer).is_block = true), '你没有观看权限'],
  ]
  for (const [arrange, text, query] of cases) {
    arrange()
    // Unloads the page of the previous case, so that its text cannot satisfy the check of the next
    // one.
    await app.page.goto('about:blank')
    await app.open(LEAD_IN, { as: 'customer', query: { ...LESSON, ...query } })
    await app.sees(text)
    await expect(app.button('开始观看')).toBeHidden()
  }
  // Checked once after the loop, which covers the five cases together: neither kind of binding
  // request may have been sent by any of them.
  expect([...sent('getLiveRole'), ...sent('postLiveAccess')]).toEqual([])
})

test('the lead-in page asks again after a failure, and at the return of a visitor who waits for review', async ({
  app,
}) => {
  failNext({ name: 'getLiveInfo', msg: '出错了' })
  await app.open(LEAD_IN, { as: 'customer', query: LESSON })
  await app.sees('getLiveInfo接口：出错了')
  // Armed before the tap, so that the retry meets the second refusal. No fault is left for the
  // request after the return, which therefore opens the lesson.
  failNext({ name: 'getLiveInfo', status: 400, code: 401106 })
  await app.tap('重试')
  await app.sees('等待审核')
  await app.comeBack()
  await app.sees('开始观看')
})

test('a shared enrolment is signed up on the outside page, and staff see it', async ({ app: staff, newApp }) => {
  // Rows without a reason are the ones that the page counts as successful, so the total has to be
  // this number plus the one new sign-up.
  const before = signUps().rows.filter(({ reason }) => !reason).length
  await openDesk(staff, { period: ENROLLING })
  await startShare(staff, undefined, 'APP招生链接（应用宝）')
  const { link } = await sentToWechat(staff)

  const customer = await newApp()
  await customer.open(HOME, { as: 'newcomer', storage: { live_scene_signUp: 1 } })
  // Opens the app by the link that the shared address carries for Android, as a phone would after
  // a tap in WeChat.
  await customer.openLink(new URL(link).searchParams.get('android_schema') ?? '')
  await customer.sees('"21 天稳血压训练营"', '每3天08:00解锁1课')
  await customer.button('报名课程').waitFor()
  await customer.comeBack()
  // Lets pending requests finish first, because a second binding that was still on its way would
  // escape the count below.
  await customer.quiet()
  expect(sent('getLiveRole'), 'a look into another app binds nobody again').toHaveLength(1)
  await customer.tap('报名课程')
  await answerOutsidePage(customer, '同意并报名')
  await customer.sees('恭喜您，报名成功！')
  expect(sent('getLiveRole')[0]).toMatchObject({ code_id: `${newestScene().id}` })

  // With the answers held, the total can be seen as "-" before its number arrives. Without the
  // hold that state could pass too quickly to be checked.
  const release = holdNext({ name: 'getColumn_period_enroll', times: 4 })
  await staff.tap('招生数据')
  const total = staff.page.getByRole('group', { name: '总报名成功人数' })
  await expect(total).toHaveText(/^-/)
  release()
  await expect(total).toContainText(`${before + 1}人`)
  await chooseTab(staff, '参与记录')
  // Row 0 is the header, so the newest sign-up is at index 1. The header also explains the extra
  // one in the row count below.
  await expect(staff.page.getByRole('row').nth(1)).toHaveText(/王建国.*陈晓岚.*成功/)
  await staff.scrollToEnd()
  await expect(staff.page.getByRole('row')).toHaveCount(signUps().rows.length + 1)
  await staff.fill('请输入内容', '没有这个人')
  await staff.tap('搜索')
  await staff.sees('暂无报名')

  await staff.tap('返回')
  await expect(staff.page.getByRole('tab', { name: ENROLLING })).toHaveAttribute('aria-selected', 'true')
})

test('without an authorization domain the page signs up by itself, or waits for review', async ({ app }) => {
  // Without this domain the sign-up stays inside the app, where the profile form takes the place
  // of the outside page.
  setDomains({ auth_domain: '' })
  failNext({ name: 'getColumPerDetail' })
  await followScene(app, SceneId.enrolment, 'newcomer')
  await app.tap('重试')
  await app.tap('报名课程')
  await app.sees('完成设置')
  // This time the details fail around the sign-up itself. The toast and the congratulation must
  // still come, because the sign-up went through.
  failNext({ name: 'getColumPerDetail' })
  await completeProfile(app)
  await app.seesToast('报名成功')
  await app.sees('恭喜您，报名成功！')
  expect(sent('postColumPer')).toEqual([{ id: '103', sharer_id: '5', code_id: `${SceneId.enrolment}` }])
  expect(await app.stored('userinfo')).toMatchObject({ nick_name: '老王' })

  // Changes the enrolment behind the open page, which has to learn of it when the visitor returns
  // and then offer the preview.
  changeEnrolment({ is_watch_live: true })
  await app.comeBack()
  await app.tap('观看预告')
  await app.isAt(COURSE_ROOM, { id: '15', fromSign: '1' })

  holdSignUps({ held: true })
  await followScene(app, SceneId.enrolment, 'wechatOnly')
  await app.tap('报名课程')
  await completeProfile(app)
  const waiting = app.page.getByRole('heading', { name: '等待审核' })
  await expect(waiting).toBeVisible()
  // Whoever follows the link again while they wait is not even bound.
  await followScene(app, SceneId.enrolment, 'wechatOnly')
  await expect(waiting).toBeVisible()
  await app.comeBack()
  await app.quiet()
  await expect(waiting).toBeVisible()

  // Takes the newest application by using the number of rows as its id, which holds as long as the
  // ids run from 1 without gaps: with three rows, the newest is id 3.
  const application = applications().get(applications().rows.length)
  application.audit_status = 'approved'
  admitApplicant(application)
  await app.comeBack()
  await app.tap('观看预告')
  await app.isAt(COURSE_ROOM)
})

test('a sign-up whose answer gets lost has succeeded all the same', async ({ app }) => {
  setDomains({ auth_domain: '' })
  await followScene(app, SceneId.enrolment, 'newcomer')
  await app.tap('报名课程')
  // The POST does reach the sandbox, which records the sign-up, but its answer is thrown away, so
  // the app sees a broken connection. Other methods pass untouched. The route has to be in place
  // before completeProfile(), whose last tap sends the request.
  await app.page.route('**/column_period_enroll/103', (route) =>
    route.request().method() === 'POST' ? route.fetch().then(() => route.abort()) : route.fallback(),
  )
  await completeProfile(app)
  await app.seesToast('报名成功')
  await app.sees('恭喜您，报名成功！')
})

test('a sign-up on the outside page that staff hold for review is not offered again', async ({ app }) => {
  holdSignUps({ held: true })
  await followScene(app, SceneId.enrolment, 'newcomer')
  await app.tap('报名课程')
  await answerOutsidePage(app, '同意并报名')
  await app.sees('等待审核')
  // The page has to know of the waiting application after the outside page closes, or the visitor
  // could apply a second time.
  await expect(app.button('报名课程')).toBeHidden()
})

test('the sign-up page binds no staff visit, and leaves an enrolment that has ended', async ({ app }) => {
  await openDesk(app, { period: ENROLLING })
  // Ends the enrolment after the desk has listed it, so the tap still works and the sign-up page
  // itself has to notice the end.
  changeEnrolment({ enroll_status: '已结束' })
  await app.tap('21 天稳血压训练营')
  await app.isAt(SIGN_UP, { isAdmin: 'true' })
  await expect.poll(() => newestScene().value).toBe('pages/live/files/liveRoom/signUp?pid=103&sharer_id=4')
  await app.answerModal('当前营期已结束')
  await app.sees('栏目列表')
  expect(sent('getLiveRole')).toEqual([])

  changeEnrolment({ enroll_status: '未开始' })
  failNext({ name: 'getLiveRole', msg: '名额已满' })
  // The sharer_id contains an ampersand on purpose. It has to travel as one value: if it were
  // pasted into a query unescaped, live_id would become 1 instead of the expected 15.
  await app.open(SIGN_UP, { as: 'newcomer', query: { pid: 103, isAdmin: true, sharer_id: '5&live_id=1' } })
  await app.seesToast('当前营期未开始')
  await app.sees('绑定失败', 'getLiveRole接口：名额已满')
  // The access request is still sent although the role request before it was refused.
  await expect
    .poll(() => sent('postLiveAccess'))
    .toEqual([{ sharer_id: '5&live_id=1', live_id: '15', period_id: '103' }])

  // Two dots are a step in a path and not a number, so the request is refused as invalid. The
  // error appears on the page, without a toast on top of it.
  await app.open(SIGN_UP, { as: 'newcomer', query: { pid: '..' } })
  await app.sees(/^getColumPerDetail接口：请求参数错误/)
  await expect(app.page.locator('uni-toast')).toBeHidden()
})

test('the course tab lists public courses for all, and on iOS own ones only with WeChat', async ({ app }) => {
  // A customer whose stored profile has no WeChat user. On iOS the app then must not even ask for
  // the customer's own lessons, which the empty list of requests proves.
  const userinfo = { ...userRecord(userOf('customer')), wechat_user_id: 0 }
  await app.open(COURSE_TAB, { as: 'customer', os: 'ios', storage: { userinfo } })
  await app.sees('认识高血压')
  await expect(app.button('投诉')).toBeHidden()
  await app.tap('课程：睡眠与健康')
  // The position counts pages from 1 and items from 0: page 2, index 0 at six per page is the
  // seventh lecture.
  await app.isAt('/pages/mine/subPackages/detailsHealthLectureHall/index', { page: '2', index: '0', page_size: '6' })
  expect(sent('appStudentLiveList')).toEqual([])

  failNext({ name: 'appStudentLiveList' })
  await app.open(COURSE_TAB, { as: 'customer' })
  await app.sees('认识高血压')
  // Of the alert and the public course, first() takes the one that stands earlier in the page.
  // Finding the failure text in it proves that the alert is above the course.
  await expect(app.page.getByRole('alert').or(card(app, '课程：认识高血压')).first()).toContainText('加载失败')
  await app.tap('加载失败，点击重试')
  await app.sees(`课程：${RUNNING_LESSON}`)

  // The feed, which is still open, asks for the same list and would use up a single answer.
  answerNext({ name: 'popularScienceCommonLive', data: null, times: Infinity })
  await app.open(COURSE_TAB)
  await app.sees('暂无课程')
})

test('a customer whom an iPhone has signed in by "客服登录" finds the lessons, not the desk', async ({ app }) => {
  await app.open(COURSE_TAB, { as: 'customer', os: 'ios', storage: { service_login: '1' } })
  await app.sees(`课程：${RUNNING_LESSON}`)
  await chooseTab(app, '首页')
  await chooseTab(app, '课程')
  await app.quiet()
  await app.sees(`课程：${RUNNING_LESSON}`)
  // Counts over both visits to the tab: switching away and back must not ask for the store again.
  expect(requestsTo('getMeStore')).toHaveLength(1)
})

test('a lesson without a period takes over none from the last lesson', async ({ app }) => {
  const lesson = { live_id: 12, sharer_id: 5, live_name: '单节课', period_id: null }
  answerNext({ name: 'appStudentLiveList', data: [lesson] })
  // The period left in storage belongs to another lesson. The lesson opened here has none, so its
  // request must leave the field out instead of sending 201.
  await app.open(COURSE_TAB, { as: 'customer', storage: { live_campPeriod: 201 } })
  await app.tap('课程：单节课')
  await app.sees('开始观看')
  expect(sent('getLiveInfo')[0]).not.toHaveProperty('period_id')
})

test('the password page signs up, copies the password and withdraws a red packet once', async ({ app }) => {
  failNext({ name: 'getLiveRole' })
  await app.open('/pages/live/files/livePassWord/index', { query: { scence: SceneId.fullChain } })
  await signInWithWechat(app, 'wechatOnly')
  await app.tap('报名未成功，点击重试')
  await app.seesToast('报名成功')
  await app.tap('复制密码')
  await app.seesToast('复制成功')
  expect(deviceCalls('clipboard.write').at(-1)).toEqual({ text: '203' })

  await app.sees('1.88元')
  await app.button('立即提现').dblclick()
  const release = holdNext({ name: 'getRedPacket' })
  await app.answerDevice('微信确认收款')
  // Clicks once more while the list is still being loaded again and the old button may remain.
  // dispatchEvent() skips the wait for a clickable button, so even a disabled one gets the event.
  // The double click and this one together may cause a single withdrawal.
  await app.button('立即提现').dispatchEvent('click')
  release()
  await app.sees('暂无待提现红包')
  expect(sent('withdrawRedPacket')).toHaveLength(1)

  const scence = mapScene({ value: 'pid=103&sharer_id=%&live_id' })
  await app.open('/pages/live/files/livePassWord/index', { as: 'newcomer', query: { scence } })
  await app.sees('202', '暂无待提现红包')
  // The one sign-up is that of the first account, so the visit with the malformed code has added
  // none, though the page still shows its password.
  expect(sent('postColumPer')).toHaveLength(1)
})

test('the password page signs up a customer without WeChat, and then asks for that', async ({ app }) => {
  const userinfo = { ...userRecord(userOf('newcomer')), union_id: '', wechat_user_id: 0 }
  await app.open('/pages/live/files/livePassWord/index', {
    as: 'newcomer',
    storage: { userinfo },
    query: { scence: SceneId.fullChain },
  })
  await app.seesToast('报名成功')
  await signInWithWechat(app, 'newcomer')
  await app.sees('202')
  // The sign-in with WeChat comes after the sign-up, and waiting here would reveal a second
  // sign-up caused by it.
  await app.quiet()
  expect(sent('postColumPer')).toHaveLength(1)
})

test('a bind code is agreed to on the outside page, which alone is heard', async ({ app }) => {
  await app.open(HOME, { as: 'newcomer', query: { bindCode: StudentId.withoutPhoneAndNickname, pharmacy_id: 1 } })
  await app.sees('健康讲堂')
  await app.comeBack()
  await app.isAt(BIND_PAGE)
  const outside = app.page.frameLocator('iframe').getByRole('button', { name: '同意绑定' })
  // Two messages that must be ignored: one comes from the outside page but has no key, the other
  // has the key but comes from the app's own window.
  await outside.evaluate(() => parent.postMessage([{ text: 'no key' }], '*'))
  await app.page.evaluate(() => window.postMessage([{ key: '666' }], '*'))
  // Hovering succeeds only while the button is visible and uncovered, so it shows that neither
  // message has closed the outside page.
  await outside.hover()
  expect(await app.stored('bindEvent')).toBeUndefined()

  await answerOutsidePage(app, '同意绑定')
  await app.seesToast('绑定成功')
})

test('a phone number is verified with a captcha and an SMS code', async ({ app }) => {
  const phone = '13700009999'
  await app.open('/pages/live/files/regPhone/index', { as: 'wechatOnly' })
  await app.tap('登录')
  await app.seesToast('请填写完整信息')
  await app.fill('手机号', phone)
  await app.tap('获取验证码')
  await app.sees('安全验证')
  // Works the captcha out from the sandbox: the newest one is the one on the screen, and its sum
  // is the expected answer.
  await app.fill('请输入计算结果', String(captchas().rows.at(-1)?.sum))
  await app.tap('确认')
  await app.seesToast('验证码已发送')
  await app.fill('验证码', readSmsCode({ phone }))
  const release = holdNext({ name: 'verifyCode' })
  // The second click falls into the time when the answer is held. The list of one request below
  // shows that it sent nothing.
  await app.button('登录').dblclick()
  await app.sees('登录中...')
  release()
  await app.seesToast('登录成功')
  await app.isAt(HOME)
  expect(sent('verifyCode')).toMatchObject([{ phone, id: 'solved-1' }])
  expect([await app.stored('token'), await app.stored('userinfo')]).toMatchObject([expect.any(String), { phone }])
})
