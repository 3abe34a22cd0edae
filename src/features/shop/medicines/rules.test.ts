/*
 * Tables of small inputs pin the rules of several shop helpers: the warnings, diseases and manual
 * of a medicine, the lowest quote price, the search history and the width of a picture. The
 * functions are called directly with plain values, so no page or server takes part.
 */
import { describe, expect, it } from 'vitest'
import { atWidth } from '@/utils/pictureWidth'
import { diseasesOf, isManualFolded, manualRows, medicineShareTitle, warningOf } from './medicineDetail'
import { lowestPrice } from './quotes'
import { withKeyword } from './useSearch'

describe('a medicine', () => {
  // The first two rows fix the order of the checks: not_medicine beats is_rx and keeps its text
  // empty despite a category, and is_rx beats the type OTC.
  it.each([
    [{ top_category: 'not_medicine', is_rx: true, category: '家用检测' }, 'blue', /^$/],
    [{ is_rx: true, type: 'OTC' }, 'red', /^处方药/],
    [{ type: 'OTC' }, 'green', /^请仔细阅读/],
    [{ type: 'HSF' }, 'green', /^保健食品/],
    [{ type: 'HERB', category: '中药滋补' }, 'green', /^中药滋补$/],
  ])('%j warns in %s', (medicine, tone, text) => {
    expect(warningOf(medicine)).toEqual({ tone, text: expect.stringMatching(text) })
  })

  // An OTC or RX product without diseases gives an empty list, but another type gives undefined
  // even when it names a disease.
  it.each([
    [{ type: 'OTC', disease: ' 感冒  头痛' }, ['感冒', '头痛']],
    [{ type: 'RX' }, []],
    [{ type: 'HSF', disease: '感冒' }, undefined],
  ])('%j treats %j', (medicine, diseases) => expect(diseasesOf(medicine)).toEqual(diseases))

  it.each([
    [{ is_rx: true }, false, true],
    [{ is_rx: true }, true, false],
    [{ is_rx: true, recipe_id: 3 }, false, false],
    [{}, false, false],
  ])('%j, read by a doctor: %s, folds its manual: %s', (medicine, isDoctor, folded) => {
    expect(isManualFolded(medicine, isDoctor)).toBe(folded)
  })

  it('keeps the required rows of an empty manual', () => {
    const values = manualRows({ trait: '' }).map((row) => row.value)
    expect(values).toEqual(['', '', '24个月', '-', '尚不明确', '尚不明确', '尚不明确', '密封，置阴凉处'])
  })

  it('is shared under whatever it has of name, brand and spec', () => {
    expect(medicineShareTitle({ standard_name: '黄芪', spec: '250g' })).toBe('黄芪250g')
    expect(medicineShareTitle({})).toBe('岑霁信息')
  })
})

it.each([
  [[12, 0, undefined, 9.5], 9.5],
  [[0, undefined], 0],
  [[], 0],
])('the lowest of the prices %j is %d', (prices, lowest) => {
  expect(lowestPrice(prices.map((price, id) => ({ id, price })))).toBe(lowest)
})

// The typed spaces are removed before comparing, so the older 感冒 is a repeat and only the one in
// front stays. In the second case eleven entries are cut to ten and the oldest, 9, falls out.
it('keeps ten searches, the newest first, without blanks or repeats', () => {
  expect(withKeyword(['头痛', '感冒'], ' 感 冒 ')).toEqual(['感冒', '头痛'])
  expect(withKeyword([...'0123456789'], 'a').join('')).toBe('a012345678')
})

it.each([
  ['/a.png', '/a.png?width=345'],
  ['/a.png?v=2', '/a.png?v=2&width=345'],
  ['/a.png?width=80', '/a.png?width=80'],
  ['', ''],
])('asks for the picture %j as %j', (address, sized) => expect(atWidth(address, 345)).toBe(sized))
