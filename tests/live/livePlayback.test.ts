/*
 * Drives the live player through a real page and checks when it plays, gives up, recovers and
 * leaves. The tests act from two sides: they change sandbox streams, room records and viewer
 * records directly, then watch through LiveViewer what the page makes of it. Conditions that must
 * hold while the page loads, such as init scripts, routes, prepared answers or a broken stream,
 * are set before the room is opened. Later changes wait until playback, a connection or a counted
 * request shows that the page has got that far. The last test leaves the live room alone and
 * compares how three kinds of page fall silent during a call.
 */
import { answerNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { dropIm, isOnline, systemSignals } from '../../sandbox/im'
import {
  breakStream,
  closeStream,
  openStreamCount,
  restoreStream,
  stallStream,
  streamUrl,
} from '../../sandbox/media/streams'
import { endLive, openLive } from '../../sandbox/rest/live/liveControls'
import { ringUp } from '../../sandbox/rest/messaging/calls'
import { ROOM_PERIOD_ID, RoomLessonId } from '../../sandbox/seed/courses/recordings'
import { LiveBindId, LiveId, liveRoomOf, liveViewerOf } from '../../sandbox/seed/live/liveRooms'
import { accounts } from '../../sandbox/seed/account/users'
import { COURSE_ROOM } from '../support/courses'
import { expect, test } from '../support/journey'
import { FEED_PATH } from '../support/LectureFeed'
import { LIVE_HOST, LiveViewer } from '../support/LiveViewer'

const HOME = '/pages/index/index'

/**
 * Looks the record up afresh on every call. Tests both write to the result and poll it, so they
 * depend on getting the record that the sandbox itself works with.
 */
const myRecord = (liveId: number) => liveViewerOf(liveId, accounts.customer.id)

test('a running live plays on past the end of the clip, and its stream closes with the page', async ({ app }) => {
  const viewer = await LiveViewer.open(app)
  await viewer.sees('冬季血压管理：药师在线答疑', '严禁未成年人打赏')
  const position = () => viewer.video.evaluate((video: HTMLVideoElement) => video.currentTime)
  // The threshold has to stay above the length of the clip. With a longer clip this would pass
  // without the stream ever having run past its end.
  await expect.poll(position, { timeout: 20_000 }).toBeGreaterThan(4.5)
  expect(openStreamCount()).toBe(1)

  endLive({ id: LiveId.live })
  await viewer.answerModal('直播已结束')
  await app.isAt(HOME)
  // Polled, because the stream's connection may end slightly after the route has changed.
  await expect.poll(openStreamCount).toBe(0)
})

test('HLS plays where the video element cannot do it alone, once its library has loaded', async ({ app }) => {
  liveRoomOf(LiveId.live).play_url = streamUrl(LiveId.live, 'm3u8')
  // An empty answer from canPlayType means "cannot play", so the page has to turn to the library.
  // An init script runs ahead of the page's own scripts and must therefore be registered before
  // the room is opened.
  await app.page.addInitScript(() => (HTMLMediaElement.prototype.canPlayType = () => ''))
  // The first load of the library fails on purpose. Once the route is lifted, the retry has to
  // request the script again; a player that remembered the failed load would never get to play.
  await app.page.route('**/hls.js', (route) => route.abort())
  const viewer = await LiveViewer.open(app)
  await viewer.sees('播放失败，请检查网络')
  await app.page.unroute('**/hls.js')
  await viewer.tap('重试')
  await viewer.seesVideoPlay()
  // A blob address shows that script feeds the element through a media source. Had the element
  // been given the playlist directly, the stream's own address would stand here.
  await expect(viewer.video).toHaveAttribute('src', /^blob:/)
})

test('a stream that the server closes in good order offers a retry; FLV needs no second script', async ({ app }) => {
  const viewer = await LiveViewer.open(app)
  await viewer.seesVideoPlay()
  expect(await viewer.video.evaluate(() => 'Hls' in window)).toBe(false)

  closeStream({ id: LiveId.live })
  await viewer.sees('播放失败，请检查网络')
  restoreStream({ id: LiveId.live })
  await viewer.tap('重试')
  await viewer.seesVideoPlay()
})

test('a stream that is down, or breaks, offers a retry that plays once it is back', async ({ app }) => {
  const stream = { id: LiveId.live }
  breakStream(stream)
  const viewer = await LiveViewer.open(app)
  await viewer.sees('播放失败，请检查网络')

  restoreStream(stream)
  await viewer.tap('重试')
  await viewer.seesVideoPlay()
  await expect(viewer.button('重试')).toBeHidden()

  // The second break hits a stream that is already playing, whereas the first was in place before
  // the page opened. Both must end in the same offer to retry.
  breakStream(stream)
  await viewer.sees('播放失败，请检查网络')
  restoreStream(stream)
  await viewer.tap('重试')
  await viewer.seesVideoPlay()

  endLive({ ...stream, silent: true })
  await viewer.answerModal('直播已结束')
  await app.isAt(HOME)
})

test('a web view that forbids sound plays muted, and a tap brings the sound', async ({ app }) => {
  // Imitates a browser's autoplay rule: play() is refused with NotAllowedError unless the element
  // is muted or the user has tapped. The listener captures, so the flag is already set when the
  // page's own click handler calls play() during that same tap.
  await app.page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype
    let tapped = false
    addEventListener('click', () => (tapped = true), { capture: true })
    HTMLMediaElement.prototype.play = function () {
      return this.muted || tapped ? play.call(this) : Promise.reject(new DOMException('', 'NotAllowedError'))
    }
  })
  const viewer = await LiveViewer.open(app)
  await viewer.seesVideoPlay()
  await expect(viewer.video).toHaveJSProperty('muted', true)
  await viewer.video.click()
  await expect(viewer.video).toHaveJSProperty('muted', false)

  // Pausing and resuming after the tap must not bring the muting back.
  await viewer.video.evaluate((video: HTMLVideoElement) => video.pause())
  await viewer.tap('播放')
  await viewer.seesVideoPlay()
  await expect(viewer.video).toHaveJSProperty('muted', false)
})

test('a viewer whose video was paused comes back to the present of the live', async ({ app }) => {
  const viewer = await LiveViewer.open(app)
  await viewer.seesVideoPlay()
  // Distance between the playhead and the end of the first buffered range: buffered to 12 with the
  // playhead at 4 gives 8. end(0) throws while nothing is buffered, so this may be called only
  // after the video has played.
  const lag = () =>
    viewer.video.evaluate(({ buffered, currentTime }: HTMLVideoElement) => buffered.end(0) - currentTime)
  await viewer.video.evaluate((video: HTMLVideoElement) => video.pause())
  // The playhead stands still while the stream keeps filling the buffer, so the lag grows.
  // Resuming must jump ahead: from above 7 to below 4, which plain playback from the old position
  // would not achieve.
  await expect.poll(lag, { timeout: 20_000 }).toBeGreaterThan(7)
  await viewer.tap('播放')
  await viewer.seesVideoPlay()
  expect(await lag()).toBeLessThan(4)
})

test('a long stall finds out that the live has ended', async ({ app }) => {
  const viewer = await LiveViewer.open(app)
  await viewer.seesVideoPlay()
  // Both requests of the opening must be over first. Otherwise one of them could already bring the
  // stopped status set below, and the stall would prove nothing.
  await expect.poll(() => requestsTo('getBindLiveInfo').length).toBe(2)

  stallStream({ id: LiveId.live })
  // The status is written straight into the record, without endLive, so the page has to find out
  // by asking.
  liveRoomOf(LiveId.live).status = 'stopped'
  await viewer.sees('加载中…')
  await viewer.dialog('直播已结束').waitFor()
  await viewer.tap('确定')
  await app.isAt(HOME)
})

test('a waiting room counts down, plays when the live opens during a dropped connection, and reports the watch time itself', async ({
  app,
}) => {
  // Starting from 40 makes the later check for more than 42 show that watching adds to the earlier
  // time. A count begun again at zero would fall short of it.
  myRecord(LiveId.draft).watch_time = 40
  const viewer = await LiveViewer.open(app, 'draft')
  await viewer.sees('糖尿病人的一日三餐怎么吃', /^直播时间：\d{4}年/)
  const countdown = viewer.frame.getByRole('timer')
  await expect(countdown).toHaveText(/^01 : \d\d : \d\d$/)
  // The text is read once, then the assertion retries until the timer shows something else, which
  // proves that it ticks.
  await expect(countdown).not.toHaveText(await countdown.innerText())

  await expect
    .poll(() => systemSignals('customer'))
    .toContainEqual(expect.objectContaining({ content: 'in_heartbeat' }))
  // The connection must go before the live opens, or the news could still arrive through it. The
  // heartbeat awaited above shows that there was a working connection to lose.
  dropIm({ account: 'customer' })
  openLive({ id: LiveId.draft })
  await viewer.seesVideoPlay()
  await expect.poll(() => myRecord(LiveId.draft).watch_time, { timeout: 20_000 }).toBeGreaterThan(42)

  // Changing the record sends nothing to the page. The stream must be closed while the dialog
  // still waits for its answer, not just when the page is left.
  myRecord(LiveId.draft).is_black = true
  await viewer.dialog('提示').waitFor()
  await expect.poll(openStreamCount).toBe(0)
  await viewer.answerModal('你没有观看权限')
  await app.isAt(HOME)
})

test("a waiting room finds out that the live has begun while the user's second phone has the IM connection", async ({
  app,
  newApp,
}) => {
  // The fake clock has to be in place before the page sets its timers; otherwise the 90 seconds
  // skipped below would not reach them.
  await app.page.clock.install()
  const viewer = await LiveViewer.open(app, 'draft')
  // The first phone must be online before the second signs in, or it would not be the one that
  // gets thrown out.
  await expect.poll(() => isOnline('customer')).toBe(true)
  await (await newApp()).open('/pages/message/index', { as: 'customer' })
  await app.answerModal('IM账号在其他设备上登录，当前连接被踢下线')
  openLive({ id: LiveId.draft })
  await app.page.clock.fastForward(90_000)
  await viewer.seesVideoPlay()
})

test('a room whose time has come starts without a notice', async ({ app }) => {
  // Copied before openLive touches the room, so the copy keeps the state of a waiting room with a
  // start time long past. The two prepared answers serve it twice; a third request gets the room
  // as it really is, opened.
  const overdue = { ...liveRoomOf(LiveId.draft), start_time: '2020-01-01 09:00:00' }
  answerNext({ name: 'getBindLiveInfo', data: overdue, times: 2 })
  openLive({ id: LiveId.draft, silent: true })
  const viewer = await LiveViewer.open(app, 'draft')
  await viewer.seesVideoPlay()
})

test('an ended room plays nothing and leads nobody out, whatever its history and recording say', async ({ app }) => {
  openLive({ id: LiveId.ended })
  endLive({ id: LiveId.ended })
  liveRoomOf(LiveId.ended).play_url = streamUrl(LiveId.ended)
  const viewer = await LiveViewer.open(app, 'ended')
  await viewer.sees('家庭小药箱整理指南', '直播已结束，回放视频准备中')
  // Waits for the second answer, since the absence of a dialog or a stream says nothing while the
  // page is still loading.
  await expect.poll(() => requestsTo('getBindLiveInfo').length).toBe(2)
  await expect(viewer.dialog('直播已结束')).toBeHidden()
  expect(openStreamCount()).toBe(0)
})

test('a blacklisted viewer gets no stream and is led out', async ({ app }) => {
  myRecord(LiveId.live).is_black = true
  const viewer = await LiveViewer.open(app)
  await expect.poll(() => requestsTo('getBindLiveInfo').length).toBe(2)
  await expect(viewer.video).toHaveCount(0)
  await viewer.answerModal('你已被拉黑')
  await app.isAt(HOME)
  expect(requestsTo('periodicdLive')).toEqual([])
})

test('nothing is heard beneath a call, be it a live, a lesson or a lecture', async ({ app }) => {
  const rooms = [
    { path: LIVE_HOST, query: { live_id: LiveBindId.live }, frame: 'iframe' },
    { path: FEED_PATH, query: { id: 111 }, frame: 'iframe' },
    { path: COURSE_ROOM, query: { id: RoomLessonId.video, period_id: ROOM_PERIOD_ID } },
  ]
  for (const { path, query, frame } of rooms) {
    await test.step(path, async () => {
      await app.open(path, { as: 'customer', query })
      const videos = (frame ? app.page.frameLocator(frame).first() : app.page).locator('video')
      // Heard means neither paused nor muted. With no video on the page this gives false, so each
      // round first waits for true; only then does silence during the call mean anything.
      const isHeard = () =>
        videos.evaluateAll((all: HTMLVideoElement[]) => all.some((video) => !video.paused && !video.muted))
      await expect.poll(isHeard).toBe(true)
      await expect.poll(() => isOnline('customer')).toBe(true)
      ringUp({ from: 'service', to: 'customer' })
      await app.sees('邀请你语音通话')
      await expect.poll(isHeard).toBe(false)
      await app.tap('挂断')
      await app.isAt(path)
      // The feed is left out here: for it, the test demands silence during the call but no return
      // of the sound.
      if (path !== FEED_PATH) await expect.poll(isHeard).toBe(true)
    })
  }
})
