/*
 * Tables of product rows check the pure functions of productCard: the price text, the picture,
 * title and lines of a card, and the query of the page it opens. The numbers 1, 4 and 5 are the
 * modes of CardMode, so changing those values breaks these rows.
 */
import { expect, it } from 'vitest'
import type { ProductRow } from '@/api/types/medicine'
import { cardFace, cardPrice, cardTarget, isStartingPrice, savedTarget } from './productCard'

// The 起 suffix depends on min_price alone, so the category row with min_price 7 shows its quote's
// price 9 and still ends in 起. A quote without a price reads 0.00, while a medicine row without
// prices shows nothing.
it.each<[number, ProductRow, string]>([
  [1, { price: 0, min_price: 12.5 }, '￥12.5起'],
  [1, { price: 9.999 }, '￥9.999'],
  [1, {}, ''],
  [4, { price: 8 }, '¥ 8'],
  [5, { price: 8 }, ''],
  [5, { min_price: 7, has_quote: true, quote: { id: 1, price: 9 } }, '￥9起'],
  [5, { has_quote: true, quote: { id: 1 } }, '￥0.00'],
])('mode %i prices %j as %j', (mode, row, text) => {
  const { sign = '', amount = '' } = cardPrice(row, mode) ?? {}
  expect(sign + amount + (isStartingPrice(row) ? '起' : '')).toBe(text)
})

it.each<[number, ProductRow, object]>([
  [1, { id: 1, medicine: { id: 2 }, pharmacy_id: 3 }, { id: 2, pharmacy_id: 3 }],
  [5, { id: 1, pharmacy_id: 3 }, { id: 1 }],
  [4, { id: 1, medicine: { id: 2 } }, { id: 1 }],
])('mode %i opens %j with %j', (mode, row, query) => expect(cardTarget(row, mode).query).toEqual(query))

it('fills empty fields from the nested medicine, and takes its picture only in the medicine list', () => {
  // The row's own spec 12片 wins over the nested 1g.
  const row = { image: 'own', spec: '12片', medicine: { id: 1, image: 'nested', medicine_name: '黄芪', spec: '1g' } }
  expect(cardFace(row, 1)).toEqual({ image: 'nested', title: '黄芪', lines: ['12片'] })
  expect(cardFace(row, 5).image).toBe('own')
})

it.each([
  [
    { id: 1, isCombo: true, medicine_set: { quote_id: 7 }, medicine_set_id: 8 },
    { id: 7, medicine_set_id: 8 },
  ],
  [{ id: 1, medicine_id: 2, sourceWeb: 'history' }, { id: 2 }],
  [{ id: 1, medicine_id: 2 }, { id: 1 }],
])('opens the saved row %j with %j', (row, query) => expect(savedTarget(row).query).toEqual(query))
