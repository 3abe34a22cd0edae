/*
 * Checks the purchase list in three parts: the outcome of settling a group, the delayed saving of
 * edited lines, and the loading and marking of quotes. Settling is tested on plain rows. The edits
 * run inside a test page on fake timers, and the requests recorded by the phone double show what
 * was sent and how often.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import type { CartRow } from '@/api/types/cart'
import { storage } from '@/platform/storage'
import { settlementOf } from './cart'
import { useCartEdits } from './cartEdits'
import { chooseQuote, loadShownQuotes, type ChoosableProduct } from './productChoice'

/**
 * Builds a line with quantity 1 that is ticked by default. The quote id is ten times the line id,
 * so the two cannot be mistaken for each other in the expected values.
 */
const row = (id: number, { selected = true, rx = false, minimum = 0 } = {}): CartRow => ({
  id,
  quote_id: id * 10,
  num: 1,
  is_selected: selected,
  medicine: { id, is_rx: rx },
  quotes: { min_buy_num: minimum, medicine: { medicine_name: `药${id}` } },
})

// Puts the real clock back, so that the fake timers of one test do not reach the next.
afterEach(() => vi.useRealTimers())

describe('settling a group', () => {
  const settle = (...carts: CartRow[]) => settlementOf({ id: 1, carts })

  // Both lines hold 1 and are below their minimums of 2 and 3, so the later one gives the message.
  it('names the last selected line below its minimum, and needs a selection', () => {
    expect(settle(row(1, { minimum: 2 }), row(2, { minimum: 3 }))).toMatchObject({ reason: '药2最小购买量：3' })
    expect(settle(row(1, { selected: false }))).toMatchObject({ reason: '请先选中结算商品' })
  })

  it('pays for the selected lines, whatever the others are', () => {
    const cartList = [
      { num: 1, quote_id: 10 },
      { num: 1, quote_id: 30 },
    ]
    // The unticked second line is a prescription medicine below its minimum, yet it neither
    // refuses the payment nor leads to the doctor.
    expect(settle(row(1), row(2, { selected: false, rx: true, minimum: 5 }), row(3))).toEqual({
      step: 'pay',
      query: { cartList, cart_ids: '1,3' },
    })
  })

  it('takes every selected line to the doctor when one needs a prescription', () => {
    expect(settle(row(1), row(2, { rx: true }))).toMatchObject({
      inquiry: { cart_ids: '1,2', list: [{ is_rx: true }, { is_rx: true }] },
    })
  })
})

// The first line is saved at 750 ms, 750 ms after its last tap at 0. That save reloads the list
// while the second line, changed at 500 ms, still waits. Its tap at 800 ms moves its save to 1550
// ms.
it('saves each line once after its last tap, also when the list reloads in between', async () => {
  vi.useFakeTimers()
  storage.set('Authorization', 'token')
  const loaded = (): [CartRow, CartRow] => [row(1), row(2, { selected: false })]
  const rows = ref(loaded())
  // Answers with fresh rows of quantity 1, as a server that knows none of the edits, so only the
  // unsaved changes can restore the second line.
  const reload = () => (rows.value = loaded())
  const { changeQuantity: change, select } = inPage(() => useCartEdits(() => rows.value, reload)).result

  change(rows.value[0], 2)
  change(rows.value[0], 3)
  await vi.advanceTimersByTimeAsync(500)
  change(rows.value[1], 2)
  await vi.advanceTimersByTimeAsync(300)
  await nextTick()
  // The quantity is read from the reloaded row. It gives 3 only if the pending 2 was put back over
  // the server's 1.
  change(rows.value[1], rows.value[1].num + 1)
  await vi.advanceTimersByTimeAsync(749)
  expect(phone.requests).toHaveLength(1)

  await vi.advanceTimersByTimeAsync(1)
  expect(phone.requests.map(({ url, data }) => [url.slice(-1), data])).toEqual([
    ['1', { num: 3, is_selected: true }],
    ['2', { num: 3, is_selected: true }],
  ])

  // Unticking a line with a pending quantity cancels its timer and sends both together. A second
  // request would tick the line again.
  change(rows.value[0], 4)
  void select([rows.value[0]], false)
  await vi.runAllTimersAsync()
  expect(phone.requests.slice(2).map(({ data }) => data)).toEqual([{ num: 4, is_selected: false }])
})

it('loads the quotes of a product once and marks one of them at a time', async () => {
  phone.server = () => ({ body: { data: [{ id: 1 }, { id: 2 }] } })
  const product: ChoosableProduct = { id: 5, showQuote: true }
  await loadShownQuotes(product)
  await loadShownQuotes(product)
  // Each quote is chosen in turn, so the last one must end as the only one marked.
  product.quoteList?.forEach((quote) => chooseQuote(product, quote))

  expect(phone.requests).toHaveLength(1)
  expect(product.quoteList?.map(({ check }) => check)).toEqual([false, true])
})
