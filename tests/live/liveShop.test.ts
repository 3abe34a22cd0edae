/*
 * Follows products from a manager's shelf to a customer's paid order. The helpers at the top find
 * rows by product name, walk from the product page to the new order, and go back through the same
 * pages to the room. The tests check both ends of a sale: what the page shows, and what the
 * sandbox has stored for order, viewer and requests. Actions by a manager in one app have to
 * appear in another that is already open, without a reload there.
 */
import { failNext, holdNext } from '../../sandbox/core/faults'
import { deviceCalls, requestsTo } from '../../sandbox/core/traffic'
import { sellLiveProduct, setProductOnScreen } from '../../sandbox/rest/live/liveShelf'
import { LiveBindId, LiveId, liveViewerOf } from '../../sandbox/seed/live/liveRooms'
import { shelfEntry, shelfOf } from '../../sandbox/seed/live/liveShelf'
import { mallOrderRecord, mallOrders } from '../../sandbox/seed/orders/mallOrders'
import { MallProductId, mallProducts } from '../../sandbox/seed/shop/mallProducts'
import { accounts } from '../../sandbox/seed/account/users'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'
import { LIVE_HOST, LiveViewer } from '../support/LiveViewer'
import { tapTwice } from '../support/taps'

const PRODUCT = '/pages/index/civilianProductDetail/index'
const ORDER = '/pages/order/civilianOrderDetail'

const rowsOf = (viewer: LiveViewer) => viewer.frame.getByRole('dialog').getByRole('listitem')

/**
 * The exact match keeps a short button name from also finding a longer one that contains it.
 */
const rowButton = (viewer: LiveViewer, product: string, name: string) =>
  rowsOf(viewer).filter({ hasText: product }).getByRole('button', { name, exact: true })

async function search(viewer: LiveViewer, text: string) {
  await viewer.frame.getByRole('searchbox').fill(text)
  await viewer.frame.getByRole('searchbox').press('Enter')
}

/** From the product's page to the page of its new order. */
async function placeOrder(app: App, productId: number) {
  await app.isAt(PRODUCT, { id: String(productId), live_id: String(LiveId.live) })
  await app.tap('立即购买')
  // The page and the dialog have buttons of the same name, so the second tap is limited to the
  // dialog.
  await app.page.getByRole('dialog').getByRole('button', { name: '立即购买' }).click()
  await app.sees('收货人：李秀英', '待选择')
  await app.tap('提交订单')
  await app.answerModal('您有可使用的优惠券', '继续下单')
  await app.isAt(ORDER)
  // The test compares this order again after payment, so it relies on getting the stored record
  // and not a snapshot from before.
  return mallOrders().get(app.route.query.id)
}

/**
 * Goes back one page at a time. Landing on the product directly from the order also shows that the
 * confirmation step has left no page in between.
 */
async function returnToRoom(app: App) {
  await app.back()
  await app.isAt(PRODUCT)
  await app.back()
  await app.isAt(LIVE_HOST)
}

/** Gives the text that customer service copies for the running live. */
async function copyShareCode(staff: App) {
  await staff.open('/pages/live/files/liveCenter/index', { as: 'service' })
  await staff.page.getByRole('listitem').filter({ hasText: '冬季血压管理' }).getByText('分享').click()
  await staff.tap('微信')
  await staff.chooseAction('APP看课口令')
  await staff.tap('增加数量')
  await staff.tap('确定')
  await staff.answerModal('APP看课口令生成成功', '复制')
  await staff.seesToast('已复制到粘贴板')
  // Comparing with a list of one also checks that a single request was made for the code.
  expect(requestsTo('QrCodeMap')).toMatchObject([{ params: { is_new: true, expire: 25 } }])
  return String(deviceCalls('clipboard.write')[0]?.text)
}

test('a share code leads into the room, through the product on screen to a paid order, and back', async ({
  app,
  newApp,
}) => {
  const record = liveViewerOf(LiveId.live, accounts.customer.id)
  const shareCode = await copyShareCode(await newApp())
  await app.open('/pages/index/index', { as: 'customer' })
  // The clipboard is read at most once in three seconds, and the start has just read it.
  await expect(async () => {
    await app.comeBackWithClipboard(shareCode)
    await expect(app.text('是否打开对应页面？')).toBeVisible({ timeout: 2000 })
  }).toPass()
  await app.answerModal('是否打开对应页面？')
  await app.isAt(LIVE_HOST, { live_id: String(LiveBindId.live), campPeriod: '101' })

  const viewer = new LiveViewer(app)
  await viewer.seesVideoPlay()
  await expect.poll(() => record.watch_time, { timeout: 15_000 }).toBeGreaterThan(0)
  expect(record.sharer_id).toBe(String(accounts.service.id))

  // A double tap opens the product once; a second page would stand in the way back.
  await viewer.button('抢购商品').evaluate((card: HTMLElement) => [card.click(), card.click()])
  const order = await placeOrder(app, MallProductId.oats)
  await app.tap('立即支付')
  await app.answerDevice('打开微信小程序')
  await app.answerDevice('小程序支付')
  await app.sees('待发货')
  expect(order).toMatchObject({ order_status: 'pending_shipment', live_id: String(LiveId.live) })

  // The product on screen changes while the customer is away at the order, so the room must show
  // the new one on return and not the card it had before.
  setProductOnScreen({ live_id: LiveId.live, product_id: MallProductId.tea, on_screen: true })
  await returnToRoom(app)
  const watchedBefore = record.watch_time
  await expect(viewer.button('抢购商品')).toContainText('草本养生茶')
  await viewer.seesVideoPlay()
  // Must rise by more than one over the value read after the return: from 5, say, 6 is not yet
  // enough. This shows that reporting has resumed, and is not just a last report from before.
  await expect.poll(() => record.watch_time, { timeout: 15_000 }).toBeGreaterThan(watchedBefore + 1)
})

test('a manager imports a product and puts it on screen for a watching customer', async ({ app, newApp }) => {
  const customer = await LiveViewer.open(await newApp())
  const card = customer.button('抢购商品')
  await expect(card).toContainText('热卖 ×356')
  await expect(customer.button('商品管理')).toBeHidden()

  const manager = await LiveViewer.open(app, 'live', { as: 'manager' })
  const act = async (name: string, toast: string) => {
    await rowButton(manager, '生姜暖贴', name).click()
    await app.seesToast(toast)
  }
  await manager.tap('商品管理')
  await expect(rowButton(manager, '燕麦片', '移除')).toBeDisabled()
  await search(manager, '没有这个')
  await manager.sees('暂无匹配民品')
  await search(manager, '')
  const importing = rowButton(manager, '生姜暖贴', '导入')
  // The held answer gives time to aim the second tap at the button before its label changes from
  // "导入" to "移除".
  const release = holdNext({ name: 'postMallProductLiveShelf' })
  await importing.click()
  // Whoever grows impatient and taps again, just after the answer, finds "移除" in the same place. The next row is free.
  await tapTwice(manager.frame.getByRole('searchbox'), importing, async () => {
    release()
    await app.seesToast('已导入')
    await rowButton(manager, '洋槐蜂蜜', '移除').click({ timeout: 5000 })
    await app.seesToast('已移除')
  })
  // The spaces around the word must not matter to the search. The row still offering "移除" shows
  // that the impatient second tap has not undone the import.
  await search(manager, ' 暖贴 ')
  await expect(rowsOf(manager)).toHaveText([/生姜暖贴.*居家护理.*库存 500.*¥ 9\.9.*移除/])

  await manager.dialog('商品管理').getByRole('button', { name: '关闭' }).click()
  await manager.tap('直播商品')
  await expect(manager.dialog('直播商品管理')).toBeVisible()
  await act('上架', '已上架')
  await act('置顶', '已置顶')
  await expect(rowsOf(manager).first()).toContainText('生姜暖贴')
  // After the refusal the button must still read "上屏", because the next line looks for it under
  // that exact name.
  failNext({ name: 'patchMallProductLiveScreen', msg: '操作太频繁' })
  await act('上屏', '操作太频繁')
  await act('上屏', '已上屏')

  await expect(card).toHaveText(/^\s*主播讲解中\s*生姜暖贴\s*秒杀价\s*¥15\s*¥9\.9\s*抢$/)
  await expect(card.locator('s')).toHaveText('¥15')
  // From ten thousand on, the card counts in 万: 15,000 / 10,000 gives 1.5万. The 356 of the earlier
  // product is written out in full.
  sellLiveProduct({ live_id: LiveId.live, product_id: MallProductId.heatPatch, quantity: 15_000 })
  await expect(card).toContainText('热卖 ×1.5万')

  await act('下屏', '已下屏')
  await expect(card).toBeHidden()
})

test("a customer buys from the live's list and finds the order behind the order entry", async ({ app }) => {
  // The order list starts with a remembered mode of "medicine". The entry in the live must still
  // lead to a list that contains the product order just placed.
  const viewer = await LiveViewer.open(app, 'live', { storage: { orderListMode: 'medicine' } })
  await viewer.tap('直播商品')
  await expect(rowsOf(viewer)).toHaveText([/燕麦片.*去抢购/, /养生茶.*去抢购/, /足浴包.*去抢购/])

  await rowButton(viewer, '养生茶', '去抢购').click()
  const order = await placeOrder(app, MallProductId.tea)
  expect(requestsTo('createMallUserOrder')[0]?.params).toMatchObject({ live_id: String(LiveId.live) })

  await returnToRoom(app)
  await viewer.tap('我的订单')
  await app.isAt('/pages/mine/myOrders/index')
  await expect(app.page.getByRole('tab', { selected: true })).toHaveText('全部')
  // The fallback is a text the page is not expected to show, so an order without a code makes the
  // test fail instead of passing on an empty search.
  await app.sees(mallOrderRecord(order).order_code ?? 'its number')
})

test('an open list follows what a manager does, and scrolls to the last of 999 products', async ({ app, newApp }) => {
  const viewer = await LiveViewer.open(app)
  await viewer.tap('直播商品')
  // The list must be loaded with its three products before the shelf grows; otherwise it would not
  // be an open list that has to catch up.
  await expect(rowsOf(viewer)).toHaveCount(3)

  const model = mallProducts().get(MallProductId.honey)
  // Numbers 5 to 999 make 995 products. With the three already listed and the honey that the
  // manager adds below, that gives 999.
  for (let number = 5; number <= 999; number++) {
    shelfOf(LiveId.live).push(shelfEntry(mallProducts().insert({ ...model, name: `礼盒 ${number} 号` }).id))
  }
  const manager = await LiveViewer.open(await newApp(), 'live', { as: 'manager' })
  await manager.tap('直播商品')
  await rowButton(manager, '洋槐蜂蜜', '上架').click()
  await expect(rowButton(viewer, '洋槐蜂蜜', '去抢购')).toBeVisible()

  // Wheel events go to whatever lies under the pointer, so it must rest on the list first. The
  // distance is far more than needed; scrolling stops at the end.
  await rowsOf(viewer).first().hover()
  await app.page.mouse.wheel(0, 1_000_000)
  await expect(viewer.text('礼盒 999 号')).toBeInViewport()
  // The search starts from the far end of the list, so its result must be brought into view and
  // not left above the visible part.
  await search(viewer, '足浴')
  await expect(viewer.text('艾草足浴包')).toBeInViewport()
})
