/*
 * Follows a prescription from the customer's request to the doctor's decision and the message
 * back. `app` plays the customer or supplies the page, while `AgentDesk` plays the desk, where a
 * chat is taken or turned to and the sheet is filled in inside a frame. An approval draws a
 * picture, uploads it, stores the decision and then tells the customer; the tests fail, hold or
 * lose the answer of one of these steps at a time. They then check what the doctor sees, what was
 * sent and what the sandbox's rows hold.
 */
import { PNG } from 'pngjs'
import { answerNext, failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { picture } from '../../sandbox/media/pictures'
import { storedFiles } from '../../sandbox/media/storedFiles'
import { uploads } from '../../sandbox/rest/sharing/uploads'
import { revokeTokens, userOf, userOfToken } from '../../sandbox/seed/account/users'
import { DoctorId, doctors } from '../../sandbox/seed/health/doctors'
import { familyMembers, PersonId } from '../../sandbox/seed/health/family'
import { RecipeId, recipes } from '../../sandbox/seed/health/recipes'
import { OrderId } from '../../sandbox/seed/orders/medicineOrders'
import { MedicineId } from '../../sandbox/seed/shop/medicines'
import { quoteIdOf } from '../../sandbox/seed/shop/quotes'
import { AgentDesk, desktop } from '../support/AgentDesk'
import { expect, test } from '../support/journey'

const PENDING = `请求处方 #${RecipeId.pending}`
const PACKAGE = `指定开方 #${RecipeId.package}`
const PRESSURE = '苯磺酸氨氯地平片'

/**
 * Decodes the picture stored for a prescription. If none was stored, the decoder gets an empty
 * buffer and throws, so the test stops here and not at a later comparison.
 */
async function uploadedPicture(recipeId: number) {
  const file = storedFiles().get(recipes().get(recipeId).recipe_image ?? '')
  return PNG.sync.read(Buffer.from((await file?.arrayBuffer()) ?? new ArrayBuffer(0)))
}

test('a customer asks, the doctor prescribes in a second window, and she pays', async ({ app }) => {
  await app.open('/pages/shopCart/index', { as: 'customer' })
  await app.page.getByRole('group', { name: PRESSURE }).getByRole('checkbox').click()
  await app.sees(/总计：￥60.10/)
  await app.tap('问诊开药')
  await app.sees('张德福')
  await app.fill('已确诊疾病', '高血压')
  await app.tap('问诊开方')
  await app.answerModal('是否允许并继续？', '允许')
  const chat = app.page.frameLocator('iframe').getByRole('log')
  await expect(chat).toHaveText(/李秀英\s*女 \d+岁 138\*{4}0001\s*请求中/)
  // The prescription has just been created, so its number is not among the seeded ones and is
  // taken from the route.
  const recipeId = Number(app.route.query.recipe_id)

  const desk = await AgentDesk.beside(app)
  await desk.take(`请求处方 #${recipeId}`, '开处方')
  await expect(desk.messages).not.toContainText('请求中')
  await desk.sees('1. 过敏史', '已选：青霉素，芒果', '未选：头孢类，磺胺类，阿司匹林，花粉，海鲜，')
  await desk.tab('处方信息')
  await desk.sees('栖禾互联网医院 电子处方', '身份证号：330102********0020')
  await desk.frame.getByRole('checkbox', { name: '原发性高血压' }).click()
  await desk.fillSheet()
  await desk.prescribe()
  const picture = desk.frame.getByRole('img', { name: '电子处方' })
  await expect(picture).toBeVisible()
  // The decision must reach both ends: the doctor's own chat and the one that the customer has had
  // open since before it was made.
  for (const side of [desk.messages, chat]) await expect(side).toContainText(/李秀英 女\s*138\*{4}0001\s*原发性高血压/)

  await app.page.bringToFront()
  await chat.getByRole('link', { name: '查看订单' }).click()
  await app.isAt('/pages/mine/myOrders/detail')
  await app.text('查看处方').click()
  // Finds the picture by the address that the desk shows, which proves that both see the same
  // file. Matching the end allows for a host in front of it.
  const shown = app.page.locator(`img[src$="${await picture.locator('img').getAttribute('src')}"]`)
  await shown.click()
  await app.tap('支付订单')
  await app.answerModal('确认此订单？')
  await app.answerDevice('微信支付')
  await app.sees('订单待商家确认')
})

test('a link to the writer does not turn a signed-in customer into a doctor', async ({ app }) => {
  await app.open('/pages/mine/myOrders/index', { as: 'customer' })
  const bearer = await app.stored('Authorization')
  await app.openLink(
    `cjapp://a/pages/prescription/writer?exten=8001&customField=${encodeURIComponent('{"recipe_id":2}')}`,
  )
  await app.sees('请在客服工作台中打开此页面')
  await app.tap('返回')
  // The link carries a seat and a prescription, which is what a desk would pass. Neither stored
  // token may change, and the line below shows that no doctor's token was even asked for.
  expect([await app.stored('Authorization'), await app.stored('token')]).toEqual([bearer, bearer])
  expect([...requestsTo('getDoctorToken'), ...requestsTo('getRecipe')]).toEqual([])
})

test.describe('at a desk', () => {
  test.use(desktop)

  test('the doctor completes a sheet and finds it in the history', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    await desk.openSheet(PENDING)
    await desk.tap('移除')
    await desk.seesToast('仅剩一项不能移除')
    await desk.field('诊断').fill('')
    await desk.tap('开方')
    await desk.seesToast('请补充诊断')

    await desk.tap('添加常用诊断')
    await desk.field('请输入常用诊断').fill('冠心病')
    await desk.tap('确认')
    for (const name of ['冠心病', '高脂血症']) await desk.frame.getByRole('checkbox', { name }).click()
    await desk.tap('删除高脂血症')
    await expect(desk.frame.getByRole('checkbox')).toHaveCount(2)
    // Deleting 高脂血症 removes it from the list of common diagnoses, but not from this sheet. It also
    // stands first although 冠心病 was clicked first.
    await expect(desk.field('诊断')).toHaveValue('高脂血症, 冠心病')
    await desk.fillSheet(undefined, '')

    await desk.tap('添加药品')
    const results = desk.frame.getByRole('dialog').getByRole('listitem')
    await expect(results).toHaveCount(20)
    await results.last().scrollIntoViewIfNeeded()
    // The results come in pages of 20; scrolling to the last one loads the second page.
    await expect(results).toHaveCount(40)
    await desk.field('请输入关键词搜索').fill('阿托伐')
    await app.page.keyboard.press('Enter')
    await expect(results).toHaveText([/阿托伐他汀钙片.*￥45.5起/])
    // The result is clicked while the search field has the focus, and that one click must be
    // enough to choose it.
    await desk.field('请输入关键词搜索').focus()
    await results.click()

    await desk.prescribe()
    // The medicine was added after the sheet had been filled in, so it alone lacks a dosage, and
    // the toast has to name it.
    await desk.seesToast('请补充阿托伐他汀钙片的用法用量')
    await desk.fillSheet(undefined, '')
    await desk.prescribe()
    await desk.seesToast('请填写医嘱')
    await desk.fillSheet('睡前一片')
    await desk.button('增加数量').first().click()
    await desk.prescribe()
    await expect(desk.messages).toContainText('处方已开好')
    expect(requestsTo('callUserJump')[0]?.params).toMatchObject({ message: `confirm_${OrderId.needsPrescription}` })
    // One entry in all: the attempts stopped by a missing diagnosis, dosage or advice sent
    // nothing. The first medicine has `num` 2 because its quantity was raised once from 1.
    expect(requestsTo('setRecipe').map(({ params }) => params)).toMatchObject([
      {
        action: 'approved',
        seat_no: '8001',
        info: '高脂血症, 冠心病',
        advice: '低盐饮食，两周后复诊。',
        medicines: [
          { num: 2, quote_id: quoteIdOf(MedicineId.pressure), dosage: '睡前一片' },
          { num: 1, quote_id: quoteIdOf(25), dosage: '睡前一片' },
        ],
      },
    ])

    await desk.tab('历史诊断')
    const row = desk.frame.getByRole('listitem').filter({ hasText: '高脂血症, 冠心病' })
    await expect(row.getByRole('button', { name: '处方详情' })).toBeVisible()
  })

  test('the next chat in the same frame gets its own decision, and the last one’s is still sent', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    await desk.openSheet(PENDING)
    await desk.fillSheet()
    await desk.messages.getByRole('link', { name: '开处方' }).click()
    await desk.sees('已选：')
    await desk.tab('处方信息')
    // Holding the upload keeps the first approval unfinished while the doctor turns to the next
    // chat.
    const release = holdNext({ name: 'upLoadFile' })
    await desk.prescribe()
    // The chat is changed once the upload is known to be under way; any earlier, the approval
    // might not have begun.
    await expect.poll(() => requestsTo('upLoadFile')).toHaveLength(1)
    await desk.turnTo(PACKAGE, '开处方')
    release()
    await expect.poll(() => recipes().get(RecipeId.pending).status).toBe('approved')
    await desk.sees('已选：')
    // A single message means that the approval finished in the background did not write its notice
    // into this chat, which belongs to another customer.
    await expect(desk.messages.getByRole('article')).toHaveCount(1)

    await desk.tab('处方信息')
    await desk.tap('拒绝')
    await desk.field('请输入拒绝理由').fill('需线下面诊')
    await desk.tap('确认')
    await desk.answerModal('是否拒绝开处方？')
    await expect(desk.messages).toContainText('处方已拒绝')
    expect(requestsTo('setRecipe').map(({ params }) => params.action)).toEqual(['approved', 'rejected'])
    expect(recipes().get(RecipeId.package).status).toBe('rejected')
  })

  test('a half-written sheet waits for the doctor, who is told whose prescription has failed', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    await desk.openSheet(PENDING)
    await desk.fillSheet('睡前一片', '按时服药')
    await desk.field('诊断').fill('高脂血症')
    await desk.tap('通话')
    const answerCall = holdNext({ name: 'callUserJump' })
    await desk.tap('语音通话申请')
    await expect.poll(() => requestsTo('callUserJump')).toHaveLength(1)
    await app.page.bringToFront()

    await desk.turnTo(PACKAGE, '开处方')
    await desk.sees('已选：')
    // The wait has to begin before the answer is released, or the response could pass unnoticed
    // and the test would hang.
    const told = app.page.waitForResponse(/chat\/echo/)
    answerCall()
    await told
    await desk.turnTo(PENDING, '开处方')
    await desk.sees('已选：')
    await desk.tab('处方信息')
    // The unfinished sheet was kept while another chat was open. Opening it once more below must
    // not clear it either.
    await expect(desk.field('诊断')).toHaveValue('高脂血症')
    await desk.openSheet(PENDING)
    await expect(desk.field('用法用量')).toHaveValue('睡前一片')
    await expect(desk.field('医嘱')).toHaveValue('按时服药')

    // The patient's answers change after the doctor has read them. The next attempt must stop and
    // show them, since the new allergy could rule out the medicine.
    familyMembers().get(PersonId.self).health_json = JSON.stringify([{ question: '过敏史', input: ['氨氯地平'] }])
    await desk.prescribe()
    await desk.answerModal('患者刚刚更新了资料，请重新阅读后再开方')
    await desk.sees('氨氯地平')
    await desk.tab('处方信息')

    const release = holdNext({ name: 'setRecipe' })
    await desk.prescribe()
    await expect.poll(() => requestsTo('setRecipe')).toHaveLength(1)
    await desk.turnTo(PACKAGE, '开处方')
    // A colleague was faster, with the same diagnosis.
    Object.assign(recipes().get(RecipeId.pending), { status: 'approved', diagnosis: '高脂血症' })
    release()
    // The same diagnosis does not make the colleague's decision this doctor's own, as nothing was
    // sent before. The message gives the number because another chat is open by now.
    await desk.answerModal(`处方${RecipeId.pending}未能提交，请回到该对话查看`)
    // The note about the call was released while this chat was in view, but belongs to the other
    // one.
    await expect(desk.messages).not.toContainText('语音通话申请')
  })

  test('a package is refused, by keyboard alone, and stays refused', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    const proof = uploads().insert({ url: picture('avatar', '诊') })
    // Both changes come before the chat is taken, so that the page loads them: a patient without
    // health answers, and one uploaded picture.
    Object.assign(recipes().get(RecipeId.package), { family_member_id: PersonId.husband, image_ids: [proof.id] })
    await desk.take(PACKAGE, '开处方')
    await desk.sees('用户未填写相关信息', '用户上传诊断图：')
    await desk.openSheet(PACKAGE)
    // A package has fixed contents: its two medicines share one dosage, and nothing can be added
    // or removed.
    await expect(desk.field('用法用量')).toHaveCount(1)
    await expect(desk.button(/添加药品|移除/)).toHaveCount(0)

    const { keyboard } = app.page
    // Relies on the order of focus: two steps from where the open sheet starts lead to the button
    // for refusing.
    for (const key of ['Tab', 'Tab', 'Enter']) await keyboard.press(key)
    await desk.field('请输入拒绝理由').fill('  ')
    await desk.button('确认').press('Enter')
    await desk.seesToast('请输入拒绝理由')
    await desk.field('请输入拒绝理由').fill(' 需线下面诊 ')
    await desk.button('确认').press('Enter')
    await desk.sees('是否拒绝开处方？')
    // Giving a reason is not yet a refusal: nothing may be sent until the question has been
    // confirmed, which the next key press does.
    expect(requestsTo('setRecipe')).toEqual([])
    await keyboard.press('Enter')

    await expect(desk.messages).toContainText('处方已拒绝')
    await desk.sees('已拒绝')
    await desk.openSheet(PACKAGE)
    await desk.sees('已拒绝')
    await expect(desk.button(/^(开方|拒绝)$/)).toHaveCount(0)
    // A refusal is not announced through this request, which carries the confirmation of an order
    // after an approval.
    expect(requestsTo('callUserJump')).toEqual([])
    expect(requestsTo('setRecipe')[0]?.params).toMatchObject({
      invalid_reason: '需线下面诊',
      medicines: [{ quote_id: quoteIdOf(MedicineId.pressure), num: 3 }, { quote_id: quoteIdOf(40) }],
    })
  })

  test('every failure on the way leaves the sheet, and an accepted approval is never sent again', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    const doctor = doctors().get(DoctorId.online)
    // The row is changed in place, so the signature is put aside here and restored once the failed
    // drawing has been seen.
    const { signature } = doctor
    doctor.signature = '/uploads/missing'
    failNext({ name: 'getFamilyMember' })
    await desk.take(PENDING, '开处方')
    await desk.sees('加载失败')
    await desk.tab('处方信息')
    // Without the patient's data the sheet must not be signed, even though the prescription itself
    // has loaded.
    await expect(desk.button('开方')).toBeDisabled()
    await desk.tap('重试')
    await desk.sees('已选：')
    await desk.tab('处方信息')
    await desk.fillSheet()
    await desk.prescribe()
    await desk.seesToast('绘制医生签名失败')
    await desk.answerModal('处方绘制失败:')

    doctor.signature = signature
    // The sheet is opened again so that the page picks up the restored signature.
    await desk.openSheet(PENDING)
    await desk.fillSheet()
    failNext({ name: 'upLoadFile' })
    await desk.prescribe()
    await desk.seesToast('上传图片失败')
    failNext({ name: 'setRecipe', msg: '库存不足' })
    await desk.prescribe()
    await desk.seesToast('库存不足')
    // After a failed upload and a refused decision the chat still holds the request alone, and the
    // sheet has kept its entries for the next attempt.
    await expect(desk.messages.getByRole('article')).toHaveCount(1)

    answerNext({ name: 'setRecipe', data: {} })
    // The decision is accepted, but reading the prescription again fails, so the page cannot learn
    // the new status from there.
    failNext({ name: 'getRecipe' })
    await desk.prescribe()
    await expect(desk.messages.getByRole('article')).toHaveCount(2)
    await desk.answerModal('处方2已开好，但未能通知客户')
    await desk.sees('加载失败')
    // The page must remember by itself that the approval went through. With the buttons still
    // there, a second tap would send it again.
    await expect(desk.button(/^(开方|拒绝)$/)).toHaveCount(0)
    expect(requestsTo('callUserJump')).toEqual([])
  })

  test('a doctor whose session ends while writing signs in again by the seat, and keeps the sheet', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    await desk.openSheet(PENDING)
    await desk.fillSheet(undefined, '按时服药')
    // The first time, the session ends before something is read: the doctor is signed in again and
    // asked to retry, with the sheet intact.
    revokeTokens({ account: 'doctor' })
    await desk.tab('历史诊断')
    await desk.seesToast('已重新登录，请重试')
    await desk.tap('重试')
    await desk.tab('处方信息')

    // The second time, it ends before the approval, which has to go through without another tap by
    // the doctor.
    revokeTokens({ account: 'doctor' })
    await desk.prescribe()
    await expect(desk.messages).toContainText('处方已开好')
    expect(recipes().get(RecipeId.pending).decision?.advice).toBe('按时服药')
  })

  test('an approval whose answer is lost still reaches the customer, at the second try', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    await desk.openSheet(PENDING)
    await desk.fillSheet()
    // The approval is stored but its answer does not come back, so the page has to find out what
    // became of it. The first notice to the customer is made to fail as well.
    await desk.loseAnswers('PUT', '**/user/recipe/*')
    failNext({ name: 'callUserJump' })
    await desk.prescribe()
    await expect(desk.frame.getByRole('img', { name: '电子处方' })).toBeVisible()
    // The exact list also rules out a second notice.
    await expect(desk.echoes).toHaveText(['处方已开好，请确认订单。'])
    expect(requestsTo('callUserJump').at(-1)?.params.message).toBe(`confirm_${OrderId.needsPrescription}`)
  })

  test('an approval that is carried out after the doctor has waited in vain reaches the customer at the next tap', async ({
    app,
  }) => {
    const desk = new AgentDesk(app.page, app.origin)
    await desk.openSheet(PENDING)
    await desk.fillSheet()
    failNext({ name: 'setRecipe', status: 504, msg: '网关超时' })
    await desk.prescribe()
    await desk.seesToast('网关超时')
    // Copies the diagnosis that was really sent, so that the row looks as if the first attempt had
    // been carried out late.
    const diagnosis = requestsTo('setRecipe')[0]?.params.info
    Object.assign(recipes().get(RecipeId.pending), { status: 'approved', diagnosis })
    // The prescription is already approved, with the diagnosis of the doctor's own earlier
    // attempt. That must count as success and still bring the customer the notice, unlike a
    // colleague's decision made before anything was sent.
    await desk.prescribe()
    await expect(desk.messages.getByRole('article')).toHaveCount(2)
    await expect(desk.echoes).toHaveText(['处方已开好，请确认订单。'])
  })

  test('a late profile keeps the advice, and what is stored is what was drawn, by the doctor who drew it', async ({
    app,
  }) => {
    const desk = new AgentDesk(app.page, app.origin)
    failNext({ name: 'getDoctorDetail' })
    await desk.openSheet(PENDING)
    await desk.fillSheet(undefined, '按时服药')
    await desk.tap('重试')
    await expect(desk.button('开方')).toBeEnabled()
    // The advice was typed before the doctor's profile had loaded; the late profile must not reset
    // the sheet.
    await expect(desk.field('医嘱')).toHaveValue('按时服药')

    const release = holdNext({ name: 'upLoadFile' })
    await desk.prescribe()
    await desk.sees('开方中')
    await desk.messages.getByRole('link', { name: '开处方' }).click()
    const colleague = await AgentDesk.beside(app)
    // The colleague signs in from another seat while the first approval is waiting for its upload,
    // which must not change whose token that approval is sent with.
    await colleague.take(PENDING, '开处方', '8002')
    await colleague.sees('已选：')
    // The picture has been drawn by now. Storing this later text would make the record differ from
    // the picture, so the earlier advice is expected below.
    await desk.field('医嘱').fill('改过的医嘱')
    release()
    await expect(desk.messages.getByRole('article')).toHaveCount(2)
    expect(recipes().get(RecipeId.pending).decision?.advice).toBe('按时服药')
    const bearer = String(requestsTo('setRecipe')[0]?.headers.authorization).replace('Bearer ', '')
    expect(userOfToken(bearer)).toBe(userOf('doctor'))
  })

  test('a failed request asks for no history, and a late search replaces no newer one', async ({ app }) => {
    const desk = new AgentDesk(app.page, app.origin)
    failNext({ name: 'getRecipe' })
    await desk.take(PENDING, '开处方')
    await desk.tab('历史诊断')
    await desk.sees('加载失败')
    // The history depends on the prescription, which has not loaded, so there is nothing to ask
    // for yet.
    expect(requestsTo('getRecipeList')).toEqual([])
    await desk.tap('重试')
    await desk.sees('已选：')

    await desk.tab('处方信息')
    // The first, unfiltered search is held while a newer one finishes with no results. When the
    // older answer arrives, its medicines must not fill the list.
    const release = holdNext({ name: 'getMedicineListByPharmacy' })
    await desk.tap('添加药品')
    await expect.poll(() => requestsTo('getMedicineListByPharmacy')).toHaveLength(1)
    await desk.field('请输入关键词搜索').fill('没有这种药')
    await app.page.keyboard.press('Enter')
    await desk.sees('暂无药品')
    // Waiting for the late response itself gives the check below its meaning: before it arrives,
    // the empty list would prove nothing.
    const late = app.page.waitForResponse(/\/quote\?/)
    release()
    await late
    await desk.sees('暂无药品')
  })

  // The screen's pixel ratio must not affect the picture: both rounds expect the same size, at 4
  // pixels to a unit. The height is (296 + 1680 + 207) * 4 = 8732.
  for (const deviceScaleFactor of [1.25, 2]) {
    test.describe(() => {
      test.use({ deviceScaleFactor })

      test(`thirty long rows give a whole picture at a pixel ratio of ${deviceScaleFactor}`, async ({ app }) => {
        const recipe = recipes().get(RecipeId.pending)
        recipe.medicines = Array.from({ length: 30 }, (_, at) => ({ quote_id: quoteIdOf(at + 1), num: 1 }))
        const desk = new AgentDesk(app.page, app.origin)
        await desk.openSheet(PENDING)
        // Three times 17 characters and a last 5 make 56, enough to wrap into a second line in
        // each row.
        await desk.fillSheet(`${'每日三次，每次两片，饭后温水送服，'.repeat(3)}连服七日。`)
        await desk.prescribe()
        await expect(desk.messages).toContainText('处方已开好', { timeout: 30_000 })

        const { width, height, data } = await uploadedPicture(RecipeId.pending)
        // Each row takes 56 units: its name, two lines of dosage and the empty line after the full stop.
        expect([width, height]).toEqual([1532, (296 + 30 * 56 + 207) * 4])
        // One element holds one whole pixel. On a little-endian machine the lowest byte is red and
        // the highest is alpha.
        const pixels = new Uint32Array(data.buffer, data.byteOffset, width * height)
        // A part that was left undrawn would be transparent, so each pixel must have an alpha of
        // 255.
        expect(pixels.every((pixel) => pixel >>> 24 === 255)).toBe(true)
        const isRed = (pixel: number) => (pixel & 255) > 200 && ((pixel >> 8) & 255) < 110
        // Searches the last 330 units for red: 330 * 4 = 1320 rows of `width` pixels. The 4 is the
        // scale and not the bytes of a pixel, which are already joined in one element.
        expect(pixels.subarray(-width * 330 * 4).some(isRed), 'the seal is there').toBe(true)
      })
    })
  }
})
