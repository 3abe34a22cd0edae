/*
 * Plays staff who tag trainees and send them mass messages, in browser pages served by the
 * sandbox. The steps go through `app`; the outcome is read from the page, from the requests that
 * `requestsTo` has recorded, or from the sandbox's own chats through `chatBetween`. `failNext`,
 * `holdNext` and `loseAnswer` have to be set before the step whose request they are meant for.
 * Several tests hand their recipients to the sending page through the stored
 * `group_send_students`, instead of ticking them in the list.
 */
import { withoutImPrefix } from '@/utils/imUid'
import { failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { chatBetween, guest } from '../../sandbox/im'
import { userOf } from '../../sandbox/seed/account/users'
import { chatLines, chatWith, chooseChatAction, MESSAGE_TAB, openChat, say } from '../support/chat'
import { expect, test } from '../support/journey'
import { loseAnswer } from '../support/lostAnswer'
import { pickPictureAfter } from '../support/pictures'
import { touch } from '../support/touch'
import { SUB_PAGES, switchPharmacy, tapInDialog, tick, TRAINEE_LIST } from '../support/trainees'

const RECIPIENTS = '/pages/live/files/groupSendHelper/index'
const GROUP_SEND = '/pages/live/files/groupSendChat/index'

test('staff make a tag, fill it, take a member out, rename it and delete it', async ({ app }) => {
  await app.open(TRAINEE_LIST, { as: 'service' })
  await app.tap('标签')
  await app.sees('老顾客')
  await app.tap('新建')
  await app.fill('标签名称', '周六义诊')
  await app.tap('确定')
  await app.sees('当前标签无成员')
  await app.tap('添加')
  await tick(app, '张德顺')
  await tick(app, '刘桂芳')
  // The answer is held so that both clicks fall while the first request is under way. Without it,
  // the answer could arrive between them and the double click would prove nothing.
  const release = holdNext({ name: 'addStudentToLabel' })
  await app.button('选中(2)').dblclick()
  release()
  await app.seesToast('添加成功')
  // The page and the exact list are both checked, so that neither an extra navigation nor a member
  // added twice goes unseen.
  await app.isAt(`${SUB_PAGES}/addTagMembers`)
  await expect(app.page.getByRole('listitem')).toHaveText(['张德顺', '刘桂芳'])

  await app.back()
  await app.tap(/^周六义诊\s*\(2\)/)
  await app.tap('移出')
  await tick(app, '张德顺')
  await tick(app, '刘桂芳')
  // Two are ticked, and one of them is unticked again in the dialog: 2 - 1 = 1, the number on the
  // button below.
  await app.tap('查看已选学员')
  await tick(app, '刘桂芳')
  await tapInDialog(app, '选中(1)')
  await app.tap('移出(1)')
  // The app is left while the choice is still open; the selection has to outlast that, since the
  // choice is made after coming back.
  await app.leave()
  await app.comeBack()
  await app.quiet()
  await app.chooseAction('从标签中移出联系人')
  await app.seesToast('移出成功')
  await expect(app.page.getByRole('listitem')).toHaveText(['刘桂芳'])

  await app.back()
  await app.tap('编辑')
  await app.tap('修改周六义诊')
  await app.chooseAction('更改标签名称')
  await app.fill('标签名称', '周日义诊')
  await app.tap('确定')
  await app.seesToast('更改成功')
  await app.tap('修改老顾客')
  await app.chooseAction('删除标签')
  await app.seesToast('删除成功')
  await expect(app.button('修改老顾客')).toHaveCount(0)
  // Four seeded tags and the new one make five. One was deleted by itself and two go here, which
  // leaves two tags beside the box that selects all.
  await tick(app, '周日义诊')
  await tick(app, '糖尿病')
  await app.tap('删除(2)')
  await expect(app.page.getByRole('checkbox')).toHaveText([/高血压/, /重点回访/, '全选'])
})

test('tags are dragged and cleaned up, and the remarks then show it and keep what was typed', async ({ app }) => {
  await app.open(`${SUB_PAGES}/settingsRemark`, { as: 'service', query: { studentId: 301 } })
  await app.sees('高血压、重点回访')
  // This is typed but not saved. The last line of the test looks for it after the way through the
  // tag pages and back.
  await app.fill('备注', '耳背，请大声说话')
  await app.tap(/^标签\s*高血压、重点回访/)
  await tick(app, '糖尿病')
  await app.tap('管理')
  await app.answerModal('保存本次编辑?', '保存')
  // The finger stays down until `lift` is called. The dragged tag then stands third, behind the
  // two that it was moved past.
  const lift = await touch(app.page.getByLabel('拖动高血压'), 0, 120)
  await lift()
  await expect(app.page.getByRole('checkbox')).toHaveText([/糖尿病/, /重点回访/, /高血压/, /老顾客/])

  await app.tap('清理(0)')
  await app.seesToast('请选择标签')
  await tick(app, '高血压')
  await app.tap('清理(1)')
  await app.isAt(`${SUB_PAGES}/settingsRemark`)
  // 糖尿病 was saved on the way to the management page and 高血压 was cleaned up there, so the remarks
  // must show both changes without a reload by the test.
  await expect(app.button(/^标签\s*糖尿病、重点回访$/)).toBeVisible()
  await expect(app.page.getByRole('textbox', { name: '备注' })).toHaveValue('耳背，请大声说话')
})

test('a text, a picture and a course card reach an open chat, and stay there', async ({ app: staff, newApp }) => {
  const customer = await newApp()
  await Promise.all([staff.open(TRAINEE_LIST, { as: 'assistant' }), openChat(customer, 'customer', 'assistant')])
  await staff.tap('群发助手')
  await staff.isAt(RECIPIENTS, { columnIndex: '0', campIndex: '0' })
  for (const name of ['李秀英', '张德顺', '钱玉珍', '孙宝根', '刘桂芳']) await tick(staff, name)
  await expect(staff.button('查看已选学员')).toHaveText('5')
  await staff.tap('查看已选学员')
  // A second tick takes a choice back: 5 - 2 = 3.
  for (const name of ['孙宝根', '刘桂芳']) await tick(staff, name)
  await tapInDialog(staff, '选中(3)')
  await staff.sees('你将发送信息给3个学员:', '李秀英,张德顺,钱玉珍')

  await say(staff, ' 周六上午免费测血压 ')
  await pickPictureAfter(staff, () => chooseChatAction(staff, '照片'))
  // Waiting for the picture before the card is sent fixes the order of text, picture and card that
  // is checked below.
  await expect(customer.button('查看图片')).toBeVisible()
  await chooseChatAction(staff, '课程')
  await staff.button('课程分享').first().click()
  await expect(chatLines(staff)).toHaveCount(3)
  await expect(chatLines(staff, '发送中')).toHaveCount(0)
  // `length` checks how many ids are sent without naming them. Three trainees were chosen but two
  // ids go out, so the two numbers must not be taken for the same.
  expect(requestsTo('wukongMessageBroadcast')[0]?.params).toMatchObject({ union_ids: { length: 2 }, label_ids: [] })

  // The first round changes nothing and checks what arrived live; the second reloads the page, so
  // the same three lines must come from what was stored.
  for (const arrive of [() => undefined, () => customer.page.reload()]) {
    await arrive()
    await expect(chatLines(customer)).toHaveText([/周六上午免费测血压$/, '', /一日三餐怎么吃$/])
    await expect(customer.page.locator('img[src*="broadcast"]')).toBeVisible()
  }
  await customer.open(MESSAGE_TAB, { as: 'customer' })
  await expect(chatWith(customer, '林小满')).toContainText('[分享]')
})

test('a message to two tags reaches a shared trainee once, and a link cannot add tags', async ({ app }) => {
  await app.open(RECIPIENTS, { as: 'assistant' })
  await app.tap('标签')
  await tick(app, '高血压')
  // The search hides the tag that is already ticked, which must still count in the 2 below.
  await app.fill('搜索', '回访')
  await expect(app.page.getByRole('checkbox', { name: '高血压' })).toHaveCount(0)
  await tick(app, '重点回访')
  await app.tap('选中(2)')
  await app.isAt(GROUP_SEND, { labelIds: '[1,3]' })
  await app.sees('你将发送信息给6个学员:')
  await app.fill('消息', '记得量血压')
  await app.back()
  await app.tap('选中(2)')
  await expect(app.page.getByRole('textbox', { name: '消息' })).toHaveValue('记得量血压')
  await app.tap('发送')
  // This trainee carries both tags, so a message sent once for each tag would give a length of 2.
  await expect.poll(() => chatBetween(userOf('assistant'), guest('张德顺'))).toHaveLength(1)

  failNext({ name: 'wukongMessageBroadcast' })
  await say(app, '周六停诊')
  await expect(chatLines(app, '周六停诊')).toContainText('发送失败')
  // A failed line belongs to the recipients it was meant for. Unticking one tag leaves another
  // audience, which shows 0 failed lines; ticking it again brings back the first audience and its
  // 1 line.
  for (const [chosen, failed] of [
    ['选中(1)', 0],
    ['选中(2)', 1],
  ] as const) {
    await app.back()
    await tick(app, '重点回访')
    await app.tap(chosen)
    await app.sees('你将发送信息给')
    await expect(chatLines(app, '周六停诊')).toHaveCount(failed)
  }
  await say(app, '周六停诊')
  await expect(chatLines(app, '发送中')).toHaveCount(0)
  await expect(chatLines(app, '发送失败')).toHaveCount(0)

  const storage = { group_send_students: JSON.stringify([{ id: 301, union_id: 'union-1' }]) }
  // The link names tag 4 while the storage holds one trainee. The request must go to the trainee
  // alone, with no tag.
  await app.open(GROUP_SEND, { as: 'assistant', query: { labelIds: [4] }, storage })
  await say(app, '只给您')
  const sentTags = () => requestsTo('wukongMessageBroadcast').map(({ params }) => params.label_ids)
  // The refused request is recorded too: the first message, the failed one and its repetition give
  // three times [1, 3], and the message from the link gives the empty list.
  await expect.poll(sentTags).toEqual([[1, 3], [1, 3], [1, 3], []])

  await loseAnswer(app, 'wukongMessageBroadcast')
  await say(app, '周六体检')
  await app.answerModal('消息可能已经送达')
  // Without an answer nobody can tell whether the message went out, so the line must not read as a
  // plain failure, which would invite sending it twice.
  await expect(chatLines(app, '周六体检')).toContainText('可能已送达')
})

test('mass messages reach their trainees while staff look for a lesson in another pharmacy', async ({ app }) => {
  const recipient = guest('张德顺')
  const storage = { group_send_students: JSON.stringify([{ union_id: withoutImPrefix(recipient) }]) }
  await app.open(GROUP_SEND, { as: 'manager', storage })
  // With the first message held, the second is written while it is still under way, and the
  // pharmacy is switched before either has an outcome. Both must arrive all the same.
  const release = holdNext({ name: 'wukongMessageBroadcast' })
  await say(app, '周六义诊')
  await say(app, '请带好病历')
  await chooseChatAction(app, '课程')
  await switchPharmacy(app, /滨江店/)
  release()
  await expect.poll(() => chatBetween(userOf('manager'), recipient)).toHaveLength(2)
  await app.back()
  // The look into the other pharmacy must not last: going back restores the stored pharmacy, which
  // is polled because that may take a moment.
  await expect.poll(async () => String(await app.stored('drugStoreId'))).toBe('1')
})
