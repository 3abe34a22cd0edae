/*
 * Runs the order list as its page does, with the loader mocked, and checks when it loads and how
 * it reacts to changed orders. `page.show` stands for the page coming into view, and `loads` turns
 * the loader's calls into readable mode and tab pairs.
 */
import { inPage } from '@testing/scope'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { emit } from '@/platform/events'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { fetchOrders } from './fetchOrders'
import { useOrderListPage } from './useOrderListPage'

/**
 * Hoisted because `vi.mock` factories run before the module's own constants exist.
 */
const page = vi.hoisted(() => ({ show: () => {} }))
vi.mock('@/composables/usePageShow', () => ({
  usePageShow: (task: () => void) => (page.show = task),
  usePageReturn: vi.fn(),
}))
vi.mock('@/platform/page')
vi.mock('./fetchOrders')

const loads = () => vi.mocked(fetchOrders).mock.calls.map(([{ mode, tab }]) => `${mode} ${tab.label}`)

function openList() {
  const { result, leave } = inPage(useOrderListPage)
  onTestFinished(leave)
  return result.list
}

beforeEach(() => {
  const rows = [1, 2, 3, 4].map((order_id) => ({ kind: 'medicine' as const, record: { order_id } }))
  vi.mocked(fetchOrders).mockReset().mockResolvedValue(rows)
  useUserStore().SET_USERINFO({ id: 1, phone: '13800000001' })
})

it('loads again at a show only for another account, mode or stored tab', () => {
  const list = openList()
  page.show()
  list.select(3)
  page.show()
  useUserStore().SET_USERINFO({ id: 2, mobile: '13800000002' })
  page.show()
  storage.set('orderListMode', 'civilian')
  page.show()
  storage.set('switchOrderType', 4)
  page.show()
  page.show()
  // The shows after `select(3)` and after the stored tab was used add nothing: account and mode
  // are unchanged and no tab is waiting.
  expect(loads()).toEqual(['medicine 全部', 'medicine 待发货', 'medicine 全部', 'civilian 全部', 'civilian 待自提'])
})

it('drops a changed order from a status tab', async () => {
  storage.set('switchOrderType', 1)
  const list = openList()
  page.show()
  await vi.waitFor(() => expect(list.pages.rows).toHaveLength(4))

  emit('modifyOrder', 99, 'delOrder')
  emit('modifyOrder', '1', 'updateOrder')
  emit('modifyOrder', 2, 'delOrder')
  // 99 is not in the list and changes nothing. The text '1' still matches the number 1, and its
  // update removes it because tab 1 is a status tab.
  expect(list.pages.rows.map(({ record }) => record.order_id)).toEqual([3, 4])
})
