/*
 * Plays the staff side of archive and health form decisions, consultations and calls in a real
 * browser against the sandbox server. Each journey sets its scene by changing seeded records in
 * place or by queueing a fault, so both must happen before the tap that is meant to meet them.
 * What the user sees is checked on the page. What reached the server is checked in the recorded
 * traffic, where the number of requests often matters as much as their content.
 */
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { ArchiveId, archives } from '../../sandbox/seed/archives/archives'
import { familyMembers, PersonId } from '../../sandbox/seed/health/family'
import { MedicineId } from '../../sandbox/seed/shop/medicines'
import { quoteIdOf } from '../../sandbox/seed/shop/quotes'
import { ChatId, webChats } from '../../sandbox/seed/workbench/webChats'
import { AgentDesk, desktop } from '../support/AgentDesk'
import { expect, test } from '../support/journey'

/**
 * Anchored at both ends, so it matches only a button whose whole name is one of the two decisions.
 * A count of zero then means that neither is offered any more.
 */
const DECISIONS = /^(通过|拒绝)$/

test.describe('at a desk', () => {
  test.use(desktop)

  test('a doctor reads an archive and its package, and approves it once', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    // Queued before the archive opens, so the package's first load fails and the tap on 重试 gets
    // the real answer.
    failNext({ name: 'comboDetail' })
    await desk.take(`建档信息表 #${ArchiveId.pending}`, '审核')
    await desk.sees('体征数据', '已选：青霉素, 其他', '其他：芒果', '148/92 mmHg')
    // Opened straight from a chat, the archive has no page behind it and so no way back. The
    // product page opened further down does have one.
    await expect(desk.button('返回')).toHaveCount(0)
    await desk.tab('医生建议')
    await desk.sees('套餐加载失败')
    await desk.tap('重试')
    await desk.frame.getByRole('link', { name: '苯磺酸氨氯地平片' }).click()
    await desk.sees('产品详情', '处方药', /当前选择数量：\s*3/, '慢病用药')
    await desk.tap('返回')

    await desk.field('给客户健康建议').fill('按时服药')
    await desk.loseAnswers('PUT', '**/audit')
    // Holds the approval in flight until `release()`, which leaves time to press the other button.
    // `force` skips Playwright's wait for an enabled button, so the click is tried even if the
    // page has disabled it.
    const release = holdNext({ name: 'doctorReviewsHealthRecords' })
    await desk.tap('通过')
    await desk.button('拒绝').click({ force: true })
    release()
    await desk.seesToast('当前状态通过')
    await desk.sees(/当前状态：\s*通过/, '主任医师')
    await expect(desk.button(DECISIONS)).toHaveCount(0)
    await expect(desk.messages).toContainText(/建档审核通过\s*客服: 13900000002/)
    await expect(desk.echoes).toHaveText(['通过'])
    // Comparing the whole list proves two things at once: the approval was sent once, and the
    // click on 拒绝 sent nothing.
    expect(requestsTo('doctorReviewsHealthRecords').map(({ params }) => params)).toEqual([
      { id: String(ArchiveId.pending), action: 'approved', opinion: '按时服药' },
    ])
  })

  test('a customised package says so, and a refused decision reports nothing', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    await desk.take(`建档信息表 #${ArchiveId.pendingCustomised}`, '审核')
    await desk.tab('医生建议')
    await desk.sees('(客服已修改了套餐)', '温馨提示:共有5个套餐，上下滚动查看全部药品', '非药品')
    failNext({ name: 'doctorReviewsHealthRecords', msg: '档案已变更' })
    await desk.tap('拒绝')
    await desk.seesToast('档案已变更')
    // Reads the sandbox's own record of the chat, so a message that was stored but not yet drawn
    // would also be noticed.
    expect(webChats().get(ChatId.customisedArchive).messages).toEqual([])

    await desk.field('给客户健康建议').fill('请补充血压记录')
    // This time the decision is accepted while two other calls fail. The chat must still hear of
    // it, and the buttons must still go.
    failNext({ name: 'retrieveHealthRecordDetails' })
    failNext({ name: 'callUserJump' })
    await desk.tap('拒绝')
    await expect(desk.messages).toContainText('建档审核不通过')
    await expect(desk.button(DECISIONS)).toHaveCount(0)
    // Index 1 is the second attempt, because the refused one was recorded as well, at index 0.
    expect(requestsTo('doctorReviewsHealthRecords')[1]?.params.rejected_reason).toBe('请补充血压记录')
  })

  test('a doctor approves only what they have read, also when a rejected archive comes again', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    const archive = archives().get(ArchiveId.pending)
    // The server writes 0 for an age that only the ID number tells.
    familyMembers().get(PersonId.self).age = 0
    await desk.take(`建档信息表 #${ArchiveId.pending}`, '审核')
    await desk.tab('医生建议')
    // Expects an age from 60 to 99. The stored 0 cannot match, so the figure has to come from the
    // ID number.
    await desk.sees(/年龄：\s*[6-9]\d/)
    await desk.field('给客户健康建议').fill('按时服药')
    // Changes the archive behind the open page. The approval now rests on outdated answers, so the
    // page must ask for another reading and send no decision, yet keep the opinion already typed.
    archive.table = {
      ...archive.table,
      info_json: JSON.stringify([{ question: '已怀孕', type: 'input', input: '三个月' }]),
    }
    await desk.tap('通过')
    await desk.answerModal('档案刚刚有更新，请重新阅读后再继续')
    expect(requestsTo('doctorReviewsHealthRecords')).toEqual([])
    await expect(desk.field('给客户健康建议')).toHaveValue('按时服药')
    await desk.tab('建档信息收集表')
    await desk.sees('三个月')

    await desk.tab('医生建议')
    await desk.tap('拒绝')
    await desk.sees(/当前状态：\s*拒绝/)
    await expect(desk.field('给客户健康建议')).toHaveValue('按时服药')
    // Makes the same archive pending again, without a package. Opening it from the chat starts a
    // new round, so the opinion given with the last decision must not reappear.
    Object.assign(archive, { status: 'pending', table: { ...archive.table, quotes: null } })
    await desk.messages.getByRole('link', { name: '审核' }).click()
    await desk.sees('套餐信息：无产品')
    await expect(desk.field('给客户健康建议')).toHaveValue('')

    await desk.field('给客户健康建议').fill('停用阿司匹林')
    // Hands the archive to another family member while an opinion is being typed. Advice meant for
    // one person must not carry over to the next, unlike above, where only the answers had
    // changed.
    archive.table = { ...archive.table, family_member_id: PersonId.husband }
    await desk.messages.getByRole('link', { name: '审核' }).click()
    await desk.sees('张德福')
    await expect(desk.field('给客户健康建议')).toHaveValue('')
    // The field is empty here, so this also shows that an approval needs no opinion.
    await desk.tap('通过')
    await expect(desk.messages).toContainText('建档审核通过')
  })

  test('an agent rejects a health form, once its page has replaced that of the last chat', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    await desk.take(`建档信息表 #${ArchiveId.pending}`, '审核')
    await desk.sees('体征数据')
    // The promise runs its executor at once, so `deliver` is already the resolver when the route
    // below is set. The empty function only gives the variable a value until then.
    let deliver = () => {}
    const delivered = new Promise<void>((resolve) => (deliver = resolve))
    // Scripts requested from here on wait for `deliver()`, which keeps the loading text up long
    // enough to be seen. `fallback` then passes them on to any other route handler.
    await app.page.route('**/*.js', (route) => delivered.then(() => route.fallback()))
    await desk.turnTo('健康信息表 #1', '审核')
    await desk.sees('加载中...')
    deliver()
    await desk.sees('已选：头晕, 失眠', '未选：心悸 , 乏力', '已选：高血压')
    await desk.tab('医生建议')
    await desk.field('医生建议').fill('请补充用药剂量')
    await desk.loseAnswers('POST', '**/rejected')
    await desk.tap('拒绝')
    await desk.seesToast('当前状态拒绝')
    await expect(desk.field('医生建议')).toBeDisabled()
    await expect(desk.field('医生建议')).toHaveValue('请补充用药剂量')
    await expect(desk.messages).toContainText(/健康信息表审核不通过\s*客服: 13900000002/)
    await expect(desk.echoes).toHaveText(['拒绝'])
  })

  test('a consultation makes its request from what the doctor has read, and tells of a blocked window', async ({
    app,
  }) => {
    // Has to come before `open`, since an init script only affects documents loaded after it. A
    // null result is what a browser returns for a blocked popup.
    await app.page.addInitScript('window.open = () => null')
    const customField = { id: ArchiveId.pendingCustomised, uuid: 201 }
    await app.open('/pages/mine/subPackages/healthConsultation/index', { query: { exten: 8001, customField } })
    await app.tap('通话')
    await app.tap('语音通话申请')
    await app.seesToast('无法打开新窗口，请检查浏览器弹窗设置')
    // The customer must not be told of a call whose window never opened.
    expect(requestsTo('callUserJump')).toEqual([])

    await app.page.getByRole('tab', { name: '用药信息' }).click()
    const archive = archives().get(ArchiveId.pendingCustomised)
    archive.table = { ...archive.table, family_member_id: PersonId.husband }
    await app.tap('去开方')
    await app.answerModal('档案刚刚有更新，请重新阅读后再继续')
    await app.sees('张德福')
    // An answer that succeeds but carries no data must count as a failure, not lead to the writer
    // with an empty request.
    answerNext({ name: 'createdRecipe', data: {} })
    await app.tap('去开方')
    await app.seesToast('创建处方失败，请重试')
    await app.button('去开方').dblclick()
    await app.isAt('/pages/prescription/writer', { exten: '8001', tabType: 'webchat', platform: 'pc' })
    const sent = requestsTo('createdRecipe').map(({ params }) => params)
    // One request from the attempt that failed and one from the double click, whose second click
    // must not send another. The stopped attempt before them sent none.
    expect(sent).toHaveLength(2)
    expect(sent[1]).toEqual({
      family_member_id: PersonId.husband,
      diagnosis: '',
      medicines: expect.arrayContaining([{ quote_id: quoteIdOf(MedicineId.pressure), num: 3 }]),
    })
  })

  test('the console shows what it is sent as text, and says when a tag names no page', async ({ app }) => {
    // If the title were inserted as HTML it would turn into an image element, and its source text
    // could not be found on the page.
    const markup = '<img src=x onerror=alert(1)>'
    const tags = [{ label: '查看', url: '/web#/pages/mine/subPackages/consultDoctor/index', showRange: 'seats' }]
    const otherParams = JSON.stringify({
      productInfo: { showCardInfoMsg: 1, title: markup, img: '//elsewhere/x', tags },
    })
    await app.page.goto(`${app.origin}/wapchat.html?${new URLSearchParams({ urlTitle: '付费咨询', otherParams })}`)
    await app.sees(markup)
    await app.page.goto(`${app.origin}/web-chat/console`)
    await app.page.getByRole('link', { name: '付费咨询' }).click()
    await app.sees(markup, '本应用没有这个页面')
  })

  test('on a wide window the app is a column, and only a console page fills it', async ({ app }) => {
    await app.open('/pages/mine/subPackages/healthConsultation/forShare', { as: 'service', query: { record_id: 1 } })
    await app.tap('分享')
    // The column is centred: 400 on the left, 480 of app and 400 on the right make up the 1280 of
    // the window.
    expect(await app.page.getByRole('dialog').boundingBox()).toMatchObject({ x: 400, width: 480 })
    await app.tap('关闭')
    await app.page.getByRole('tab', { name: '用药信息' }).click()
    await app.page.getByRole('link').first().click()
    await app.sees('产品详情')
    await app.tap('返回')
    // Polls because the tabs may not be back in place at the moment 返回 has been tapped.
    await expect.poll(() => app.page.getByRole('tablist').boundingBox()).toMatchObject({ x: 400, width: 480 })

    await app.open('/pages/mine/subPackages/healthFormReview/index', {
      as: 'service',
      query: { customField: { id: 1 } },
    })
    await app.sees('已选：')
    expect(await app.page.getByRole('tablist').boundingBox()).toMatchObject({ x: 0, width: 1280 })
    // Both pages were opened as service staff, who must not cause a doctor's token to be
    // requested.
    expect(requestsTo('getDoctorToken')).toEqual([])
  })
})

test('an invitation leads to a consultation, a prescription request and a call', async ({ app, newApp }) => {
  const staff = await newApp()
  const query = { record_id: ArchiveId.shared, table_id: 1 }
  await staff.open('/pages/mine/subPackages/healthConsultation/forShare', { as: 'service', query })
  await staff.sees('体征数据')
  await staff.tap('分享')
  await staff.tap('生成短链')
  await staff.answerModal('短链生成成功', '复制')
  await staff.seesToast('已复制到粘贴板')

  await app.open(new URL(String(deviceCalls('clipboard.write')[0]?.text)).hash.slice(1), { as: 'customer' })
  await app.answerModal('是否允许并继续？', '允许')
  const chat = app.page.frameLocator('iframe').getByRole('log')
  await expect(chat).toContainText(/健康档案咨询.*咨询中/s)

  const desk = await AgentDesk.beside(app)
  await desk.take('健康档案咨询', '查看')
  await desk.tab('用药信息')
  // Goes to the prescription page twice. The second visit must take up the request made by the
  // first, so one is recorded in total.
  for (let visit = 0; visit < 2; visit++) {
    await desk.tap('去开方')
    await desk.sees('用户补充情况：', '已选：青霉素，芒果')
    await desk.tab('处方信息')
    await desk.sees('处方编号：5', '苯磺酸氨氯地平片')
    await desk.tap('返回')
  }
  expect(requestsTo('createdRecipe')).toHaveLength(1)

  await desk.tap('通话')
  // Starts waiting for the popup before the tap, as a window that opens at once would otherwise be
  // missed.
  const [callWindow] = await Promise.all([desk.page.waitForEvent('popup'), desk.tap('语音通话申请')])
  await expect(callWindow.getByText('模拟通话窗口')).toBeVisible()
  // The token sent as `Bearer abc` is compared as `abc`. It belongs in the call window's address
  // and in the message to the server, but must not be readable in either side's chat.
  const token = String(requestsTo('createdRecipe')[0]?.headers.authorization).replace('Bearer ', '')
  expect(callWindow.url()).toContain(
    `/web/#/pages/call/index?callType=voice&doctor_token=${token}&uuid=201&doctor_id=1`,
  )
  await expect
    .poll(() => requestsTo('callUserJump')[0]?.params)
    .toEqual({ session_id: '201', message: `callVoice_${token}` })
  for (const side of [desk.messages, chat]) {
    await expect(side).toContainText(/请您接听语音通话.*语音通话申请/s)
    await expect(side).not.toContainText(token)
  }

  // The next visit takes up the request that still waits.
  await desk.take('健康档案咨询', '查看')
  await desk.tab('用药信息')
  await desk.tap('去开方')
  await desk.sees('用户补充情况：')
  expect(requestsTo('createdRecipe')).toHaveLength(1)

  // Another visit shows what staff have changed since, and asks for that.
  await desk.tap('返回')
  const archive = archives().get(ArchiveId.shared)
  const quotes = [{ quote_id: quoteIdOf(MedicineId.pressure), num: 7 }]
  // A changed package makes the waiting request outdated, so the next tap must create a new one
  // with 7 of this medicine. `at(-1)` picks that newest request.
  archive.table = { ...archive.table, custom_quote_set: true, quotes }
  await desk.messages.getByRole('link', { name: '查看' }).click()
  await desk.sees('(客服已修改了套餐)')
  await desk.tap('去开方')
  await desk.sees('用户补充情况：')
  expect(requestsTo('createdRecipe').at(-1)?.params.medicines).toEqual(quotes)
})
