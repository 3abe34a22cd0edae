/*
 * Follows one deliberately untidy product from the raw answer through the spec options to the
 * order draft. All cases share `product`, which is read once and not changed.
 */
import { describe, expect, it } from 'vitest'
import { readProduct } from './product'
import { orderDraft, purchaseRefusal, quantityRefusal, selectionOf } from './selection'
import { initialChoice, specOptionState } from './specs'

const values = (...ids: unknown[]) => ids.map((id) => ({ id, name: `值${id}` }))

/**
 * Groups 1 and 3 survive, without the unreadable id `x`. Of the combinations, 1+11 is sold out,
 * 1+12 can be bought, 1+13 is disabled, and the stock of -1 for 2+11 is read as 0.
 */
const product = readProduct({
  data: [
    {
      code: 'P',
      sale_price: 500,
      stock: 9,
      cover: ' a.png ',
      images: ['a.png', { pic: 'b.png' }, ' ', 'b.png'],
      specs: [{ values: values(1, '2', 3, 'x') }, { values: [] }, { name: '规格', values: values(11, 12, 13) }],
      spec_details: [
        { id: 1, value_ids: [11, 1], stock: 0 },
        { id: 2, values: [{ value_id: 12, id: 99 }, { id: '1' }], stock: 3.7, sale_price: 990, weight: 250 },
        { id: 3, value_ids: [1, 13], stock: 5, is_enabled: false },
        { id: 4, value_ids: [2, 11], stock: -1 },
      ],
    },
  ],
})

it('reads a loose record', () => {
  expect(product).toMatchObject({
    name: '民品',
    banners: ['a.png', 'b.png'],
    detailImages: ['a.png', 'b.png', 'b.png'],
  })
  expect(product.groups.map((group) => group.values.map((value) => value.id).join())).toEqual(['1,2,3', '11,12,13'])
})

// The second case shows that a later group's choice does not narrow an earlier one: value 2 is
// judged without regard to 11. In the last, no combination joins 2 and 12, which counts as
// disabled, not as sold out.
it.each([
  [[], 0, 1, 'available'],
  [[1, 11], 0, 2, 'soldout'],
  [[], 0, 3, 'disabled'],
  [[], 1, 12, 'locked'],
  [[1], 1, 11, 'soldout'],
  [[1], 1, 13, 'disabled'],
  [[2], 1, 12, 'disabled'],
])('after %j, in group %i the value %i is %s', (choice, group, value, state) => {
  expect(specOptionState(product, choice, group, value)).toBe(state)
})

describe('a purchase', () => {
  const purchase = { product_id: '7', live_id: '', quantity: 2 }

  // The choice is complete, hence the spec text, but a sold-out combination gives no detail, so
  // the price is the product's own 500 fen.
  it('is refused while the first combination, chosen at the start, is sold out', () => {
    const selection = selectionOf(product, initialChoice(product))
    expect(selection).toMatchObject({ specText: '值1 / 值11', priceText: '¥5.00', weightText: '' })
    expect(purchaseRefusal(selection)).toBe('请选择完整规格')
  })

  it('takes price, stock and weight from the combination', () => {
    const selection = selectionOf(product, [1, 12])
    expect(selection).toMatchObject({ priceText: '¥9.90', originalPriceText: '', weightText: '0.25千克' })
    // A stock of 3.7 is floored to 3, so 3 passes and 4 does not.
    expect([0, 3, 4].map((n) => quantityRefusal(selection, n))).toEqual(['请选择购买数量', undefined, '超出库存数量'])
    expect(orderDraft(selection, purchase)).toMatchObject({
      spec_detail_id: 2,
      value_ids: [1, 12],
      sale_price: 990,
      code: 'P',
      cover: 'a.png?width=345',
    })
  })

  // With no groups there is no spec to miss, so the refusal names the stock.
  it('of a product without specs or stock is refused, and names no spec', () => {
    const selection = selectionOf(readProduct({ data: [] }), [])
    expect([selection.priceText, purchaseRefusal(selection)]).toEqual(['暂无报价', '库存不足'])
    expect(orderDraft(selection, purchase)).toMatchObject({ spec_detail_id: null, spec_text: '', value_ids: [] })
  })
})
