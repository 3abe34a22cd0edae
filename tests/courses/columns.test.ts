/*
 * Drives the course desk of the staff app through whole journeys in a browser, from signing in to
 * sharing lessons and reading their figures. Each test steers pages through the app fixture, then
 * compares the screen with what the sandbox recorded: requests, device calls and scenes. Seed data
 * and share rules are changed in place, so a change has to come before the page load that is meant
 * to show it. The request and device logs add up within a test, which makes the expected counts
 * depend on the order of the steps.
 */
import { toQueryString } from '@/utils/url'
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { changeEnrolment } from '../../sandbox/rest/courses/enrolment'
import { setShareRules } from '../../sandbox/rest/courses/shares'
import { setDomains } from '../../sandbox/rest/sharing/shareLinks'
import { accounts, DEMO_PASSWORD, imUidOf, userOf } from '../../sandbox/seed/account/users'
import { lessons, periods } from '../../sandbox/seed/courses/courses'
import { beijingDate } from '../../sandbox/seed/time'
import { students } from '../../sandbox/seed/trainees/students'
import type { App } from '../support/App'
import { CHAT, chatWith, chooseChatAction, MESSAGE_TAB } from '../support/chat'
import {
  card,
  chooseTab,
  COURSE_TAB,
  DESK,
  ENROLLING,
  LEAD_IN,
  newestScene,
  openDesk,
  RUNNING_LESSON,
  sentToWechat,
  startShare,
  tapOn,
} from '../support/courses'
import { expect, test } from '../support/journey'
import { decodeQr } from '../support/pictures'
import { enterSmsCode } from '../support/sms'
import { switchPharmacy } from '../support/trainees'

/**
 * Scene value for lesson 12 of period 101, shared by account 4. Tests append what a channel adds,
 * such as pharmacy_id or env, so the order of the parameters matters.
 */
const LESSON_VALUE = 'pages/live/files/qhLiveRoom/certif?sharer_id=4&live_id=12&campPeriod=101'
/**
 * Compared as a whole: an enrolment scene names the period as pid and carries neither a lesson nor
 * a pharmacy.
 */
const ENROLMENT_VALUE = 'pages/live/files/liveRoom/signUp?pid=103&sharer_id=4'
const MARKET_LINK = 'APP看课链接（应用宝）'
const PICKER = '/pages/live/files/column/columnTrainees'

/**
 * Gives undefined while no such request has been sent, so it can be polled before the first one
 * goes out.
 */
const lastSent = (name: Parameters<typeof requestsTo>[0]) => requestsTo(name).at(-1)?.params

/** Before eight in the morning the running lesson would still be yesterday's, whose class window spans two days. */
const beginToday = () => Object.assign(lessons().get(12), { unlock_time: `${beijingDate(0)} 08:00` })

/**
 * Reads the code out of the poster's own image source, then closes the poster so that the next
 * share can start from the desk.
 */
async function posterCode(app: App) {
  const poster = app.page.getByRole('img', { name: '海报图片' }).locator('img')
  const { text } = decodeQr(await poster.getAttribute('src'))
  await app.tap('关闭')
  return text
}

/**
 * Polls because the image reaches the device some time after the sheet is answered. The log is not
 * emptied here, so a second image share in one test would satisfy the poll with the earlier
 * picture.
 */
async function pictureSharedWithSystem(app: App) {
  await app.answerDevice('系统分享')
  await expect.poll(() => deviceCalls('shareSheet.shareImage')).not.toHaveLength(0)
  return deviceCalls('shareSheet.shareImage').at(-1)?.filePath
}

/** In the chat on top, which then closes. */
async function lookAtOtherPharmacy(app: App) {
  // Noted before the switch, because leaving the course page has to bring this pharmacy back. The
  // poll waits for that before the chat closes, so the page below comes up with the old pharmacy
  // already in storage.
  const pharmacy = await app.stored('drugStoreId')
  await chooseChatAction(app, '课程')
  await switchPharmacy(app, /滨江店/)
  await app.back()
  await expect.poll(() => app.stored('drugStoreId')).toEqual(pharmacy)
  await app.back()
}

test('the manager signs in, picks a period and sets and deletes its red packet', async ({ app }) => {
  await app.open('/pages/login/index')
  await app.tap('客服登录')
  await app.tap('账号密码')
  await app.fill('账号', accounts.manager.phone)
  await app.fill('密码', DEMO_PASSWORD)
  await app.page.getByRole('checkbox').click()
  await app.tap('立即登录')
  await app.page.getByRole('radio', { name: /西湖店/ }).click()
  await app.tap('确认选择')
  await chooseTab(app, '课程')
  await app.sees(RUNNING_LESSON, '1小时5分', '新增学员数')
  await chooseTab(app, '第 9 期')
  await app.sees('慢病用药的五个误区', '未设置')

  await app.tap('红包设置')
  await app.sees('营期名称：第 9 期')
  await expect(app.button('删除红包规则')).toBeHidden()
  // One above the limit. The request still goes out, as the 20100 below shows, so the refusal
  // comes with its answer.
  await app.fill('营期红包', '201')
  await app.tap('确定')
  await app.seesToast('单个红包最多200元')
  await app.fill('营期红包', '1.5')
  await app.button('确定').dblclick()
  await app.seesToast('设置成功')
  // Amounts travel in hundredths: 201 becomes 20100 and 1.5 becomes 150. A single 150 also proves
  // that the double click saved once.
  expect(requestsTo('changePeriodManagerRedPacket').map(({ params }) => params.amount)).toEqual([20100, 150])

  // After a reload the amount has to come from a new load and not from what the page remembered.
  await app.page.reload()
  await chooseTab(app, '第 9 期')
  await app.sees('慢病用药的五个误区', /^1\.5元$/)
  await app.tap('红包设置')
  await app.tap('删除红包规则')
  await app.answerModal('确定删除红包规则？')
  await app.seesToast('已删除')
  await app.sees('未设置')
})

test('what the desk offers depends on the role, the lesson and the end of the enrolment', async ({ app }) => {
  await openDesk(app, { as: 'admin', period: ENROLLING })
  await expect(card(app, '限盐的十个小窍门').getByRole('button')).toHaveText([/预分享/, '数据'])
  // The anchors matter: without them 分享 would also match the 预分享 button that is expected above.
  await expect(app.button(/^(分享|分享招生入口|红包设置)$/)).toHaveCount(0)
  await expect(app.text('营期红包金额')).toBeHidden()

  // Ends the enrolment yesterday evening, before the desk is opened anew for the other role.
  changeEnrolment({ end_enroll_time: `${beijingDate(-1)}T21:00:00+08:00` })
  await openDesk(app, { as: 'service', period: ENROLLING })
  await app.sees('0.88元', '招生数据')
  await expect(app.button(/^(分享招生入口|红包设置)$/)).toHaveCount(0)
  await app.tap('名医连线答疑')
  await app.seesToast('暂不支持观看该课程')
  await app.tap('开营课：读懂您的血压')
  await app.isAt(LEAD_IN, { is_admin: 'true', pid: '103' })
  await app.seesToast('企微分享环境已设置')
  expect(newestScene().value).toBe('pages/live/files/qhLiveRoom/certif?sharer_id=5&live_id=15&campPeriod=103')
  // Covers the whole test, so neither the admin's visit nor the service account's asked for the
  // role.
  expect(requestsTo('getLiveRole')).toEqual([])
})

test('late answers never stand under another period', async ({ app }) => {
  await openDesk(app)
  await app.quiet()
  // Armed once the first load has gone quiet; otherwise a request of that load could use up a hold
  // meant for the next period.
  const releases = (['getBindCampPeriod', 'getPeriodManagerRedPacket'] as const).map((name) => holdNext({ name }))
  await chooseTab(app, ENROLLING)
  // Both requests for 103 must be on their way before the tab changes again, or there would be no
  // late answer to test.
  await expect.poll(() => lastSent('getPeriodManagerRedPacket')?.id).toBe('103')
  await expect.poll(() => lastSent('getBindCampPeriod')?.id).toBe('103')
  // With the answers still held, the previous period's lesson and amount must already be gone.
  await expect(app.text(RUNNING_LESSON)).toBeHidden()
  await expect(app.text('1.5元')).toBeHidden()
  await chooseTab(app, '第 9 期')
  await app.sees('慢病用药的五个误区', '未设置')

  // The listener is set up before the release, since the answer could otherwise pass before anyone
  // waits for it.
  const late = app.page.waitForResponse(/103\/bind_live/)
  releases.forEach((release) => release())
  await late
  await app.tap('红包设置')
  await app.sees('营期红包设置', '慢病用药的五个误区', '未设置')
})

test('a chat over the desk may lead to another pharmacy and back, and the chosen period stays', async ({ app }) => {
  await app.open(DESK, { as: 'manager', storage: { app_push_enabled: true } })
  await chooseTab(app, '第 9 期')
  const query = toQueryString({ channelId: imUidOf(userOf('customer')) })
  await app.tapNotification({ extras: { targetPage: CHAT, query } })
  await lookAtOtherPharmacy(app)
  await app.sees(/西湖店/, '慢病用药的五个误区', '未设置')

  // Unlike the switch made from the chat, one made on this page stays in force after going back.
  await app.tapNotification({ extras: { targetPage: '/pages/message/shareColumn' } })
  await switchPharmacy(app, /滨江店/)
  await app.back()
  await app.sees(/滨江店/, '暂无直播')
})

test('the embedded desk rests while hidden, and catches up at its next show', async ({ app }) => {
  failNext({ name: 'getCampPeriod' })
  await app.open(COURSE_TAB, { as: 'manager' })
  await app.sees('加载失败')
  await expect.poll(() => requestsTo('getLiveShareSetting')).toHaveLength(1)
  await app.comeBack()
  await app.sees(RUNNING_LESSON)
  await expect.poll(() => requestsTo('getLiveShareSetting')).toHaveLength(2)
  // Lets the second round of requests end, so that the third one counted below belongs to the next
  // show.
  await app.quiet()
  await app.comeBack()
  await expect.poll(() => requestsTo('getLiveShareSetting')).toHaveLength(3)

  await chooseTab(app, '第 9 期')
  await chooseTab(app, '我的')
  await app.quiet()
  // Changed while another tab is in front. The new period goes in at the head of the list, where a
  // desk that fell back to the first entry would select it.
  periods().rows.unshift({ id: 104, column_id: 1, name: '第 11 期' })
  Object.assign(periods().get(102), { enroll_mode: true, enroll_live_name: '护心训练营' })
  await chooseTab(app, '课程')
  await app.sees('第 11 期', '护心训练营')
  await app.quiet()
  await expect(app.page.getByRole('tab', { name: '第 9 期' })).toHaveAttribute('aria-selected', 'true')
  // The count runs from the opening, so neither the returns nor the catch-up repeated this
  // request.
  expect(requestsTo('getColumnPeriod')).toHaveLength(1)

  await chooseTab(app, '消息')
  await chatWith(app, accounts.customer.name).click()
  await lookAtOtherPharmacy(app)
  await chooseTab(app, '课程')
  await app.sees(/西湖店/, '未设置')
  await expect(app.page.getByRole('tab', { name: '第 9 期' })).toHaveAttribute('aria-selected', 'true')

  await chooseTab(app, '我的')
  await app.tap('栏目')
  await switchPharmacy(app, /滨江店/)
  await app.seesToast('该药店没有直播栏目')
  // Counted before the course tab is shown again, so the increase by one belongs to the desk
  // loading the other pharmacy.
  const loads = requestsTo('getColumnPeriod').length
  await app.tap('返回')
  await chooseTab(app, '课程')
  await app.sees(/滨江店/, '暂无直播')
  await expect.poll(() => requestsTo('getColumnPeriod')).toHaveLength(loads + 1)
})

test("after an account switch the tab keeps nothing of the previous account's desk", async ({ app }) => {
  await app.open(COURSE_TAB, { as: 'manager' })
  await app.sees('红包设置')
  await chooseTab(app, '我的')
  await app.text(/^139\*{4}/).click()
  await app.tap('切换账号')
  await app.tap('添加账号')
  await enterSmsCode(app, accounts.service.phone)
  await app.tap('确定')
  await app.seesToast('添加成功')

  await chooseTab(app, '课程')
  // One request from the manager's desk and one after the switch, so the amount checked next was
  // asked for again.
  await expect.poll(() => requestsTo('getPeriodManagerRedPacket')).toHaveLength(2)
  await app.sees(RUNNING_LESSON, '1.5元')
  await expect(app.button('红包设置')).toBeHidden()
})

test('a lesson is shared with its class window, as a link and as a poster', async ({ app }) => {
  beginToday()
  await openDesk(app)
  await app.sees('开课时间-结束时间：08:00 - 23:59')
  await startShare(app, RUNNING_LESSON, MARKET_LINK)
  // Earlier than the 08:00 start, so the end moves to 08:01, the first minute after it.
  await app.pickDate('选择结束时间', '07:00')
  await app.sees('08:01')
  await app.pickDate('选择结束时间', '21:30')
  // Too high on purpose: 150 comes down to 99, and one hour less gives the 98 expected in the
  // request.
  await app.fill('有效时间', '150')
  await app.tap('减少一小时')
  await app.button('确定').dblclick()

  const { link, title } = await sentToWechat(app)
  expect([title, decodeURIComponent(link)]).toEqual([
    RUNNING_LESSON,
    expect.stringContaining(`/a/c/${newestScene().id}?`),
  ])
  // Matching an array also compares its length, so the double click must have led to one request.
  expect(requestsTo('QrCodeMapForClass').map(({ params }) => params)).toMatchObject([
    { value: `${LESSON_VALUE}&pharmacy_id=1`, expire: 98, end_time: `${beijingDate(0)}T21:30:00+08:00`, live_id: 12 },
  ])
  await app.sees('开课时间-结束时间：08:00 - 21:30')

  await startShare(app, RUNNING_LESSON, 'APP看课二维码（市场）')
  // The next share starts from the end time saved by the previous one.
  await expect(app.button('选择结束时间：21:30')).toBeVisible()
  await app.tap('确定')
  await app.seesToast('海报生成成功')
  expect(await posterCode(app)).toBe(`https://app.qihe.invalid/open?call_code=${newestScene().id}&env_systeam=2`)

  await startShare(app, RUNNING_LESSON, 'APP专属接粉二维码')
  await app.seesToast('海报生成成功')
  expect(await posterCode(app)).toBe(`https://member.qihe.invalid/member-login?scene=${newestScene().id}&env=2`)
  // This code leads to the column and period, so its scene has no live_id.
  expect(newestScene().value).toBe('pages/index/index?sharer_id=4&column_id=1&period_id=101&pharmacy_id=1')
})

test('the mini program and the service account get a lesson, through the system sheet', async ({ app }) => {
  beginToday()
  await openDesk(app)
  await startShare(app, RUNNING_LESSON, '小程序看课链接', '其他')
  await app.tap('确定')
  await app.chooseAction('短链')
  await app.answerDevice('系统分享', '取消')
  expect(lastSent('sendClassAuth')).toMatchObject({ check_red_pack: 'true', live_id: 12, period_id: 101 })
  // The expiry is the last second of tomorrow in Beijing time, sent as a string of milliseconds.
  expect(requestsTo('getClassSortLink')[0]).toMatchObject({
    headers: { wxapp: 'wx5a4d0000000000e5', platform: '1' },
    params: { expire_time: String(Date.parse(`${beijingDate(1)}T23:59:59+08:00`)) },
  })

  await startShare(app, RUNNING_LESSON, '服务号看课分享', '其他')
  await app.tap('确定')
  expect(decodeQr(await pictureSharedWithSystem(app)).text).toContain(`scene=${newestScene().id}`)
  expect(newestScene().value).toBe(`${LESSON_VALUE}&env=2&pharmacy_id=1`)

  await startShare(app, RUNNING_LESSON, '小程序看课链接')
  await app.tap('确定')
  await app.chooseAction('二维码')
  await app.seesToast('海报生成成功')
  expect(await posterCode(app)).toContain(`scene=${newestScene().id}`)
})

test('an enrolment never takes over the window of a lesson, and both full chains wrap their link', async ({ app }) => {
  await openDesk(app, { period: ENROLLING })
  await startShare(app, '限盐的十个小窍门', '【分享全流程链接】')
  await expect(app.text('有效时间')).toBeHidden()
  await app.tap('确定')
  // The inner link is percent-encoded within the outer one, so it is decoded before the
  // comparison.
  const wrapped = decodeURIComponent((await sentToWechat(app)).link)
  expect(wrapped).toBe(`https://docs.qihe.invalid/open?to=https://member.qihe.invalid/?scene=${newestScene().id}&env=2`)
  // Here feishulink stays encoded, which keeps its own separators from splitting the scene; [^&]+
  // therefore ends right before live_id.
  expect(newestScene().value).toMatch(/^pharmacy_id=1&sharer_id=4&period_id=103&feishulink=https%3A[^&]+&live_id=16$/)

  await startShare(app, undefined, 'APP招生二维码（市场）')
  // Called for its closing step; the code itself is not compared here.
  await posterCode(app)
  expect(newestScene()).toMatchObject({ value: ENROLMENT_VALUE, expiresAt: Infinity })
  await startShare(app, undefined, '小程序招生链接')
  await app.chooseAction('短链')
  await sentToWechat(app)
  expect(lastSent('getClassSortLink')?.expire_time).toBe('0')

  // Without a document link there is nothing to wrap, so the chain falls back to the bare member
  // link.
  answerNext({ name: 'liveDocumentUrlLink', data: null })
  await startShare(app, undefined, '【全链路招生链接】')
  expect((await sentToWechat(app)).link).toBe(`https://member.qihe.invalid/?scene=${newestScene().id}&env=2`)
  expect(newestScene().value).toMatch(/^pharmacy_id=1&pid=103&sharer_id=4&env=2&live_id=15&feishulink=/)
  // Both requests stem from the lesson shared first; the enrolment shares after it added none.
  expect([requestsTo('QrCodeMapForClass').length, requestsTo('sendClassAuth').length]).toEqual([1, 1])
})

test('a share that cannot be made says why, and hands nothing on', async ({ app }) => {
  setShareRules({ funded: false, document: false, mp_send_live: false })
  await openDesk(app, { period: ENROLLING })
  await tapOn(app, '开营课：读懂您的血压', '分享')
  await app.tap('微信')
  await expect(app.page.getByRole('dialog').getByRole('button', { name: /看课|链接/ })).toHaveCount(3)
  await app.tap(MARKET_LINK)
  await app.answerModal('微信商户号余额不足！')

  setShareRules({ funded: true })
  await startShare(app, '音频课：睡前放松', MARKET_LINK)
  await app.tap('确定')
  await app.seesToast('链接生成失败')
  // Neither the refused share nor the failed one got as far as setting a class window.
  expect(requestsTo('QrCodeMapForClass')).toEqual([])

  setDomains({ app_domain: '', feishu_domain: '' })
  await startShare(app, undefined, 'APP招生二维码（市场）')
  await app.answerModal('openinstall落地页网址未配置')
  await startShare(app, undefined, '【全链路招生链接】')
  await app.answerModal('缺少飞书注册页domain')
  expect(deviceCalls('wechat.shareWebPage')).toEqual([])
})

test('a lesson goes as a card to the trainees who have not finished', async ({ app: staff, newApp }) => {
  const customer = await newApp()
  await Promise.all([openDesk(staff), customer.open(MESSAGE_TAB, { as: 'customer' })])
  await tapOn(staff, RUNNING_LESSON, '分享')
  await staff.tap('APP')
  await staff.isAt(PICKER, { name: RUNNING_LESSON, period_id: '101' })
  await staff.page.getByRole('checkbox', { name: /李秀英/ }).click()
  await staff.sees('发送 (1)')
  await chooseTab(staff, '未完播')
  // Changing the filter drops the selection, even though the trainee picked before is still
  // listed.
  await staff.sees('发送 (0)', '昵称：李秀英')
  await staff.page.getByRole('checkbox', { name: '全选' }).click()
  // The expected number follows the seed but stops at ten: 14 unfinished trainees would give 发送
  // (10), and 6 would give 发送 (6).
  const unfinished = students().rows.filter((row) => row.period_id === 101 && !row.period_complete)
  await staff.button(`发送 (${Math.min(unfinished.length, 10)})`).dblclick()
  await staff.seesToast('已生成分享信息')
  await staff.isAt(MESSAGE_TAB)
  expect(requestsTo('wukongMessageBroadcast')).toHaveLength(1)

  await chatWith(customer, accounts.manager.name).click()
  await customer.tap(`[课程分享] ${RUNNING_LESSON}`)
  await customer.isAt(LEAD_IN)
})

test('a card that takes long leaves the manager on the page opened meanwhile', async ({ app }) => {
  await openDesk(app)
  await tapOn(app, RUNNING_LESSON, '分享')
  await app.tap('APP')
  await app.page.getByRole('checkbox', { name: /李秀英/ }).click()
  const release = holdNext({ name: 'wukongMessageBroadcast' })
  await app.tap('发送 (1)')
  // The picker closes while the broadcast is still held, which leaves time to open another page.
  await app.isAt('/pages/live/files/column/index')
  await tapOn(app, RUNNING_LESSON, '数据')
  await app.sees('观看人数')
  const answered = app.page.waitForResponse(/broadcast/)
  release()
  await answered
  // This figure can be tapped only if the late answer did not move the manager to the messages,
  // where a finished broadcast normally leads.
  await app.tap('观看人数')
  await expect(app.page.getByRole('listitem').first()).toBeVisible()
})

test("a lesson's figures lead to its participants", async ({ app }) => {
  const rows = app.page.getByRole('listitem')
  await openDesk(app)
  await tapOn(app, RUNNING_LESSON, '数据')
  await expect(app.button('完播率')).toHaveText(/^\s*\d+\.\d\d%/)
  await app.tap('观看人数')
  await expect(rows).toHaveCount(50)
  await app.scrollToEnd()
  await expect.poll(() => rows.count()).toBeGreaterThan(50)

  await chooseTab(app, '未播放')
  // The spaces around the name must not keep the search from finding the trainee.
  await app.fill('输入搜索内容', ' 李秀英 ')
  await app.tap('搜索')
  await expect(rows).toHaveText([/李秀英/])
  await app.tap(/李秀英/)
  await app.seesToast('昵称复制成功')

  await chooseTab(app, '重粉')
  // A second row shows that the list has moved on from the single search result.
  await expect(rows.nth(1)).toBeVisible()
  await app.tap('筛选')
  await app.page.getByRole('radio', { name: '未完播' }).click()
  await app.page.getByRole('radio', { name: '已领' }).click()
  await app.tap('确定')
  await app.sees('暂无参与者')
  expect(lastSent('getPeriodRepeatUser')).toMatchObject({ complete: 'false', get_redpacket: 'true' })
})
