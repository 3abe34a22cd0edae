import { expect, it } from 'vitest'
import { noticeTarget } from './targets'

const own = { path: '/pages/mine/myOrders/detail', query: { id: 7 } }
const pharmacy = { path: '/pages/pharmacy/order/detail', query: { id: 7, handleRegion: true } }

it.each([
  ['recipe', 'received', '', own],
  ['order', 'merchant_cancel', '', own],
  ['order', 'received', '', pharmacy],
  ['order', 'paid', '直播已开始', undefined],
  ['system', '', '直播已开始', { scene: 'pages/live/files/livePlayer/indexHybrid?live_id=9&sharer_id=5%26x' }],
  ['system', 'shipped', '系统维护', undefined],
])('a notice %j, %j, %j leads to %j', (type, sub_type, title, target) => {
  const param = { orderID: 7, liveID: 9, sharerID: '5&x' }
  expect(noticeTarget({ id: 1, type, sub_type, title, param })).toEqual(target)
})
