/*
 * Runs voice and video calls between several apps, from the chat that dials to the embedded page
 * that carries sound and picture. A call leaves its start and its outcome as lines in the chat, so
 * the tests read those lines as its record. Faults hold, fail or replace a server answer to reach
 * the moments between dialing, ringing and talking, and have to be set before the step that sends
 * the request. Where one side is enough, the sandbox rings in place of a second app.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { sendChat } from '../../sandbox/im'
import { publisherCount } from '../../sandbox/media/callRooms'
import { ringUp } from '../../sandbox/rest/messaging/calls'
import type { App } from '../support/App'
import { CHAT, chatLines, chatWith, chooseChatAction, MESSAGE_TAB, openChat } from '../support/chat'
import { expect, test } from '../support/journey'

const NOTICES = '/pages/mine/messagePage'

/**
 * The running call lives in an iframe, which locators of the outer page don't reach. Its status,
 * timer, media and buttons go through here, while ringing, 接听 and the dialogs belong to the app
 * itself.
 */
const webPage = (app: App) => app.page.frameLocator('iframe')

/**
 * Returns as soon as the question is answered, without waiting for a room or for the ringing.
 * Callers can therefore act while the call is still being set up.
 */
async function dial(app: App, kind: '语音' | '视频') {
  await chooseChatAction(app, kind)
  await app.answerModal(`是否继续发起${kind}通话？`, '继续')
}

/** Waits for frames or sound to have really passed. */
async function seesPlaying(app: App, selector: string) {
  const player = webPage(app).locator(selector)
  // currentTime moves on only while media plays, so passing 0.2 seconds tells a running stream
  // from an element that merely has a source.
  await expect.poll(() => player.evaluate((media: HTMLMediaElement) => media.currentTime)).toBeGreaterThan(0.2)
}

test('a voice call is answered, turns a third caller away and ends for both', async ({ app: staff, newApp }) => {
  const [customer, third] = [await newApp(), await newApp()]
  await Promise.all([
    openChat(staff, 'service', 'newcomer'),
    openChat(customer, 'newcomer', 'service'),
    openChat(third, 'manager', 'newcomer'),
  ])
  await dial(staff, '语音')
  await expect(webPage(staff).getByRole('status')).toHaveText('等待对方加入…')
  await customer.sees('周小禾', '邀请你语音通话')
  await customer.tap('接听')
  for (const app of [staff, customer]) {
    await expect(webPage(app).getByRole('status')).toHaveText('通话中…')
    await expect(webPage(app).getByRole('timer')).not.toHaveText('00:00')
    await seesPlaying(app, 'audio')
  }

  // The first attempt gets an answer that has a user id but no room, so it ends in a toast. It
  // must leave no chat line: the two lines expected below both come from the second attempt.
  answerNext({ name: 'createSessionRoom', data: { wechat_user_uid: 202 } })
  await dial(third, '语音')
  await third.seesToast('创建通话房间失败')
  await dial(third, '语音')
  await third.answerModal('对方忙线中')
  await expect(chatLines(third)).toHaveText([/发起语音通话$/, /对方忙线中$/])

  await webPage(staff).getByRole('button', { name: '挂断' }).click()
  // Hanging up must also stop the sending of sound. The count is polled because the streams need a
  // moment to close after the click.
  await expect.poll(publisherCount).toBe(0)
  await customer.answerModal('通话已结束')
  for (const app of [staff, customer]) await expect(chatLines(app)).toHaveText([/发起语音通话$/, /语音通话已结束$/])
})

test('a video call shows each the other’s picture, also after a camera switch', async ({ app: customer, newApp }) => {
  const staff = await newApp()
  await Promise.all([openChat(customer, 'newcomer', 'service'), openChat(staff, 'service', 'newcomer')])
  await dial(customer, '视频')
  await staff.sees('邀请你视频通话')
  await staff.tap('接听')
  for (const app of [staff, customer]) await seesPlaying(app, '#remoteVideoMount video')

  // Reads the label of the track in the staff's own picture. The label names the capturing device,
  // so a different one shows that another camera was opened and the picture not just mirrored.
  const ownCamera = () =>
    webPage(staff)
      .locator('#localVideoMount video')
      .evaluate((video: HTMLVideoElement) => (video.srcObject as MediaStream).getTracks()[0]?.label)
  const first = await ownCamera()
  await webPage(staff).getByRole('button', { name: '翻转' }).click()
  await expect.poll(ownCamera).not.toBe(first)

  // Leaving the call page has to end the call for the other side too, just as 挂断 does.
  await staff.back()
  await customer.answerModal('通话已结束')
})

test('a call under another page turns a third caller away, and ends though the end signal gets lost', async ({
  app: staff,
  newApp,
}) => {
  const [customer, third] = [await newApp(), await newApp()]
  await Promise.all([
    openChat(staff, 'service', 'newcomer'),
    openChat(customer, 'newcomer', 'service', { storage: { app_push_enabled: true } }),
    openChat(third, 'manager', 'newcomer'),
  ])
  await dial(staff, '语音')
  await customer.tap('接听')
  await expect(webPage(staff).getByRole('status')).toHaveText('通话中…')
  // The notification puts another page above the running call. The customer must still count as
  // busy for the third caller.
  await customer.tapNotification({ extras: { targetPage: NOTICES } })
  await customer.isAt(NOTICES)
  await dial(third, '语音')
  await third.answerModal('对方忙线中')

  // Set only now, because a dial sends through the same endpoint and would use up failures. With
  // three sends failing in a row, the customer's side has to notice the end without the message
  // about it.
  failNext({ name: 'wukongMessageSend', times: 3 })
  await webPage(staff).getByRole('button', { name: '挂断' }).click()
  await customer.answerModal('通话已结束')
  await expect.poll(publisherCount).toBe(0)
  await customer.isAt(NOTICES)
  // One step back leads straight to the chat, so the ended call must have left no page in between.
  await customer.back()
  await customer.isAt(CHAT)
})

test('two people who call each other at once get one call', async ({ app: staff, newApp }) => {
  const customer = await newApp()
  await Promise.all([openChat(staff, 'service', 'newcomer'), openChat(customer, 'newcomer', 'service')])
  // The held room request keeps the customer dialing while the staff's call comes in. The poll
  // below makes sure that the request is out before the staff dials.
  const release = holdNext({ name: 'createSessionRoom' })
  await dial(customer, '语音')
  await expect.poll(() => requestsTo('createSessionRoom')).toHaveLength(1)
  await dial(staff, '语音')
  await customer.sees('周小禾', '邀请你语音通话')
  // The late answer must neither start the customer's own call nor take down the ringing, so 挂断 is
  // still there to refuse the staff's call.
  release()
  await customer.quiet()
  await customer.tap('挂断')
  await staff.answerModal('通话已结束')

  // The second collision comes one step earlier: the customer has chosen a call but not yet agreed
  // to it when the staff's call rings.
  await chooseChatAction(customer, '语音')
  await dial(staff, '语音')
  await customer.sees('邀请你语音通话')
  await customer.answerModal('是否继续发起语音通话？', '继续')
  await customer.tap('接听')
  for (const app of [staff, customer]) await expect(webPage(app).getByRole('status')).toHaveText('通话中…')
  // Two rooms were asked for in the first round, one by each side, and one by the staff in the
  // second. The customer's late 继续 must not ask for a fourth.
  expect(requestsTo('createSessionRoom')).toHaveLength(3)
})

test('a caller who leaves the chat while it dials stops the ringing', async ({ app: staff, newApp }) => {
  const customer = await newApp()
  // This message gives the staff's list a chat to open. Entering from the list leaves a page for
  // back to return to.
  sendChat({ from: 'newcomer', to: 'service', content: '有空吗' })
  await Promise.all([openChat(customer, 'newcomer', 'service'), staff.open(MESSAGE_TAB, { as: 'service' })])
  await chatWith(staff, '王建国').click()
  // Holding the message that announces the call lets the staff leave after it was sent but before
  // its answer. The customer must then learn that the call is over, and the chat must record a
  // failure.
  const release = holdNext({ name: 'wukongMessageSend' })
  await dial(staff, '语音')
  await expect.poll(() => requestsTo('wukongMessageSend')).toHaveLength(1)
  await staff.back()
  release()
  await customer.answerModal('通话已结束')
  await expect(chatLines(customer)).toHaveText([/有空吗$/, /发起语音通话$/, /语音通话失败$/])
  await expect(staff.page.locator('iframe')).toHaveCount(0)
})

test('a callee refuses one call, lacks the camera for the next and talks to the stand-in', async ({ app }) => {
  await openChat(app, 'newcomer', 'service', { os: 'android' })
  // ringUp plays the calling side from the sandbox, so a single app is enough here.
  ringUp({ from: 'service', to: 'newcomer' })
  await app.tap('挂断')
  await expect(chatLines(app).last()).toContainText('语音通话已结束')

  // The camera stays denied to the end of the test, so the voice call below also shows that it
  // connects without one.
  await app.page.evaluate(() => sessionStorage.setItem('sandbox-denied', 'camera'))
  ringUp({ from: 'service', to: 'newcomer', callType: 'video' })
  await app.tap('接听')
  await app.answerModal('需要相机权限')
  await expect(chatLines(app).last()).toContainText('语音通话失败')
  await expect.poll(() => deviceCalls('permissions.openSettings')).toHaveLength(1)
  // The two calls so far leave four lines in all, so neither the failure nor the way to the
  // settings may add another.
  await expect(chatLines(app)).toHaveCount(4)

  ringUp({ from: 'service', to: 'newcomer' })
  await app.tap('接听')
  await expect(webPage(app).getByRole('status')).toHaveText('通话中…')
})

// The link names a room, a uid and a mode, yet an address alone must not join a call. No token is
// fetched, no message is sent and no call page is loaded.
test('a link to the call page turns nothing on', async ({ app }) => {
  await app.open('/pages/index/index', { as: 'customer' })
  await app.openLink('cjapp://a/pages/message/voiceCall?channel_name=room&channelUid=7&callMode=video&unionId=union-5')
  await app.sees('通话已结束')
  expect([...requestsTo('getSessionToken'), ...requestsTo('wukongMessageSend')]).toEqual([])
  await expect(app.page.locator('iframe')).toHaveCount(0)
})
