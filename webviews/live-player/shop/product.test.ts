/*
 * Checks in tables how loosely shaped server records become the card's product, the short price
 * and count texts, and a manager's buttons. The rows mostly pin down which field wins when several
 * are present or one is empty.
 */
import { expect, it } from 'vitest'
import type { LiveProductRecord } from '@/api/types/liveProduct'
import defaultCover from './default-cover.svg'
import { liveButtons, toManageListRow } from './manageRow'
import {
  formatProductHotCountDisplay,
  formatProductPrice,
  pickMallProductList,
  pickOnScreenProduct,
  toProductShowInfo,
} from './product'

type Fields = Omit<LiveProductRecord, 'id'>

// Whole amounts are cents, so 990 becomes 9.9, while the fractional 19.9 comes out unchanged. A
// live price of 0 and a hot count of 0 are real values and do not fall through to the next field.
// An image given as an object is not an address, so the default cover is used.
it.each<[Fields, object]>([
  [
    { sale_price: 990, original_price: 1500 },
    { live_price: 9.9, price: 15 },
  ],
  [
    { live_price: 19.9, sale_price: 2000 },
    { live_price: 19.9, price: 20 },
  ],
  [
    { live_price: 0, sale_price: 5 },
    { live_price: 0, price: 0.05 },
  ],
  [
    { name: '', product_name: '蜂蜜', images: [' a.png '] },
    { title: '蜂蜜', image: 'a.png' },
  ],
  [{ images: [{ url: 'a.png' }] }, { title: '商品', image: defaultCover, live_price: 0 }],
  [{ real_hot_count: 0, real_sales: 5 }, { sold_count: 0 }],
  [{ real_sales: 5, sold_count: 9 }, { sold_count: 5 }],
])('shows %j on the card as %j', (fields, shown) => {
  expect(toProductShowInfo({ id: 7, ...fields })).toMatchObject({ product_id: '7', ...shown })
})

it('writes prices and counts short', () => {
  expect([19.9, 20, 0.05, 12.345, 0].map(formatProductPrice)).toEqual(['19.9', '20', '0.05', '12.35', '0'])
  // 99,999 is 9.9999 units, which one decimal rounds up to 10; 124,000 is 12.4 units and loses its
  // decimal.
  expect([NaN, 356, 10_000, 15_000, 99_999, 124_000].map(formatProductHotCountDisplay).join(' ')).toBe(
    '0 356 1万 1.5万 10万 12万',
  )
})

// `on_screen: false` outweighs `up_screen: true`, so product 2 is found in the third row. In the
// fifth, the first record has no id and the second is flagged off, so nothing is found.
it.each<[object, number | undefined]>([
  [{ list: [{ id: 1 }], data: [{ id: 2 }] }, 1],
  [{ data: { list: [{ id: 1 }], data: [{ id: 2 }] } }, 1],
  [{ data: { data: [null, { id: 1, on_screen: false, up_screen: true }, { id: 2, up_screen: true }] } }, 2],
  [{ data: [{ id: 1, on_screen: false }] }, 1],
  [{ data: [{}, { id: 1, on_screen: false }] }, undefined],
  [{ data: 'none' }, undefined],
])('finds in %j the product on screen %s', (answer, id) => {
  expect(pickOnScreenProduct(pickMallProductList(answer))?.id).toBe(id)
})

it.each<[Fields, string]>([
  [{ is_online: false }, '上架'],
  [{ is_online: false, hide_price: false }, '下架 上屏 置顶'],
  [{}, '下架 上屏 置顶'],
  [{ on_screen: true }, '下屏 置顶'],
])('offers a manager for %j: %s', (fields, texts) => {
  const buttons = liveButtons(toManageListRow({ id: 7, ...fields }))
  expect(buttons.map(({ text }) => text).join(' ')).toBe(texts)
})
