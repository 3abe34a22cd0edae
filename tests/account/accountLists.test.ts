/*
 * Walks through a customer's favourites, browsing history, complaints and notices. The tests act
 * on seeded rows through the texts and roles on the screen, then check the rows that remain, the
 * sandbox's own rows or the requests it recorded. A failure or a delay is armed before the action
 * that sends the request, because it applies to the next request of that name. Counts matter
 * throughout: ten rows make a page, so a list needs more than ten to show its second one.
 */
import { failNext, holdNext } from '../../sandbox/core/faults'
import { requestsTo } from '../../sandbox/core/traffic'
import { browseHistory } from '../../sandbox/seed/account/collections'
import { complaints } from '../../sandbox/seed/account/complaints'
import { LiveBindId } from '../../sandbox/seed/live/liveRooms'
import { OrderId } from '../../sandbox/seed/orders/medicineOrders'
import type { App } from '../support/App'
import { expect, test } from '../support/journey'

const COLLECTION = '/pages/mine/subPackages/myCollection/index'
const NOTICES = '/pages/mine/subPackages/message/list'

const rows = (app: App) => app.page.getByRole('listitem')
const tick = (app: App, name: string) => app.page.getByRole('checkbox', { name }).click()
const tab = (app: App, name: string) => app.page.getByRole('tab', { name })

test('a medicine and a package are deleted from the favourites', async ({ app }) => {
  await app.open('/pages/mine/index', { as: 'customer' })
  await app.tap('我的收藏 12')
  await expect(rows(app)).toHaveCount(10)
  await app.scrollToEnd()
  await expect(rows(app)).toHaveCount(12)

  await app.tap('编辑')
  // With nothing ticked the tap ends in a toast, and the list stays in its edit mode for the ticks
  // below.
  await app.tap('删除')
  await app.seesToast('请选择要删除的商品')
  await tick(app, '板蓝根颗粒')
  await tick(app, '骨骼关节养护套餐')
  // The ticks must outlive the failed request: the second attempt deletes the same two rows
  // without ticking them again.
  failNext({ name: 'delCollection' })
  await app.tap('删除')
  await app.answerModal('确定要删除选中的商品吗？')
  await app.seesToast('删除失败')

  await app.tap('删除')
  await app.answerModal('确定要删除选中的商品吗？')
  await app.seesToast('删除成功')
  // Waiting for a row that stays keeps the zero below from being met by a list that is still empty
  // while it loads.
  await app.sees('编辑', '蒙脱石散')
  await expect(rows(app).filter({ hasText: /板蓝根|骨骼关节/ })).toHaveCount(0)
  await app.back()
  // The page beneath has counted again: 12 favourites less the 2 deleted.
  await expect(app.button('我的收藏 10')).toBeVisible()
})

test('the browsing history opens a package and is emptied by its row ids', async ({ app }) => {
  await app.open(COLLECTION, { as: 'customer', query: { mode: 2 } })
  await app.text('血压管理季度套餐').click()
  await app.isAt('/pages/index/comboDetail/index', { id: '5002', medicine_set_id: '502' })

  await app.open(COLLECTION, { as: 'customer', query: { mode: 2 } })
  await app.sees('浏览记录', '健胃消食片')
  await app.tap('编辑')
  await tick(app, '全选')
  await app.tap('删除')
  await app.answerModal('确认删除')
  await app.sees('暂无浏览~')
  // Read from the sandbox, since an empty screen alone would not prove that the rows are gone on
  // the server.
  expect(browseHistory().rows).toEqual([])
})

test('complaints load page by page, show their result and reload after the form', async ({ app }) => {
  // Two complaints are seeded; nine copies make 11, one more than fits on the first page.
  const open = complaints().get(2)
  for (let copy = 0; copy < 9; copy++) complaints().insert(open)
  await app.open('/pages/mine/index', { as: 'customer' })
  await app.tap('我的投诉')
  await expect(rows(app)).toHaveCount(10)
  await app.scrollToEnd()
  await rows(app).filter({ hasText: '已处理' }).getByRole('button', { name: '查看详情' }).click()
  await app.sees('处理结果：', '已为您补发一盒', '订单号：')
  await app.back()
  await expect(rows(app)).toHaveCount(11)

  await app.tap('投诉')
  await app.isAt('/pages/live/files/complain/index')
  await expect(app.button('查看详情')).toHaveCount(0)
  // Inserted while the form covers the list, so it can appear only if the list loads anew on
  // return.
  complaints().insert({ ...open, reason: '客服态度差' })
  await app.back()
  await app.sees('客服态度差')
  // Still scrolled to its end, the list may go on to its second page at once.
  const pages = requestsTo('getMyComplainList').map(({ params }) => params.page)
  // Page 1 on opening, page 2 on scrolling, page 1 after the form. The slice leaves out a possible
  // fourth request.
  expect(pages.slice(0, 3)).toEqual(['1', '2', '1'])
})

test('notices open their order, are deleted by a swipe and are read once the page is left', async ({ app }) => {
  await app.open(NOTICES, { as: 'customer' })
  await expect(tab(app, '未读消息')).toContainText('4')
  await app.text('订单已发货').click()
  await app.isAt('/pages/mine/myOrders/detail', { id: String(OrderId.shipped) })
  await app.sees('订单待收货')
  await app.back()

  const notice = rows(app).filter({ hasText: '商家已接单' })
  // The button is part of the row from the start but lies outside the visible area until the row
  // is moved sideways.
  await expect(notice.getByRole('button')).not.toBeInViewport()
  await notice.hover()
  await app.page.mouse.wheel(120, 0)
  await expect(notice.getByRole('button')).toBeInViewport()
  await notice.getByRole('button', { name: '删除' }).click()
  // The opened notice still counts among the rows: 4 less the deleted one.
  await expect(rows(app)).toHaveCount(3)

  await app.page.locator('.uni-page-head-hd').click()
  // Opening the shipped order marked notice 3 as read by itself; leaving the page sends the others
  // in one request. Polled, as that request goes out after the click.
  await expect
    .poll(() => requestsTo('readMessage').map(({ url }) => new URL(url).search))
    .toEqual(['?ids=3', '?ids=5&ids=4&ids=2'])
  await app.open(NOTICES, { as: 'customer' })
  await app.sees('暂无信息')
  await tab(app, '已读消息').click()
  // One notice was read from the start and four were unread; with one deleted, 1 + 4 - 1 leaves
  // four.
  await expect(rows(app)).toHaveCount(4)
})

test('a late answer does not mix the tabs, and a live notice opens the room', async ({ app }) => {
  // Holds the answer for the unread tab, while the request of the read tab is answered at once and
  // overtakes it.
  const release = holdNext({ name: 'getMessage' })
  await app.open(NOTICES, { as: 'customer' })
  await expect.poll(() => requestsTo('getMessage')).toHaveLength(1)
  await tab(app, '已读消息').click()
  await app.sees('处方已开具')
  release()
  await app.quiet()
  // One row is all that the read tab has. Had the late answer been accepted, unread notices would
  // stand here too.
  await expect(rows(app)).toHaveCount(1)

  await tab(app, '未读消息').click()
  await app.text('直播已开始').click()
  await app.isAt('/pages/live/files/livePlayer/indexHybrid', { live_id: String(LiveBindId.live), sharer_id: '5' })
})
