/*
 * Covers how `describeReceipt` groups goods, unpacks packages and decides on the prescription, how
 * `countText` words the quantity, and how `timelineOf` treats gaps in the carrier's traces.
 */
import { expect, it } from 'vitest'
import type { MedicineOrderRecord, OrderLine, OrderMedicine } from '@/api/types/order'
import { timelineOf } from './express'
import { countText, describeReceipt } from './lines'

const line = (medicine: Partial<OrderMedicine>): OrderLine => ({ medicine: { id: 1, ...medicine } })
/**
 * Called without lines it makes an empty package, as in the `make_recipe` row.
 */
const set = (...set_items: OrderLine[]): OrderLine => ({ is_set: true, set_items })

it('groups by first occurrence and lists lines without a category last', () => {
  const { groups } = describeReceipt(
    ['', 'A', 'B', 'A', 'C'].map((category_1) => line({ category_1 })),
    {},
  )
  // Title plus number of lines: A2 means that both A lines share one group, although B stood
  // between them.
  expect(groups.map(({ title, lines }) => title + lines.length)).toEqual(['A2', 'B1', 'C1', '无分类1'])
})

it('unpacks a package unless it is a custom one', () => {
  const lines = [set(line({ category_1: 'A' }))]
  expect(describeReceipt(lines, {})).toMatchObject({ packageLine: lines[0], groups: [{ title: 'A' }] })
  expect(describeReceipt(lines, { custom_quote_set: true })).toMatchObject({
    packageLine: undefined,
    groups: [{ lines }],
  })
})

// The paired rows differ in one field, `recipe_id` for OTC and `reg_code1` for FMH, so that field
// alone turns the answer. In the last row `order_status` 6 means refunded.
it.each<[OrderLine, MedicineOrderRecord, boolean]>([
  [line({ type: 'OTC' }), {}, false],
  [line({ type: 'OTC' }), { recipe_id: 1 }, true],
  [line({ type: 'FMH' }), {}, false],
  [line({ type: 'FMH', reg_code1: 'Z1' }), {}, true],
  [set(line({ type: 'HERB' })), {}, true],
  [{ ...set(), make_recipe: true }, {}, true],
  [line({ type: 'RX' }), { order_status: 6 }, false],
])('shows the prescription of %j in %j: %s', (goods, order, shown) => {
  expect(describeReceipt([goods], order).showsPrescription).toBe(shown)
})

it('counts packages and goods', () => {
  // Three goods in the set and an `item_num` of 2 fit the expected 6.
  expect(countText({ items: [set({}, {}, {})], item_num: 2 }, true)).toBe('共2件套餐 包含6件商品')
  // The same order reads 5 from `total_num` or 2 from `item_num`, depending on the flag.
  expect(countText({ total_num: 5, item_num: 2 }, true)).toBe('共5件商品')
  expect(countText({ total_num: 5, item_num: 2 }, false)).toBe('共2件商品')
})

it('reads missing traces as none and an unknown trace without a label', () => {
  expect(timelineOf({})).toEqual([])
  expect(timelineOf({ traces: [{ logistics_status: 'LOST', desc: '查询中' }] })).toEqual([
    { label: '', time: '', desc: '查询中' },
  ])
})
