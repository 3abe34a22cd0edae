/*
 * Fixes what the object helpers keep, drop and count as blank.
 */
import { expect, it } from 'vitest'
import { assignExisting, deepClone, isNotEmpty } from './object'

it('deepClone gives plain data that shares nothing with the original', () => {
  const order = { items: [{ count: 1 }], note: null, paidAt: new Date() }
  const copy = deepClone(order)
  // A `Date` has no enumerable fields of its own, so its copy is an empty record.
  expect(copy).toEqual({ items: [{ count: 1 }], note: null, paidAt: {} })
  expect(copy.items[0]).not.toBe(order.items[0])
})

it('assignExisting neither adds nor clears a field', () => {
  const form = { name: '', age: 30, city: '杭州', isDefault: true }
  // The falsy 0, null and false leave the form's defaults, and `id` has no field to go to.
  const record = { id: 7, name: '王芳', age: 0, city: null, isDefault: false }
  assignExisting(form, record)
  expect(form).toEqual({ name: '王芳', age: 30, city: '杭州', isDefault: true })
})

it('isNotEmpty tells values from blanks', () => {
  expect([null, undefined, '', ' \n', [], {}].some(isNotEmpty)).toBe(false)
  expect([0, false, 'a', [null], { a: undefined }].every(isNotEmpty)).toBe(true)
})
