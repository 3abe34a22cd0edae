/*
 * Plays lessons in the different course rooms and follows what depends on the playing: progress
 * reports, the countdown to the quiz, the answers and the rewards. The videos run in real time, so
 * haveWatched() first writes progress into the sandbox, openRoom() then loads it, and plays()
 * confirms that the picture really moves. Watch records and rewards are read back from the sandbox
 * to check what the app has reported. Rights, tokens and answers are changed during a lesson to
 * see how a room recovers or closes.
 */
import { toQueryString } from '@/utils/url'
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { LESSON_SECONDS, videoUrl } from '../../sandbox/media/videos'
import { awardCourseRedPacket } from '../../sandbox/rest/courses/rewards'
import { setWatchRight } from '../../sandbox/rest/courses/rooms'
import { accounts, revokeTokens } from '../../sandbox/seed/account/users'
import { recordingOf, ROOM_PERIOD_ID, RoomLessonId } from '../../sandbox/seed/courses/recordings'
import { findWatchRecord, openWatchRecord, rewardsOf } from '../../sandbox/seed/courses/watching'
import { LiveBindId } from '../../sandbox/seed/live/liveRooms'
import { SceneId } from '../../sandbox/seed/sharing/sceneCodes'
import type { App, OpenOptions } from '../support/App'
import { expect, test } from '../support/journey'
import { LiveViewer } from '../support/LiveViewer'
import { signInAgain } from '../support/signInAgain'

const ROOM = '/pages/live/files/txLiveRoom/index'
const RIGHT = ['静坐五分钟', '遵医嘱继续服用']
const WRONG = ['静坐五分钟', '马上停药']

/**
 * The options come last, so they replace whole entries: "as: undefined" opens the room signed out,
 * and a query given here would drop the default ids.
 */
const openRoom = (app: App, id: number, options?: OpenOptions) =>
  app.open(ROOM, { as: 'customer', query: { id, period_id: ROOM_PERIOD_ID }, ...options })

/** Videos play in real time, so a journey starts with most of the twelve required seconds behind it. */
function haveWatched(lessonId: number, seconds: number) {
  // Has to run before the room opens, since the room takes its starting position from this record.
  Object.assign(openWatchRecord(accounts.customer.id, lessonId), { progress: seconds, watch_time: seconds })
}

const video = (app: App) => app.page.locator('video')
const position = (app: App) => video(app).evaluate((element: HTMLVideoElement) => element.currentTime)
const isPaused = (app: App) => video(app).evaluate((element: HTMLVideoElement) => element.paused)

async function plays(app: App) {
  // The starting point is read once. After a jump backwards the poll would wait until the video
  // has passed that point again, so seek before calling this.
  const from = await position(app)
  await expect.poll(async () => !(await isPaused(app)) && (await position(app)) > from).toBe(true)
}

async function submit(app: App, options: string[]) {
  for (const name of options) await app.page.getByRole('radio', { name }).click()
  await app.tap('提交')
  // The double click tests that one answer is sent. A second one would use up an attempt, and the
  // quiz test below expects two attempts after two submissions.
  await app.button('确认提交').dblclick()
}

test('a course reports its progress and resumes from the phone, for that account only', async ({ app }) => {
  const id = RoomLessonId.video
  // Thirteen seconds are more than the twelve required, so the quiz is open from the start.
  haveWatched(id, 13)
  await openRoom(app, id)
  await app.tap('前往答题')
  await app.sees('天冷血压高，在家怎么量', 'ID：201')
  await app.sees(/^00:1[5-9]$/)
  expect(requestsTo('periodicdLive')[0]?.params).toMatchObject({ id: '31', progress: 13, period_id: '201' })

  await app.openLink('cjapp://a/pages/mine/subPackages/aboutApp/index')
  await expect(video(app)).toHaveCount(0)
  await app.openLink(`cjapp://a${ROOM}?id=${id}&period_id=${ROOM_PERIOD_ID}`)
  await app.sees(/^00:(1[4-9]|2\d)$/)
  // The second visit went on from where the first had stopped without asking the server for the
  // progress again, so the position came from the phone.
  expect(requestsTo('progressLive')).toHaveLength(1)

  // Another account on the same phone starts near zero, which shows that the stored position
  // belongs to the customer.
  await openRoom(app, id, { as: 'newcomer' })
  await app.sees(/^00:0[1-5]$/, '后可答题')
})

test('a lesson asks for the sign-in, first and when the session ends, and goes on after it', async ({ app }) => {
  await openRoom(app, RoomLessonId.video, { as: undefined })
  await signInAgain(app, 'customer')
  await plays(app)
  // Ends the session on the server while the app still holds its token, so the app finds out
  // through a refused request in the middle of the lesson.
  revokeTokens({ account: 'customer' })
  await signInAgain(app, 'customer')
  await app.isAt(ROOM)
  await plays(app)
  // A higher count after the second sign-in shows that the reports have started again with the new
  // session.
  const before = requestsTo('periodicdLive').length
  await expect.poll(() => requestsTo('periodicdLive').length).toBeGreaterThan(before)
  await expect(app.text('进度上报失败')).toHaveCount(0)
})

test('the quiz opens after its countdown, and the second attempt earns a reward to withdraw', async ({ app }) => {
  // Eight of twelve seconds leave about four to go, enough to see the countdown run, halt and
  // finish.
  haveWatched(RoomLessonId.video, 8)
  await openRoom(app, RoomLessonId.video)
  await app.sees('后可答题')
  await plays(app)
  await video(app).evaluate((element: HTMLVideoElement) => element.pause())
  const countdown = app.button(/后可答题/)
  const halted = await countdown.innerText()
  // Waits longer than one step of the countdown, which must stand still while the video is paused.
  await app.page.evaluate(() => new Promise((resolve) => setTimeout(resolve, 1500)))
  await expect(countdown).toHaveText(halted)
  await app.page.locator('.uni-video-fullscreen').dispatchEvent('click')
  await expect(app.page.locator(':fullscreen')).toHaveCount(1)
  await video(app).evaluate((element: HTMLVideoElement) => element.play())

  await app.sees('您已获得答题资格')
  // Reaching the goal has to end full screen, or the message and the quiz would stay hidden behind
  // the video.
  await expect(app.page.locator(':fullscreen')).toHaveCount(0)
  await expect(video(app)).toBeHidden()
  await app.tap('前往答题')
  // Armed after the quiz has opened, so the fault cannot keep it from loading. The result of the
  // answer has to appear in spite of it.
  failNext({ name: 'getLiveQuestionDetail' })
  const release = holdNext({ name: 'postAnswer' })
  await submit(app, WRONG)
  // While the answer is on its way the quiz cannot be cancelled.
  await expect(app.button('取消')).toBeDisabled()
  release()
  await app.sees('答对 1 题', '您还没达到获奖条件', '剩余答题次数1次')
  await app.pressBack()
  await app.sees('回答错误，您选择了马上停药；')

  await app.tap('重新答题')
  failNext({ name: 'getLiveInfo' })
  await submit(app, RIGHT)
  await app.sees('答对 2 题', '1.5元', '昵称：李秀英')
  await app.tap('立即提现')
  await app.answerDevice('微信确认收款')
  await app.seesToast('提现成功！')
  await app.isAt('/pages/index/index')
  expect(findWatchRecord(1, RoomLessonId.video)).toMatchObject({ attempts: 2, passed: true })
  // The amount is kept in hundredths of a yuan: 150 here is the 1.5 yuan shown above.
  expect(rewardsOf(1, RoomLessonId.video)).toMatchObject([{ amount: 150, status: 'withdrawn' }])
})

test('a video watched to its end opens its quiz, and one that was dragged there can be played again', async ({
  app,
}) => {
  const { questions } = recordingOf(RoomLessonId.video)
  // Leaves the solutions out, so that the prepared answer looks like the one a customer gets.
  const question = questions.map(({ answers: _, ...shown }) => shown)
  // The required time is given in minutes, hence the division. It equals the whole length of the
  // video, so no quiz opens before the end.
  const quiz = { enable: true, watch_time: LESSON_SECONDS / 60, question }

  answerNext({ name: 'getLiveQuestionDetail', data: quiz })
  await openRoom(app, RoomLessonId.video)
  await app.sees('后可答题')
  await plays(app)
  // Jumping to half a second before the end finishes the video without the time having been
  // watched. The quiz must stay shut and the video must start again.
  await video(app).evaluate((element: HTMLVideoElement) => (element.currentTime = element.duration - 0.5))
  await app.tap('播放')
  await plays(app)
  await app.sees('后可答题')

  // This time five seconds are missing and they are really played, so reaching the end does open
  // the quiz.
  haveWatched(RoomLessonId.legacy, LESSON_SECONDS - 5)
  answerNext({ name: 'getLiveQuestionDetail', data: quiz })
  await openRoom(app, RoomLessonId.legacy)
  await app.sees('您已获得答题资格')
})

test('a lesson whose video the connection has dropped goes on at a tap', async ({ app }) => {
  haveWatched(RoomLessonId.video, 5)
  const videos = '**/media/videos/**'
  await app.page.route(videos, (route) => route.abort())
  await openRoom(app, RoomLessonId.video)
  await app.button('播放').waitFor()
  await app.page.unroute(videos)
  await app.tap('播放')
  // Passing second 5 proves that the tap resumed at the saved position, since a restart would
  // begin at zero.
  await expect.poll(() => position(app)).toBeGreaterThan(5)
})

test('a lesson over a live silences it, and leaves it the ids of its own link', async ({ app }) => {
  const live = await LiveViewer.open(app, 'live', {
    query: { sharer_id: 4, campPeriod: 31 },
    storage: { app_push_enabled: true },
  })
  await live.seesVideoPlay()
  await expect(live.video).toHaveJSProperty('muted', false)
  const query = toQueryString({ scene: SceneId.lesson })
  await app.tapNotification({ extras: { targetPage: '/pages/index/jumper', query } })
  await app.tap('开始观看')
  await expect(live.video).toHaveJSProperty('muted', true)
  // The second argument of map() becomes "this" inside stored(), which would otherwise lose its
  // app when passed as a bare function.
  const linkIds = () => Promise.all((['live_id', 'live_sharer_id', 'live_campPeriod'] as const).map(app.stored, app))
  expect(await linkIds()).toEqual(['12', '5', '101'])

  await app.back()
  await expect(live.video).toHaveJSProperty('muted', false)
  await app.back()
  // Going back has to restore the ids of the live, because both rooms write to the same three
  // storage keys.
  await expect.poll(linkIds).toEqual([String(LiveBindId.live), '4', '31'])
})

test('unclaimed rewards are listed over two pages and withdrawn from there', async ({ app }) => {
  awardCourseRedPacket({ account: 'customer', count: 12 })
  await openRoom(app, RoomLessonId.video)
  await app.tap('查看奖励')
  const rows = app.page.getByRole('listitem')
  // Twelve rewards were awarded, so ten rows are the first page and the rest come after scrolling.
  await expect(rows).toHaveCount(10)
  await app.scrollToEnd()
  await app.sees('没有更多数据了')

  await rows.filter({ hasText: '1.75元' }).getByRole('button', { name: '立即提现' }).click()
  await app.answerDevice('微信确认收款')
  await expect(rows.filter({ hasText: '1.75元' })).toHaveCount(0)

  failNext({ name: 'getRedPacket' })
  await app.page.getByRole('tab', { name: '已提现' }).click()
  await app.seesToast('加载失败')
  // The rows of the other tab must not remain under the failed one, where they would pass for
  // withdrawn rewards.
  await expect(rows).toHaveCount(0)
  await app.tap('重试')
  await expect(rows).toHaveText([/1\.75元已提现到微信钱包/])
})

test('the rest reminder stops the video, and a withdrawn right closes the room', async ({ app }) => {
  const lesson_id = RoomLessonId.restReminder
  // One second short of thirty minutes (1800 seconds), so the reminder comes almost at once.
  openWatchRecord(accounts.customer.id, lesson_id).watch_time = 1799
  await openRoom(app, lesson_id)
  await app.sees('精彩内容已陪伴您 30 分钟，点击播放继续观看。')
  expect(await isPaused(app)).toBe(true)

  // Taken away while the video rests. Playing starts once more, and the refusal then comes with
  // the next progress report, as the name on the error page shows.
  setWatchRight({ account: 'customer', lesson_id, allowed: false })
  await app.tap('继续观看')
  await plays(app)
  await app.sees('你没有观看权限', 'periodicdLive接口', '科普Id：33')
  await expect(video(app)).toHaveCount(0)
})

test('an unknown or forbidden course ends on the error page, and one that failed to load can be loaded again', async ({
  app,
}) => {
  failNext({ name: 'getLiveInfo' })
  await openRoom(app, RoomLessonId.video)
  await app.tap('重试')
  await plays(app)

  await openRoom(app, 999)
  await app.sees('抱歉系统出了个小差~', /getLiveInfo接口：.+不存在/)

  setWatchRight({ account: 'customer', lesson_id: RoomLessonId.legacy, allowed: false })
  await app.open('/pages/live/files/qhLiveRoom/index', { as: 'customer', query: { id: RoomLessonId.legacy } })
  await app.sees('你没有观看权限', '页面：直播课程页', '直播Id：35')
  await expect(video(app)).toHaveCount(0)
})

test('a "fake_live" recovers from a failed resume by itself, and from a failed report by its button', async ({
  app,
}) => {
  failNext({ name: 'progressLive' })
  await openRoom(app, RoomLessonId.fakeLive, { storage: { live_sharer_id: 5 } })
  await app.sees('后可答题')
  // Waits for the first report to arrive before the next fault is armed, which then hits a later
  // report during the lesson.
  await expect.poll(() => findWatchRecord(1, RoomLessonId.fakeLive)).toBeDefined()

  failNext({ name: 'periodicdLive', msg: '服务繁忙' })
  await app.answerModal('服务繁忙')
  await app.tap('播放')
  await plays(app)
  await expect(app.button('播放')).toBeHidden()

  await app.tap('投诉')
  // The sharer comes from storage, as the link to the room carried none.
  await app.isAt('/pages/live/files/complain/index', { live_id: '32', period_id: '201', sharer_id: '5' })
})

test('a "fake_live" can be watched again before its quiz is answered', async ({ app }) => {
  haveWatched(RoomLessonId.fakeLive, LESSON_SECONDS - 2)
  await openRoom(app, RoomLessonId.fakeLive)
  // Two seconds from the end the video soon finishes. The quiz is opened but left unanswered, and
  // the video must still be playable.
  await expect(video(app)).toHaveJSProperty('ended', true)
  await app.tap('前往答题')
  await app.tap('播放')
  await plays(app)
})

test('staff see the answers and can speed the video up', async ({ app }) => {
  await openRoom(app, RoomLessonId.video, { as: 'service' })
  await app.sees('正确答案：静坐五分钟')
  await expect(app.button('提交')).toBeDisabled()
  await app.tap('倍速 X1')
  await app.sees('倍速 X1.5')
  await expect(video(app)).toHaveJSProperty('playbackRate', 1.5)
  // A tap on the time switches from the time played to the time left, which is written with a
  // minus sign.
  await app.tap(/^00:\d\d$/)
  await app.sees(/^-0[01]:\d\d$/)

  // The room first seeks to the saved position, which would undo an earlier jump.
  await plays(app)
  await video(app).evaluate((element: HTMLVideoElement) => (element.currentTime = 74.5))
  await app.tap('再学一次')
  // A position under 30 after the jump to 74.5 shows that the lesson began again from the start.
  await expect.poll(() => position(app)).toBeLessThan(30)
  await plays(app)
})

test('a scene code opens the science room, whose quiz is masked until it is earned', async ({ app }) => {
  haveWatched(RoomLessonId.science, 6)
  await app.open('/pages/index/jumper', { as: 'customer', query: { scene: SceneId.scienceRoom } })
  await app.sees('主讲人：孙慧', '视频长度：1分15秒', '完播后参与活动')
  await app.tap('查看产品广审批文')
  await app.sees('1 / 2')
  await expect(video(app)).toBeHidden()
  await app.page.getByRole('dialog', { name: '图片预览' }).getByRole('button', { name: '关闭' }).click()

  await app.tap('前往答题')
  await plays(app)
  const reached = await position(app)
  // The same video under an address with another signature. Loading it after the quiz must not
  // throw the viewer back, so the position is compared with the one reached before.
  const signedAnew = { ...recordingOf(RoomLessonId.science), play_url: `${videoUrl('lesson', 1)}?sign=2` }
  answerNext({ name: 'getLiveInfo', data: { ...signedAnew, is_receive: true } })
  await submit(app, RIGHT)
  await app.sees('答对 2 题')
  await app.tap('关闭')
  await app.sees('查看奖励')
  expect(await position(app)).toBeGreaterThanOrEqual(reached)
})

test('a science video without certificates says so', async ({ app }) => {
  // Most fields are absent and the certificates are text instead of a list. The room has to fall
  // back to "--" for the speaker and to a single empty page in the viewer.
  answerNext({ name: 'getLiveInfo', data: { play_url: videoUrl('lesson', 1), qualifications: 'none' } })
  await app.open('/pages/live/files/txLiveRoom/scienceVideo', { as: 'customer', query: { id: RoomLessonId.science } })
  await app.sees('主讲人：--', '没有开启答题活动')
  await expect(app.button('查看主讲人资质')).toHaveCount(0)
  await app.tap('查看产品广审批文')
  await expect(app.page.getByRole('dialog', { name: '图片预览' })).toHaveText('1 / 1暂无图片')
})

test('a scene code opens the legacy room, which counts down and explains its rule', async ({ app }) => {
  haveWatched(RoomLessonId.legacy, 8)
  await app.open('/pages/index/jumper', { as: 'customer', query: { scene: SceneId.legacyRoom } })
  await app.sees('后可答题')
  await plays(app)
  await app.sees('可前往“答题有礼”进行有奖答题')
  await app.tap('前往答题')
  await app.tap('活动说明')
  await app.sees('每人两次机会')
  await video(app).evaluate((element: HTMLVideoElement) => element.pause())
  await app.leave()
  await app.comeBack()
  // The viewer had paused the video before leaving, so the return to the app must not start it
  // again.
  expect(await isPaused(app)).toBe(true)
  await app.tap('关 闭')
  await expect(video(app)).toBeVisible()
})
