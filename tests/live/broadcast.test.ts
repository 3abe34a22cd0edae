/*
 * These tests run a phone broadcast from going live to stopping, with the anchor in one app and,
 * where needed, a viewer in a second one. Sandbox helpers play the outside world: they post
 * notices, cut connections, revoke sessions and end the live. The app's side is read from the
 * camera element, the recorded device calls and requests, and the server's side from the status of
 * the draft room. Most tests share that room, whose status moves from draft to live to ended, so
 * the order of steps matters.
 */
import { MessageType } from '@/utils/imMessage'
import { answerNext, failNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { dropIm, guest, kickIm, postToGroup } from '../../sandbox/im'
import { failPusher } from '../../sandbox/rest/live/liveBroadcast'
import { endLive, openLive, postLiveNotice } from '../../sandbox/rest/live/liveControls'
import { ringUp } from '../../sandbox/rest/messaging/calls'
import { accounts, revokeTokens } from '../../sandbox/seed/account/users'
import { LiveBindId, LiveId, liveRoomOf } from '../../sandbox/seed/live/liveRooms'
import { mapScene, SceneId } from '../../sandbox/seed/sharing/sceneCodes'
import { Anchor, LIVE_PUSHER } from '../support/Anchor'
import { expect, test } from '../support/journey'
import { LIVE_HOST, LiveViewer } from '../support/LiveViewer'
import { signInAgain } from '../support/signInAgain'

const LIVE_LIST = '/pages/live/files/liveTopicList/index'
const STOP_QUESTION = '当前正在直播中，是否停播并退出？'
const CUT_OFF_QUESTION = '上次直播意外中断，尚未停播，是否停播？'
const draftRoom = () => liveRoomOf(LiveId.draft)
/**
 * The chat loads its history whenever it joins the group, so this count shows how often it has
 * joined.
 */
const historyLoads = () => requestsTo('getWukongMessageHistory').length

/**
 * The camera picture is a separate element laid over a gap in the page, so it has to follow each
 * change of the layout. The misfit adds the differences in top and height: 0.4 and 0.3 pixels give
 * 0.7, which passes. While either box is missing it is infinite, so the check goes on waiting.
 */
async function expectCameraOnItsSlot({ app, camera }: Anchor) {
  const slot = app.page.locator('#cameraSlot')
  const misfit = async () => {
    const [over, under] = await Promise.all([camera.boundingBox(), slot.boundingBox()])
    return over && under ? Math.abs(over.y - under.y) + Math.abs(over.height - under.height) : Infinity
  }
  await expect.poll(misfit).toBeLessThanOrEqual(1)
}

test('a manager goes live from the list, a waiting customer watches, and back stops it', async ({ app, newApp }) => {
  // The viewer comes before the live starts, to show that a waiting page begins to play by itself.
  const viewer = await LiveViewer.open(await newApp(), 'draft')
  // The stored values belong to another live. Opening this one must drop the old camp period.
  await app.open(LIVE_LIST, { as: 'manager', storage: { live_id: String(LiveBindId.live), live_campPeriod: '101' } })
  await app.tap(/糖尿病人的一日三餐/)
  await app.isAt(LIVE_PUSHER)
  expect(await app.stored('live_campPeriod'), "another live's, which a share would name").toBeUndefined()
  await app.button('分享').waitFor()
  // Opening the page must not start the camera; that is left to the button.
  expect(deviceCalls('pusher.start')).toEqual([])

  const anchor = new Anchor(app)
  await anchor.goLive()
  await app.sees(/00:00:0[1-9]/)
  await expectCameraOnItsSlot(anchor)
  await expect(app.button('分享')).toBeHidden()
  await viewer.seesVideoPlay()

  await app.tap('返回')
  await app.answerModal(STOP_QUESTION, '继续直播')
  await app.tap('返回')
  await app.answerModal(STOP_QUESTION, '停播并退出')
  await app.isAt(LIVE_LIST)
  await expect.poll(() => deviceCalls('pusher.close').length).toBe(1)
  await viewer.dialog('直播已结束').waitFor()
  // The list has to match in length, so declining the first question sent no stop and confirming
  // the second sent just one.
  expect(requestsTo('stopLiveObs')).toMatchObject([{ params: { room_id: draftRoom().room_id } }])
})

test('the anchor chats, mutes a viewer, starts a check-in and stops', async ({ app, newApp }) => {
  const viewer = await LiveViewer.open(await newApp(), 'draft')
  const anchor = await Anchor.open(app)
  await anchor.goLive()
  await viewer.say('林药师好')
  await app.sees('李秀英：林药师好')

  // The check before sending fails once. The text must stay in the field, since the second tap
  // sends it without typing it again.
  failNext({ name: 'wukongMessageCheckBanned' })
  await app.fill('说点什么...', '大家好')
  await app.tap('发送')
  await app.seesToast('发送失败')
  await app.tap('发送')
  await app.sees('我：大家好')

  kickIm({ account: 'manager' })
  await app.answerModal('IM账号在其他设备上登录，当前连接被踢下线')
  await app.sees('收不到观众留言，发言即可恢复')
  // After being kicked out, the app does not reconnect by itself. Sending a message does it, and
  // the viewer's next line shows that receiving works again as well.
  await app.fill('说点什么...', '请继续提问')
  await app.tap('发送')
  await app.sees('我：请继续提问')
  await expect(app.text('收不到观众留言')).toBeHidden()
  await viewer.say('饭后能吃水果吗')
  await app.sees('李秀英：饭后能吃水果吗')

  await anchor.chooseMore('观众列表')
  await app.sees('上拉加载更多')
  // The open list takes room on the page, so the camera has to be measured again.
  await expectCameraOnItsSlot(anchor)
  await app.button('更多').first().click()
  await app.chooseAction('禁言')
  await app.answerModal('确定将该用户禁言吗？')
  await app.seesToast('已提交')
  await app.tap('返回')

  await anchor.chooseMore('禁言列表')
  await app.tap('移除')
  await app.answerModal('确定将该用户移出禁言名单吗？')
  await app.seesToast('已移除')
  await app.sees('暂无数据')

  await anchor.chooseMore('发起打卡')
  await app.seesToast('打卡已发起')
  await viewer.sees('观看直播确认')
  await expectCameraOnItsSlot(anchor)

  await anchor.chooseMore('停播')
  await app.answerModal('直播已结束')
  await app.sees('当前直播已结束')
  // The camera element must be gone altogether, not just hidden behind the closing text.
  await expect(anchor.camera).toHaveCount(0)
})

test('notices count once, the chat keeps 250 lines, and a removed manager can still stop', async ({ app }) => {
  const anchor = await Anchor.open(app, { os: 'ios' })
  await anchor.goLive()
  postLiveNotice(LiveId.draft, 'warn_streamer', { warning_count: 2 })
  await app.answerModal('第 2 次警告，满 3 次将可能被下架。')
  // Joining loaded the history once, and the reconnection after this drop loads it a second time.
  dropIm({ account: 'manager' })
  await expect.poll(historyLoads).toBe(2)

  // The record is changed before the notice goes out, so that reading it again confirms the
  // removal.
  draftRoom().live_managers = []
  postLiveNotice(LiveId.draft, 'remove_live_manager', { phone: accounts.manager.phone })
  await app.seesToast('你已被移除直播间管理员角色')
  await expect(app.button('更多操作')).toBeHidden()
  await expect.poll(historyLoads).toBe(3)

  const from = guest('桂花飘香')
  postToGroup(draftRoom().room_id, '又连上了', { from })
  await app.sees('又连上了')
  // With the line before the loop, 261 lines arrive, and the chat keeps the newest 250. The last
  // one must also be scrolled into view.
  for (let line = 1; line <= 260; line++) postToGroup(draftRoom().room_id, `留言${line}`, { from })
  await expect(app.text('留言260')).toBeInViewport()
  await expect(anchor.chat.locator('[id^=om-]')).toHaveCount(250)
  // The warning is in the reloaded history too, but it must not be shown again.
  await expect(app.page.locator('uni-modal')).toBeHidden()
  expect(historyLoads(), 'the removal is in the history, and joins no second time').toBe(3)

  await app.tap('返回')
  // Losing the manager role takes away the extra actions, but the person on air must still be able
  // to stop.
  await app.answerModal(STOP_QUESTION, '停播并退出')
  await app.isAt('/pages/mine/index')
  expect(draftRoom().status).toBe('ended')
})

test('a failed start can be tried again, and an end from outside turns the camera off', async ({ app }) => {
  // The first question about the live fails, and the page must still get as far as offering the
  // start.
  failNext({ name: 'getBindLiveInfo' })
  const anchor = await Anchor.open(app)
  failPusher({ times: 1 })
  await app.tap('立即开播')
  await app.seesToast('开始推流失败')
  await expect(anchor.camera).toHaveCount(0)
  // A camera that did not start must leave the room as a draft, so that the second attempt starts
  // from the same state.
  expect(draftRoom().status).toBe('draft')

  await anchor.goLive()
  endLive({ id: LiveId.draft })
  await app.answerModal('直播已结束')
  await expect(anchor.camera).toHaveCount(0)
  // The live was ended elsewhere, so the app only cleans up and sends no stop of its own.
  expect(requestsTo('stopLiveObs')).toEqual([])
})

test('what comes from outside ends no live without the question', async ({ app, newApp }) => {
  const anchor = await Anchor.open(app, { storage: { app_push_enabled: true } })
  await anchor.goLive()
  ringUp({ from: 'service', to: 'manager' })
  // A call during a live is turned down with a busy message and does not ring over the broadcast.
  await expect.poll(() => requestsTo('wukongMessageSend')).toMatchObject([{ params: { content: '对方忙线中' } }])
  // Signing in as the same manager in a second app pushes the first one out of the chat, while the
  // broadcast goes on.
  await (await newApp()).open('/pages/message/index', { as: 'manager' })
  await app.answerModal('IM账号在其他设备上登录，当前连接被踢下线')
  await app.fill('说点什么...', '我还在')
  await app.tap('发送')
  await app.sees('我：我还在')
  // A link that leads nowhere gives a message only. There is nowhere to go, so no question is
  // asked.
  answerNext({ name: 'QrCodeGet', data: null })
  await app.openLink('cjapp://a/c/nowhere')
  await app.seesToast('缺少跳转地址')

  const tabCode = mapScene({ value: 'pages/mine/index' })
  // Each of these would leave the page on its own, through a link, a notification or the
  // clipboard. Each has to stop at the same question first.
  const events = {
    'a code link': () => app.openLink(`cjapp://a/c/${SceneId.valid}?env_systeam=3`),
    'a notification': () => app.tapNotification({ extras: { targetPage: 'pages/index/index' } }),
    'a notification with a code': () =>
      app.tapNotification({ extras: { targetPage: 'pages/index/jumper', query: `scene=${tabCode}` } }),
    "a notification over the back key's question": async () => {
      // The question is already open when the notification arrives. One answer must settle both,
      // as the loop accepts no dialog left behind.
      await app.tap('返回')
      await app.tapNotification({ extras: { targetPage: 'pages/index/index' } })
    },
    'a share code': async () => {
      // The app looks at the clipboard every 3 s at most.
      await app.page.evaluate(() => {
        const now = Date.now
        Date.now = () => now() + 3000
      })
      await app.comeBackWithClipboard(`！!${SceneId.valid}!`)
      await app.answerModal('是否打开对应页面？')
    },
  }
  for (const [name, happen] of Object.entries(events)) {
    await test.step(name, async () => {
      await happen()
      await app.answerModal(STOP_QUESTION, '继续直播')
      await expect(app.page.locator('uni-modal')).toBeHidden()
    })
  }
  await app.isAt(LIVE_PUSHER)
  await expect(anchor.camera).toBeVisible()
  expect(draftRoom().status).toBe('live')

  // The notification comes last, so stopping leads to its target and not to where the back key
  // would have gone.
  await app.tap('返回')
  await app.tapNotification({ extras: { targetPage: 'pages/message/index' } })
  await app.answerModal(STOP_QUESTION, '停播并退出')
  await app.isAt('/pages/message/index')
  expect(draftRoom().status).toBe('ended')
})

test('a live that was running when the system closed the app goes on or is ended at the next start', async ({
  app,
}) => {
  const anchor = await Anchor.open(app)
  await anchor.goLive()
  // Reloading drops the page's state but not what the app has stored, and from that it must know
  // about the unfinished live.
  await app.page.reload()
  await app.answerModal(CUT_OFF_QUESTION, '继续直播')
  await app.button('分享').waitFor()
  // The live still counts as running although the camera is off, so leaving asks the question even
  // before the start button is tapped.
  await app.tap('返回')
  await app.answerModal(STOP_QUESTION, '继续直播')
  await app.tap('立即开播')
  await expect(anchor.camera).toBeVisible()
  await app.sees('00:00:01')
  await app.page.reload()
  await app.answerModal(CUT_OFF_QUESTION, '停播')
  await expect.poll(() => draftRoom().status).toBe('ended')

  // That was the rehearsal.
  draftRoom().status = 'draft'
  // Nothing may remain of the ended live: this start has to work without the question about an
  // interrupted one.
  await (await Anchor.open(app)).goLive()
  await app.sees('00:00:01')
})

test('a stop without a connection reaches the server at the next start', async ({ app }) => {
  await (await Anchor.open(app)).goLive()
  // Only the stop request is cut off. The anchor can leave all the same, while the room stays live
  // on the server.
  await app.page.route(/\/close\//, (route) => route.abort())
  await app.tap('返回')
  await app.answerModal(STOP_QUESTION, '停播并退出')
  await app.isAt('/pages/mine/index')
  expect(draftRoom().status).toBe('live')
  // The way has to be free again before the reload, as the pending stop is sent at the start.
  await app.page.unrouteAll()
  await app.page.reload()
  await expect.poll(() => draftRoom().status).toBe('ended')
})

test('the anchor learns that the connection is gone, and the camera takes it up again', async ({ app }) => {
  const anchor = await Anchor.open(app)
  await anchor.goLive()
  await app.page.context().setOffline(true)
  await app.sees('直播已断开，正在重新连接…')
  await expectCameraOnItsSlot(anchor)
  await app.page.context().setOffline(false)
  await expect(app.text('直播已断开')).toBeHidden()
})

test('an anchor whose session expires on air goes on, and ends the live after signing in again', async ({ app }) => {
  const anchor = await Anchor.open(app)
  await anchor.goLive()
  revokeTokens({ account: 'manager' })
  await anchor.chooseMore('发起打卡')
  // An expired session must not throw the anchor off the air, so the app shows a message and does
  // not go to the login page.
  await app.seesToast('登录已过期，请结束后重新登录')
  await expect(anchor.camera).toBeVisible()

  await anchor.chooseMore('停播')
  // Stopping can't be done without a session, so here the login does open, with the room still
  // live.
  await app.isAt('/pages/login/index')
  await app.answerModal('直播还没有结束，请重新登录')
  expect(draftRoom().status).toBe('live')
  await app.page.reload()
  await app.tap('用户登录')
  await signInAgain(app, 'manager')
  // Nobody taps stop again: signing in is enough for the pending stop to be sent.
  await expect.poll(() => draftRoom().status).toBe('ended')
})

test('a customer is offered nothing, and HarmonyOS says that it cannot broadcast', async ({ app }) => {
  await Anchor.open(app, { as: 'customer' })
  await expect(app.button(/立即开播|更多操作|分享/)).toHaveCount(0)
  // For a customer, the page must not even ask for the data of a broadcast.
  expect(requestsTo('getOnLineInfo')).toEqual([])

  await Anchor.open(app, { os: 'harmony' })
  await app.tap('立即开播')
  await app.seesToast('鸿蒙系统暂不支持手机开播')
})

test('the anchor shares the live, and leaves for the viewer when somebody else opens it', async ({ app }) => {
  await Anchor.open(app)
  await app.tap('分享')
  await app.chooseAction('小程序直播二维码')
  await app.sees('分享当前图片到')
  await app.tap('关闭')

  const asked = requestsTo('getBindLiveInfo').length
  const opening = { type: MessageType.notice, sub_type: 'open_live' }
  // Anybody in the group can post something that looks like the notice, so the app must check with
  // the server. The room is still a draft there, and the anchor stays on the page.
  postToGroup(draftRoom().room_id, opening, { from: guest('桂花飘香') })
  await expect.poll(() => requestsTo('getBindLiveInfo').length, 'a viewer who plays the server').toBeGreaterThan(asked)
  await app.sees('立即开播')
  await app.isAt(LIVE_PUSHER)

  // The notice may come before the record says so.
  answerNext({ name: 'getBindLiveInfo', data: { ...draftRoom() }, times: 2 })
  // The copy above was taken while the room was a draft, and it answers the next two questions.
  // The app must therefore keep asking after the notice until the record says live.
  openLive({ id: LiveId.draft })
  await app.isAt(LIVE_HOST, { live_id: String(LiveBindId.draft), watch_only: '1' })
  const viewer = new LiveViewer(app)
  await viewer.seesVideoPlay()
  // A line that arrives after the change of page shows that the chat works there too, not only the
  // video.
  postToGroup(draftRoom().room_id, '看到了', { from: guest('桂花飘香') })
  await viewer.sees('看到了')
})
