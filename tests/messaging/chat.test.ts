/*
 * Follows private chats from the message list into the conversation, with one or two apps and the
 * sandbox as the peer. Messages arrive in two ways, live over the IM connection and as pages of
 * history, and many tests make the two overlap to check that lines are neither lost, doubled nor
 * put out of order. Sending goes through a server request of its own, so it can be held or refused
 * apart from the connection. Where a step follows the opening of a chat, joinOf or quiet lets the
 * opening settle first, or its requests could meet a fault meant for later ones.
 */
import { IMAGE_MARK, SHARE_CARD_MARK } from '@/utils/imMessage'
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { dropIm, postToPerson, sendChat } from '../../sandbox/im'
import { mapScene } from '../../sandbox/seed/sharing/sceneCodes'
import { userOf } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { chatLines, chatWith, chooseChatAction, joinOf, MESSAGE_TAB, openChat, say } from '../support/chat'
import { compose } from '../support/compose'
import { expect, test } from '../support/journey'
import { pickPictureAfter } from '../support/pictures'

/** Scrolls to the top until that asks for the page, whatever the list's own scrolls do meanwhile. */
async function askForPage(app: App, page: number) {
  const list = app.page.locator('.chat-scroller .uni-scroll-view').last()
  await expect(async () => {
    await list.evaluate(async (area) => {
      // Moving away from the top and waiting two frames makes the step to 10 a fresh arrival
      // there. Setting the position that the list already has would raise no scroll event.
      area.scrollTop = 200
      await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
      area.scrollTop = 10
    })
    // The short timeout ends a try that had no effect, so that toPass can scroll again.
    await expect.poll(() => requestsTo('wukongMessageChat').at(-1)?.params.page, { timeout: 500 }).toBe(String(page))
  }).toPass()
}

const chooseColumn = (app: App, name: string) => app.choose('栏目', name)

test('two people chat: each message shows once, and is marked read', async ({ app: staff, newApp }) => {
  const customer = await newApp()
  await Promise.all([customer.open(MESSAGE_TAB, { as: 'newcomer' }), openChat(staff, 'service', 'newcomer')])
  await customer.sees('暂无消息')

  await say(staff, '  王叔叔，药到了  ')
  // 未读 follows the text directly, so the blanks typed at its end must have been cut off.
  await expect(chatLines(staff, '药到了')).toHaveText([/王叔叔，药到了未读$/])
  // The entry reads as one string: 1 unread message, the name, 刚刚 for the time, then the text.
  // After the visit the same entry has to come without the leading 1.
  await expect(chatWith(customer, '周小禾')).toHaveText('1周小禾刚刚王叔叔，药到了')

  // joinOf is called before the click, so the wait is already running when the click causes the
  // join.
  await Promise.all([joinOf(customer), chatWith(customer, '周小禾').click()])
  await expect(chatLines(staff, '未读')).toHaveCount(0)
  await say(customer, '下午来取')
  for (const app of [staff, customer]) await expect(chatLines(app)).toHaveText([/药到了$/, /下午来取$/])

  await customer.tap('返回')
  await expect(chatWith(customer, '周小禾')).toHaveText('周小禾刚刚下午来取')
})

test('older pages appear above without moving the view or repeating a line', async ({ app }) => {
  await app.open(MESSAGE_TAB, { as: 'customer' })
  await app.fill('搜索', '小禾')
  await Promise.all([joinOf(app), chatWith(app, '周小禾').click()])
  await app.sees('昨天 09:05')
  // The new message moves the history on by one, so page 2 begins with a line that is already
  // shown. The counts fit pages of 20: 20 lines and the new one make 21, page 2 adds 19 unknown
  // ones for 40, and page 3 the last 6 for 46.
  sendChat({ from: 'service', to: 'customer', content: '这条消息把每一页都往后挤了一条' })
  await expect(chatLines(app, '往后挤')).toBeInViewport()
  await expect.poll(() => requestsTo('wukongMessageRead')).toHaveLength(1)

  for (const [page, count] of [
    [2, 40],
    [3, 46],
  ] as const) {
    // Held so that the loading text shows and the top bubble can be measured before the older
    // lines arrive.
    const release = holdNext({ name: 'wukongMessageChat' })
    await askForPage(app, page)
    await app.sees('加载中...')
    // The handle stays with this very bubble. A locator with first() would find the new top line
    // once the page has loaded.
    const bubble = await app.page.locator('.chat-bubble').first().elementHandle()
    const place = await bubble?.boundingBox()
    release()
    await expect(chatLines(app)).toHaveCount(count)
    // A precision of -0.5 allows a shift of about 1.6 pixels, which is 10 to the power 0.5,
    // halved. If no place could be measured, NaN matches nothing and the check fails.
    await expect.poll(async () => (await bubble?.boundingBox())?.y).toBeCloseTo(place?.y ?? NaN, -0.5)
  }
  await app.sees('你已加入「慢病调养课堂」第 8 期', '[文件] 家庭血压记录表.pdf', '各位学员')
})

test('a picture reaches both sides, and a refused text stays as failed', async ({ app: customer, newApp }) => {
  const staff = await newApp()
  await Promise.all([openChat(customer, 'newcomer', 'service'), staff.open(MESSAGE_TAB, { as: 'service' })])
  await chooseChatAction(customer, '照片')
  await expect(customer.button('课程')).toHaveCount(0)
  // Any answer takes the loading overlay down.
  await customer.quiet()
  // The upload can't go on without the signature, which keeps both progress texts on the page long
  // enough to be seen.
  const release = holdNext({ name: 'getOssSignature' })
  await pickPictureAfter(customer, () => customer.answerModal('是否继续发送照片？', '继续'))
  await customer.sees('上传中...', '发送中')
  release()

  await chatWith(staff, '[图片]').click()
  await staff.tap('查看图片')
  await expect(staff.page.locator('uni-swiper img[src*="private_chat"]')).toBeVisible()
  // The line shown during the upload and the message that was sent must end up as one, hence
  // exactly one picture button.
  await expect(chatLines(customer, '发送中')).toHaveCount(0)
  await expect(customer.button('查看图片')).toHaveCount(1)
  // The picture goes out as type 2 with a mark for its text and its width as a field of its own.
  expect(requestsTo('wukongMessageSend')[0]?.params).toMatchObject({ type: 2, content: IMAGE_MARK, width: 64 })

  failNext({ name: 'wukongMessageSend', status: 400, msg: '发送太频繁' })
  await say(customer, '看得清吗')
  await expect(chatLines(customer, '看得清吗')).toContainText('发送失败')
  // Here the request succeeds, but its answer carries a message for the user, which must appear as
  // a dialog and not as a failed line.
  answerNext({ name: 'wukongMessageSend', data: { message: '客服已下班，明早回复您' } })
  await say(customer, '在吗')
  await customer.answerModal('客服已下班，明早回复您')
})

test('staff send a lesson, whose card leads the customer to it', async ({ app: staff, newApp }) => {
  const customer = await newApp()
  await Promise.all([openChat(staff, 'service', 'customer'), customer.open(MESSAGE_TAB, { as: 'customer' })])
  await chooseChatAction(staff, '课程')
  await staff.sees('1小时5分')
  await expect(staff.button('课程分享')).toHaveCount(2)
  await chooseColumn(staff, '家庭安全用药')
  await staff.sees('暂无课程/招生')
  await chooseColumn(staff, '慢病调养课堂')
  await staff.page.getByRole('tab', { name: '第 9 期' }).click()
  await staff.sees('慢病用药的五个误区')

  // An answer without a code makes sharing fail once. The same tap has to work the next time,
  // without leaving the page.
  answerNext({ name: 'QrCodeMap', data: {} })
  await staff.tap('课程分享')
  await staff.seesToast('分享失败')
  await staff.tap('课程分享')
  await staff.seesToast('已生成分享信息')
  await staff.back()

  const card = '[课程分享] 慢病用药的五个误区'
  // The list shows only [分享], while the card in the chat carries the lesson's title.
  await chatWith(customer, '[分享]').click()
  await customer.tap(card)
  await customer.isAt('/pages/live/files/qhLiveRoom/certif')
  expect(await customer.stored('live_campPeriod')).toBe('102')
  await expect(staff.button(card)).toBeInViewport()

  await staff.tap('学员信息')
  await staff.isAt('/pages/live/files/studentList/sub_pages/studentDetails', {
    id: '301',
    columnId: '1',
    names: '李秀英',
  })
})

test('odd messages show as plain text, and another chat’s not at all', async ({ app }) => {
  // Markup, a share card whose JSON breaks off, an unknown type, and a text whose content is an
  // object. In the same order they show as typed, as raw text, as [消息] and as an empty line.
  const odd = ['<img src=x onerror=alert(1)>', `${SHARE_CARD_MARK}\n{"title":`, { type: 77 }, { type: 1, content: {} }]
  await openChat(app, 'newcomer', 'service')
  // This one reaches the same phone from another sender. The open chat has to tell the two apart,
  // as a fifth line would break the check below.
  postToPerson(userOf('newcomer'), '别人的消息', { from: userOf('manager') })
  for (const content of odd) sendChat({ from: 'service', to: 'newcomer', content })
  const shown = [/<img src=x onerror=alert\(1\)>$/, /share_card\s\{"title":$/, /\[消息\]$/, '']
  await expect(chatLines(app)).toHaveText(shown)
  // After the reload the lines come from the history and no longer live, and both ways have to
  // show them alike.
  await app.page.reload()
  await expect(chatLines(app)).toHaveText(shown)
})

test('a chat that comes back on top follows its channel again and catches up', async ({ app }) => {
  await openChat(app, 'newcomer', 'service')
  // Builds a card that leads to another conversation, so that tapping it opens a second chat above
  // the first.
  const qrCodeId = mapScene({ value: 'pages/message/conversation?channelId=im:union-4&unionId=union-4' })
  const content = `${SHARE_CARD_MARK}\n${JSON.stringify({ title: '问问店长', qrCodeId })}`
  sendChat({ from: 'service', to: 'newcomer', content })
  await Promise.all([joinOf(app), app.tap('[课程分享] 问问店长')])
  // Sent while the other chat is on top, so the first one has to fetch it on return. The message
  // after the return then shows that live delivery works again.
  sendChat({ from: 'service', to: 'newcomer', content: '您不在的时候' })
  await app.back()
  await app.sees('您不在的时候')
  sendChat({ from: 'service', to: 'newcomer', content: '您回来以后' })
  await expect(chatLines(app)).toHaveText([/问问店长$/, /您不在的时候$/, /您回来以后$/])
})

test('a chat misses nothing that comes as it opens, or while the connection is down', async ({ app }) => {
  sendChat({ from: 'service', to: 'newcomer', content: '一' })
  await app.open(MESSAGE_TAB, { as: 'newcomer' })
  await chatWith(app, '周小禾').waitFor()
  await chatWith(app, '周小禾').click()
  // Polling every 10 milliseconds catches the history request early, so the second message falls
  // into the time while the chat is still opening. Whichever way it arrives, it must show once.
  await expect.poll(() => requestsTo('wukongMessageChat'), { intervals: [10] }).not.toHaveLength(0)
  sendChat({ from: 'service', to: 'newcomer', content: '二' })
  await expect(chatLines(app)).toHaveText([/一$/, /二$/])

  const loads = requestsTo('wukongMessageChat').length
  // With the load after the reconnect held, 五 comes in live while 三 is still missing. Once
  // released, 三 has to go to its place before 四 and not to the end.
  const release = holdNext({ name: 'wukongMessageChat' })
  dropIm({ account: 'newcomer' })
  sendChat({ from: 'service', to: 'newcomer', content: '三' })
  await say(app, '四')
  await expect.poll(() => requestsTo('wukongMessageChat').length).toBe(loads + 1)
  sendChat({ from: 'service', to: 'newcomer', content: '五' })
  await chatLines(app, '五').waitFor()
  release()
  await expect(chatLines(app)).toHaveText([/一$/, /二$/, /三$/, /四未读$/, /五$/])
})

test('messages that could not be fetched after a reconnect can be asked for again', async ({ app }) => {
  await app.open(MESSAGE_TAB, { as: 'customer' })
  await Promise.all([joinOf(app), chatWith(app, '周小禾').click()])
  // Loads from the opening have to be over, or one of them would use up the failure meant for the
  // fetch after the reconnect.
  await app.quiet()
  failNext({ name: 'wukongMessageChat' })
  dropIm({ account: 'customer' })
  sendChat({ from: 'service', to: 'customer', content: '药到了' })
  await expect(app.button(/重试/)).toBeInViewport()
  sendChat({ from: 'service', to: 'customer', content: '下午来取' })
  await chatLines(app, '下午来取').waitFor()
  // The gap must not be hidden by the later message: the missed line stays away and the retry
  // button remains until it is tapped. Then both lines stand in the order of sending.
  await expect(chatLines(app, '药到了')).toHaveCount(0)
  await app.tap(/重试/)
  await expect(chatLines(app, /药到了|下午来取/)).toHaveText([/药到了$/, /下午来取$/])
  await expect(app.button(/重试/)).toHaveCount(0)
})

test('messages are marked read once the user can see them', async ({ app }) => {
  await openChat(app, 'newcomer', 'service')
  await app.page.clock.install()
  await app.leave()
  sendChat({ from: 'service', to: 'newcomer', content: '记得吃药' })
  // The app is in the background here, so the wait asks only that the line exists, not that it can
  // be seen.
  await chatLines(app, '记得吃药').waitFor({ state: 'attached' })
  // Two seconds pass at once on the installed clock, so that a delayed read mark would have had
  // its chance to go out.
  await app.page.clock.runFor(2000)
  await app.quiet()
  expect(requestsTo('wukongMessageRead')).toEqual([])
  await app.comeBack()
  await expect.poll(() => requestsTo('wukongMessageRead')).toHaveLength(1)
})

test('texts reach the peer whole, and in the order in which they were sent', async ({ app }) => {
  await openChat(app, 'newcomer', 'service')
  // The first send is still open while the second text is entered, so the second must not overtake
  // it.
  const release = holdNext({ name: 'wukongMessageSend' })
  await say(app, '先吃这个')
  await say(app, '再吃那个')
  release()
  await expect(chatLines(app, '未读')).toHaveText([/先吃这个/, /再吃那个/])
  // Entered through compose instead of say and sent by a tap straight away: all of 一次5mg has to go
  // out, not just a part.
  await compose(app.page.getByRole('textbox', { name: '消息' }), '一次5mg')
  await app.tap('发送')
  await expect(chatLines(app, '未读')).toHaveText([/先吃这个/, /再吃那个/, /一次5mg/])
})

test('a text that fails after the user has left, and one half written, are there at the next visit', async ({
  app,
}) => {
  await app.open(MESSAGE_TAB, { as: 'customer' })
  await Promise.all([joinOf(app), chatWith(app, '周小禾').click()])
  const release = holdNext({ name: 'wukongMessageSend' })
  await say(app, '药到了吗')
  await say(app, '我下午来取')
  await app.fill('消息', '还有')
  await app.back()
  // The first text is already on its way, held, so the failure strikes the second. That works only
  // because the second waits for the first: 药到了吗 arrives and 我下午来取 fails, both with the chat
  // closed.
  failNext({ name: 'wukongMessageSend' })
  release()
  await app.quiet()
  await chatWith(app, '周小禾').click()
  await expect(chatLines(app, '药到了吗')).toHaveText(/未读$/)
  await expect(chatLines(app, '我下午来取')).toHaveText(/发送失败$/)
  await expect(app.page.getByRole('textbox', { name: '消息' })).toHaveValue('还有')

  // The system closes the app in the background.
  await app.leave()
  await app.page.reload()
  // The server refused this text, so after a reload it can only come from what the app itself has
  // kept.
  await expect(chatLines(app, '我下午来取')).toHaveText(/发送失败$/)
})

test('a chat that a link opens takes nothing from the one before', async ({ app }) => {
  await app.open(MESSAGE_TAB, { as: 'customer' })
  await Promise.all([joinOf(app), chatWith(app, '周小禾').click()])
  await Promise.all([joinOf(app), app.openLink('cjapp://a/pages/message/conversation?unionId=union-4')])
  // The earlier chat still lies beneath the new one, hence the last heading.
  await expect(app.page.getByRole('heading', { level: 1 }).last()).not.toContainText('周小禾')
  await say(app, '请问几点关门')
  await expect(chatLines(app, '请问几点关门')).toContainText('未读')
  // The recipient in the request is what counts: a chat that kept its predecessor's peer would
  // send the question to the wrong person.
  expect(requestsTo('wukongMessageSend').at(-1)?.params.union_id).toBe('union-4')
})
