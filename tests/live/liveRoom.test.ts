/*
 * Plays out the social side of a live room: chat, likes, pinning, check-ins, bans, sharing and
 * complaints. Most tests enter through join and act as one or two accounts, each in an app of its
 * own, so that what one person does can be checked on the other's screen. Sandbox calls stand in
 * for further people and for the server, by posting lines, sending notices or making requests
 * fail. The chat keeps its order, and several tests use that: a later line that has become visible
 * shows that whatever was posted before it has been dealt with.
 */
import { MessageType } from '@/utils/imMessage'
import { failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { floodGroup, guest, postToGroup } from '../../sandbox/im'
import { startCheckin } from '../../sandbox/rest/live/liveChat'
import { endLive, postLiveNotice } from '../../sandbox/rest/live/liveControls'
import { complaints } from '../../sandbox/seed/account/complaints'
import { BANNED_WORD } from '../../sandbox/seed/live/liveAudience'
import { LiveId, liveRoomOf, liveViewerOf } from '../../sandbox/seed/live/liveRooms'
import { accounts, type Account } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { compose } from '../support/compose'
import { expect, test } from '../support/journey'
import { LIVE_HOST, LiveViewer } from '../support/LiveViewer'

const HOME = '/pages/index/index'
/**
 * The lines that the room shows on entry, oldest first. toHaveText with a list compares number and
 * order too, so a line that is lost, doubled or out of place fails the test.
 */
const HISTORY = [/^桂花飘香：林药师好/, /^老周爱下棋：/, /^平安是福：/]

const group = () => liveRoomOf(LiveId.live).room_id
const customerRecord = () => liveViewerOf(LiveId.live, accounts.customer.id)

/** Enters the running live and waits for its history, after which every notice counts. */
async function join(app: App, as: Account = 'customer') {
  const viewer = await LiveViewer.open(app, 'live', { as })
  // This name belongs to the last entry of HISTORY, so the earlier lines have been loaded as well.
  await viewer.sees('平安是福')
  return viewer
}

test('the room shows its title, counters and licence, and keeps its chat across the feedback page', async ({ app }) => {
  const viewer = await join(app)
  await viewer.sees('冬季血压管理：药师在线答疑', '4567热度', '60人看过 · 12人在线')
  await expect(viewer.button('分享')).toBeHidden()
  await viewer.tap('经营信息')
  await viewer.sees('执业药师', '3301*******6718')
  await viewer.text('4567热度').click()
  await expect(viewer.text('执业药师')).toBeHidden()

  // The tags must come out as typed. If the room rendered them as markup, they would vanish from
  // the text and the comparison would fail.
  await compose(viewer.chatInput, '<b>你好</b>')
  await viewer.tap('发送')
  await viewer.sees('：<b>你好</b>')
  await viewer.tap('反馈')
  await app.isAt('/pages/live/files/complain/index', { live_id: '501', period_id: '31' })
  await app.back()
  // Posted after the return, so the list shows three things at once: the own line survived, the
  // history was not added a second time, and new lines still arrive.
  postToGroup(group(), '回来了？', { from: guest('老周') })
  await expect(viewer.chatLines).toHaveText([...HISTORY, '我：<b>你好</b>', '老周：回来了？'])

  await viewer.tap('返回')
  await app.isAt(HOME)
})

test('two customers chat and like until the live ends', async ({ app, newApp }) => {
  // The awaits run one after the other: the first viewer is completely in the room before the
  // second app is started.
  const [li, wang] = [await join(app), await join(await newApp(), 'newcomer')]
  // The sender sees the banned line as if it had gone out. The harmless line sent after it lets
  // the test check the other side: once that one has arrived there, the banned one is not merely
  // late.
  await li.say(`${BANNED_WORD}更便宜`)
  await li.sees(`我：${BANNED_WORD}更便宜`)
  await li.say('你好')
  await li.sees('我：你好')
  await expect(wang.chatLines).toHaveText([...HISTORY, '李秀英：你好'])

  await li.button('点赞').click({ clickCount: 5 })
  await expect(wang.frame.getByLabel('点赞数')).toHaveText('5', { timeout: 20_000 })

  // A guest forges the notice that closes a live. The plain line behind it acts as a marker: when
  // it shows, the forgery has been received, and the missing dialog means that it was ignored.
  postToGroup(group(), { type: MessageType.notice, sub_type: 'close_live' }, { from: guest('老周') })
  postToGroup(group(), '骗到你们了吗', { from: guest('老周') })
  await li.sees('骗到你们了吗')
  await expect(li.frame.getByRole('dialog')).toHaveCount(0)

  endLive({ id: LiveId.live })
  for (const viewer of [li, wang]) {
    await viewer.answerModal('直播已结束')
    await viewer.app.isAt(HOME)
  }
})

test('a text is kept when it cannot go, and goes once however often it is submitted', async ({ app }) => {
  const viewer = await join(app)
  failNext({ name: 'wukongMessageCheckBanned', msg: '审核服务繁忙' })
  await viewer.say('在吗')
  await app.seesToast('审核服务繁忙')

  // Holding the answer keeps the first submission open while the second Enter arrives. The total
  // of two requests is the failed one from above plus this one; a third would mean that the same
  // text was submitted twice.
  const release = holdNext({ name: 'wukongMessageCheckBanned' })
  await viewer.chatInput.press('Enter')
  await viewer.chatInput.press('Enter')
  release()
  await expect(viewer.chatInput).toHaveValue('')
  await expect(viewer.chatLines).toHaveText([...HISTORY, '我：在吗'])
  expect(requestsTo('wukongMessageCheckBanned')).toHaveLength(2)

  // The large number outlasts repeated attempts to join, so the room stays full until admit()
  // lifts the failure.
  const admit = failNext({ name: 'wukongMessageJoin', msg: '直播间已满', times: 100 })
  // Opens the room again in the same app. The older viewer can still be used, because its locators
  // look up their elements anew on every use.
  await LiveViewer.open(app)
  await app.seesToast('直播间已满')
  await viewer.say('有人吗')
  await app.seesToast('直播间已满')
  await expect(viewer.chatInput).toHaveValue('有人吗')
  admit()
  await viewer.tap('发送')
  await viewer.sees('：有人吗')

  // The room now has no group to send to. The text must stay in the field, and not even the
  // history may appear as chat lines.
  liveRoomOf(LiveId.live).room_id = ''
  await (await LiveViewer.open(app)).say('在吗')
  await app.seesToast('缺少群频道信息，请稍后重试')
  await expect(viewer.chatInput).toHaveValue('在吗')
  await expect(viewer.chatLines).toHaveCount(0)
})

test('a long chat draws only its end, scrolls back to its start and follows the next line', async ({ app }) => {
  const viewer = await join(app)
  // One sender: a line waits for its sender's name, so the lines of several strangers can overtake each other.
  floodGroup({ group: group(), count: 100, senders: 1 })
  await expect(viewer.text('第100条留言')).toBeInViewport()
  // 103 lines exist by now, three from the history and a hundred from the flood, but fewer than 50
  // may be in the page.
  expect(await viewer.chatLines.count()).toBeLessThan(50)

  // The chat counts its scroll position from the bottom, so going up means negative values, and
  // the browser stops at the top of what is drawn. Older lines are added on the way, which moves
  // the top further off; hence the jump is repeated at once until the notice at the very beginning
  // is in view.
  await expect(async () => {
    await viewer.frame.getByRole('log').evaluate((chat) => (chat.scrollTop = -chat.scrollHeight))
    await expect(viewer.text('通知')).toBeInViewport({ timeout: 200 })
  }).toPass({ intervals: [0] })
  await expect(viewer.chatLines).toHaveCount(HISTORY.length + 100)

  // The view is still at the oldest lines here, so the new line has to bring it back to the end.
  postToGroup(group(), '还有问题', { from: guest('老周') })
  await expect(viewer.text('还有问题')).toBeInViewport()
})

test('a manager pins a line, starts a check-in and is warned', async ({ app, newApp }) => {
  const [manager, customer] = [await join(app, 'manager'), await join(await newApp())]
  const pinned = (viewer: LiveViewer) => viewer.frame.getByTestId('pinned-comment')
  await customer.say('讲得真好')
  await manager.tap('李秀英：讲得真好')
  await manager.answerModal('是否置顶 李秀英 的评论：讲得真好')
  await app.seesToast('置顶成功')
  await expect(pinned(customer)).toHaveText('置顶李秀英：讲得真好')
  await pinned(manager).click()
  await manager.answerModal('是否取消置顶 李秀英 的评论：讲得真好')
  await expect(pinned(customer)).toBeHidden()

  await manager.chooseMore('发起打卡')
  await app.seesToast('打卡已发起')
  await customer.sees('观看直播确认')
  // The back button must not get rid of the question: the same dialog is answered right after it.
  await customer.app.pressBack()
  await customer.answerModal('观看直播确认', '正在观看')
  await expect.poll(() => customerRecord().checked_in).toBe(true)

  await manager.tap('分享')
  await manager.tap('微信')
  await manager.tap('小程序直播二维码')
  const poster = app.page.getByRole('dialog', { name: '海报' })
  await poster.getByText('微信好友').waitFor()
  // The warning arrives while the poster covers the room. The poster belongs to the outer page and
  // the warning to the frame, so the first press of back has to close the poster and leave the
  // warning waiting for its answer.
  postLiveNotice(LiveId.live, 'warn_streamer', { warning_count: 2 })
  await expect(manager.frame.getByRole('dialog')).toHaveCount(1)
  await app.pressBack()
  await expect(poster).toBeHidden()
  await manager.answerModal('您的直播行为触发了风控警告2次', '知道了')
  for (const viewer of [manager, customer]) await expect(viewer.frame.getByRole('dialog')).toHaveCount(0)
})

/** Finds 李秀英 in the list of viewers and chooses what to do with her. */
async function ban(manager: LiveViewer, action: '禁言' | '拉黑') {
  const audience = manager.dialog('观众列表')
  await manager.chooseMore('观众列表')
  await audience.getByRole('textbox').fill('李秀英')
  await manager.tap('搜索')
  // Exactly one row may be left, since the taps on "更多" and on the action below name no person and
  // would otherwise be ambiguous.
  await expect(audience.getByRole('listitem')).toHaveText([/^李秀英 \(138\*{4}0001\)进入时间：/])
  await manager.tap('更多')
  await manager.tap(action)
  await manager.app.seesToast(`已${action}`)
}

test('a manager mutes a customer, who finds out on coming back that they may write again', async ({ app, newApp }) => {
  const [manager, customer] = [await join(app, 'manager'), await join(await newApp())]
  await ban(manager, '禁言')
  await expect(customer.chatInput).toHaveAttribute('placeholder', '你已被禁言')
  // The customer leaves before the mute is lifted, so the change happens while the room is not in
  // front of them.
  await customer.tap('反馈')
  await customer.app.isAt('/pages/live/files/complain/index')

  await manager.dialog('观众列表').getByLabel('返回').click()
  await manager.tap('禁言列表')
  await manager.tap('移除')
  await manager.answerModal('确定将该用户移出禁言名单吗？', '移除')
  await manager.sees('暂无数据')
  // More lines than the history holds.
  floodGroup({ group: group(), count: 60, senders: 1 })
  // The release now lies behind 60 newer lines. Reading the recent history on return is not enough
  // to notice it; the room has to learn the current state in some other way.
  await customer.app.back()
  await expect(customer.chatInput).toHaveAttribute('placeholder', '说点什么...')
})

test('a customer whom a manager blacklists loses the live, even under an open question', async ({ app, newApp }) => {
  const [manager, customer] = [await join(app, 'manager'), await join(await newApp())]
  startCheckin({ id: LiveId.live })
  await customer.sees('观看直播确认')
  await ban(manager, '拉黑')
  await customer.sees('你已被拉黑')
  // The combined locator counts both elements, so zero means that the video and the open question
  // are both gone.
  await expect(customer.video.or(customer.dialog('观看直播确认'))).toHaveCount(0)
  // Entering again must be refused as well, which shows that the ban is held in the record and not
  // just in the page that was open.
  await (await LiveViewer.open(customer.app)).answerModal('你已被拉黑')
})

test('an administrator pages through the audience and removes a manager', async ({ app, newApp }) => {
  const [admin, manager] = [await join(app, 'admin'), await join(await newApp(), 'manager')]
  await admin.chooseMore('观众列表')
  const rows = admin.dialog('观众列表').getByRole('listitem')
  // The audience arrives in pages of 20, with 45 people in total. Bringing the last row into view
  // fetches the next page, and the count has to be reached before scrolling again, or the last row
  // would still be an old one.
  for (const count of [20, 40, 45]) {
    await expect(rows).toHaveCount(count)
    await rows.last().scrollIntoViewIfNeeded()
  }
  await admin.sees('数据已全部加载')
  await admin.dialog('观众列表').getByLabel('返回').click()

  await admin.tap('管理员列表')
  await admin.sees('陈晓岚（13900000001）')
  await admin.tap('移除')
  await admin.answerModal('确定将该用户从管理员列表移除吗？', '移除')
  await manager.app.seesToast('你已被移除直播间管理员角色')
  await manager.tap('更多操作')
  // The full list is compared, so entries for managers such as "观众列表" or "发起打卡" must have gone
  // from a page that was open all along.
  await expect(manager.frame.locator('.more-sheet__item')).toHaveText(['投诉', '活动列表', '我的奖品', '取消'])
})

test('the more sheet leads to the activities and to the prizes won', async ({ app }) => {
  const viewer = await join(app)
  await viewer.chooseMore('活动列表')
  await viewer.dialog('活动列表').getByLabel('关闭').click()
  await viewer.chooseMore('我的奖品')
  await app.isAt('/pages/live/files/lottery/records/index', { live_id: '501' })
})

test('an employee shares the room, and the customer who follows the link complains', async ({ app, newApp }) => {
  const employee = await join(app, 'service')
  for (const choice of ['分享', '其他', 'APP直播链接（市场）']) await employee.tap(choice)
  await app.answerDevice('系统分享')
  const [shared] = deviceCalls('shareSheet.shareText')
  expect(shared).toEqual(expect.objectContaining({ link: expect.stringContaining('call_code') }))

  const customer = new LiveViewer(await newApp())
  await customer.app.open(HOME, { as: 'customer' })
  await customer.app.openLink(String(shared?.link))
  // The address of the room carries the bind id, 9501, whereas the complaint stored below carries
  // the live's own id, 501. Mixing up the two would still look plausible on screen.
  await customer.app.isAt(LIVE_HOST, { live_id: '9501', sharer_id: '5' })

  await customer.chooseMore('投诉')
  await customer.frame.getByRole('radio', { name: '诱导私下交易' }).click()
  // The first attempt fails and the form has to stay open with its reason chosen, because the
  // second tap submits without choosing again.
  failNext({ name: 'createComplaint' })
  await customer.tap('确认举报')
  await customer.app.seesToast('服务器异常')
  await customer.tap('确认举报')
  await customer.app.seesToast('提交成功')
  expect(complaints().rows).toContainEqual(expect.objectContaining({ reason: '诱导私下交易', live_id: '501' }))
  expect(customerRecord().sharer_id).toBe('5')
})

test('unsent text gives the buttons back when the field loses the focus', async ({ app }) => {
  const viewer = await join(app)
  await viewer.chatInput.fill('还没写完')
  await expect(viewer.button('更多操作')).toBeHidden()
  await viewer.chatInput.blur()
  await expect(viewer.button('更多操作')).toBeVisible()
  await expect(viewer.chatInput).toHaveValue('还没写完')
})

test('the list that is loaded after a ban follows the text in the search field', async ({ app }) => {
  const manager = await LiveViewer.open(app, 'live', { as: 'manager' })
  await manager.chooseMore('观众列表')
  // The text is typed but never submitted, so the list still shows everybody when the first row is
  // muted. The reload that follows must use what the field holds by then, which leaves a single
  // row.
  await manager.frame.getByLabel('输入手机号或昵称').fill('老周')
  await manager.button('更多').first().click()
  await manager.tap('禁言')
  await expect(manager.dialog('观众列表').getByRole('listitem')).toHaveText([/老周爱下棋/])
})
