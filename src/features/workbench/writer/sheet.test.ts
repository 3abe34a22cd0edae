/*
 * Follows order lines through `sheetOf` to the rows on screen, and on through
 * `prescribedMedicines` to what is sent. With plain lines the two lists agree; with packages they
 * differ on purpose. The second test also passes a sheet through text, as a stored draft would be.
 */
import { expect, test } from 'vitest'
import type { RecipeLine, RecipeMedicine, RecipePackageItem } from '@/api/types/workbench'
import { prescribedMedicines, restoredSheet, sheetOf } from './sheet'

const medicine = (type: string, more: Partial<RecipeMedicine> = {}) => ({ id: 1, type, ...more })
const line = (quote_id: number, of: RecipeMedicine): RecipeLine => ({ quote_id, num: 2, quote: { medicine: of } })
const set = (...set_items: RecipePackageItem[]): RecipeLine => ({
  quote_id: 9,
  num: 1,
  quote: { is_set: true, set_items },
})

test('only drugs become rows, and a missing count is the 1 that the stepper shows', () => {
  const medicines = [
    line(1, medicine('RX', { recipe_num: 3, recipe_dosage: '每日一次' })),
    line(2, medicine('FMH', { reg_code1: '' })),
    line(3, medicine('FMH', { reg_code1: '浙1' })),
    line(4, medicine('DEVICE')),
    { quote_id: 5, num: 1 },
  ]
  const sheet = sheetOf({ id: 1, medicines })
  expect(sheet.rows.map((row) => row.recipe_num)).toEqual([3, 1])
  expect(prescribedMedicines(sheet)).toEqual([
    { num: 2, quote_id: 1, dosage: '每日一次' },
    { num: 2, quote_id: 3, dosage: '' },
  ])
})

test('a package shows the drugs of the first package, and sends every item of all of them', () => {
  const medicines = [
    line(1, medicine('OTC')),
    set(
      { id: 2, num: 3, medicine: medicine('RX') },
      { id: 3, num: 1, medicine: medicine('HERB') },
      { medicine: medicine('HSF') },
    ),
    set({ id: 4, num: 1, medicine: medicine('RX') }),
  ]
  let sheet = sheetOf({ id: 1, medicines })
  expect(sheet.rows.map((row) => row.quote_id)).toEqual([2, 3])

  const { key } = sheet.rows[1] ?? {}
  // The round trip through JSON cuts the link between rows and package items, which must be joined
  // again by key.
  sheet = restoredSheet(JSON.parse(JSON.stringify(sheet)))
  expect(sheet.rows.map((row) => row.quote_id)).toEqual([2, 3])
  expect(sheet.rows.every((row) => row.key > Number(key))).toBe(true)

  sheet.rows.pop()
  for (const row of sheet.rows) Object.assign(row, { recipe_dosage: '每日一次', recipe_num: 5 })
  // Item 3 was removed from the rows but is still sent, and item 2 goes with its ordered 3, not
  // the edited 5.
  expect(prescribedMedicines(sheet)).toEqual([
    { num: 3, quote_id: 2, dosage: '每日一次' },
    { num: 1, quote_id: 3, dosage: '' },
    { num: '', quote_id: '', dosage: '' },
    { num: 1, quote_id: 4, dosage: '' },
  ])
  expect(prescribedMedicines(sheetOf({ id: 1, medicines, custom_quote_set: true }))).toMatchObject([{ quote_id: 1 }])
})
