/*
 * Files complaints about an order and about a live, and checks what reaches the server. One test
 * moves back and forth through the form's steps to see that order, text and picture stay; another
 * abandons a complaint and sees that the next carries nothing of it. Uploads are held and refused,
 * so that submitting happens while a picture is under way. The last test covers the separate
 * reason list, which hands its choice over through storage.
 */
import { holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { BUCKET_PATH } from '../../sandbox/rest/sharing/objectStorage'
import { complaints } from '../../sandbox/seed/account/complaints'
import { medicineOrders, OrderId } from '../../sandbox/seed/orders/medicineOrders'
import { now } from '../../sandbox/seed/time'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { pickPicture } from '../support/pictures'

const ENTRY = '/pages/live/files/complain/index'
const FORM = '/pages/live/files/complain/detail'
/**
 * 3 × 1024 × 1024 bytes. A picture of exactly this size is accepted, one byte more is refused.
 */
const THREE_MB = 3_145_728

const orderCard = (app: App) => app.button(/栖禾大药房.*¥/).first()

/** By the arrow in the title bar, which a page may answer in its own way. */
const goBack = (app: App) => app.page.locator('.uni-page-head-btn').first().click()

/**
 * Starts on the entry page and leaves an unsent form with reason, order and text; the five
 * characters typed give the 5 of "5/500".
 */
async function describeAnOrder(app: App) {
  // Also in the first hours of a month, one order is of this month.
  medicineOrders().get(OrderId.unpaid).order_time = now()
  await app.tap('退货退款')
  await app.tap('商品破损或漏发')
  await orderCard(app).click()
  await app.fill('补充描述', '外盒压扁了')
  await app.sees('5/500')
}

test('order, text and picture survive another reason, and the complaint goes without a phone', async ({ app }) => {
  await app.open(ENTRY, { as: 'customer' })
  await describeAnOrder(app)
  await pickPicture(app, '上传图片', THREE_MB + 1)
  await app.seesToast('图片大小不能大于3MB')
  await pickPicture(app, '上传图片', THREE_MB)
  await app.tap(/^投诉原因/)
  await app.sees('请选择退货退款原因！')
  // From the choice of a reason, the arrow must lead back to the filled form instead of leaving
  // the complaint.
  await goBack(app)
  await app.sees('商品破损或漏发', '5/500')
  await app.tap(/^投诉原因/)
  await app.tap('迟迟不发货')
  // The delete button stands for the picture, which must still be there under the new reason.
  await app.button('删除第1张图片').waitFor()

  await orderCard(app).click()
  await app.pickDate('月份', '2024-02')
  await app.sees('2024年02月', '暂无订单数据')
  // The range has to end on the month's real last day: 2024 is a leap year, so February ends on
  // the 29th.
  expect(requestsTo('getComplaintUserOrderList').at(-1)?.params.created_time_end).toMatch(/^2024-02-29T23:59:59\.000/)
  await goBack(app)
  await app.isAt(FORM)
  // Looking through an empty month and going back must not clear the order chosen before.
  await expect(orderCard(app)).toBeVisible()

  await app.tap('提交')
  await app.sees('请您填写您的手机号码')
  // Back closes the question about the phone number without submitting, so the form has to be sent
  // once more.
  await app.pressBack()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  await app.tap('提交')
  await app.answerModal('温馨提示', '暂不填写')
  await app.seesToast('提交成功')
  await app.isAt('/pages/live/files/complain/orderList')
  // Skips the two seeded complaints; exactly one new row may follow.
  expect(complaints().rows.slice(2)).toMatchObject([
    {
      order_code: expect.any(String),
      reason: '迟迟不发货',
      desc: '外盒压扁了',
      image_urls: [expect.stringContaining('complaint/')],
    },
  ])
})

test('a report does not go without its picture, names the live and carries nothing of an abandoned complaint', async ({
  app,
}) => {
  await app.open(ENTRY, { as: 'customer', query: { live_id: 501, sharer_id: 5 } })
  await describeAnOrder(app)
  await app.tap(/^投诉原因/)
  // The way back passes the order list between two visits to the form's page. Each arrival is
  // awaited, so that no step back is made during a page change.
  for (const page of ['transactionComplaint', 'orderList', 'transactionComplaint']) {
    await app.isAt(`/pages/live/files/complain/${page}`)
    await app.back()
  }

  await app.tap('恶意营销')
  await app.fill('联系电话', '13800000001')
  // The storage refuses one upload only, so the first round of the loop fails and the second
  // succeeds.
  await app.page.route(`**${BUCKET_PATH}*`, (route) => route.fulfill({ status: 403 }), { times: 1 })
  for (const outcome of ['图片上传失败，请重试', '提交成功']) {
    // Without the signature the upload cannot go on, so both clicks fall while the picture is
    // still on its way.
    const release = holdNext({ name: 'getOssSignature' })
    await pickPicture(app, '上传图片')
    await app.sees('上传中')
    await app.button('提交').dblclick()
    release()
    await app.seesToast(outcome)
  }
  // One request for two rounds of double clicks: the failed upload sent no complaint, and the
  // second click sent no copy. The empty description shows that the abandoned text is gone.
  expect(requestsTo('createComplaint').map(({ params }) => params)).toMatchObject([
    { type: 'violation', description: '', image_urls: [expect.any(String)], live_id: '501', sharer_id: '5' },
  ])
})

test('the reason list hands over a reason of its own wording', async ({ app }) => {
  await app.open('/pages/live/files/complain/reasonList', { as: 'customer' })
  // Searched within its group, since the name alone could match a radio elsewhere on the page.
  await app.page.getByRole('radiogroup', { name: '商品问题' }).getByRole('radio', { name: '其他' }).click()
  await expect(app.button('确定')).toBeDisabled()
  await app.fill('投诉内容', '有异味')
  await app.tap('确定')
  // The typed text takes the place of the option's label, while the id still tells which option it
  // was.
  await expect.poll(() => app.stored('selectedComplaintReason')).toEqual({ reasonId: 'goods-other', reason: '有异味' })
})
