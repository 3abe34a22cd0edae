import { expect, it } from 'vitest'
import { phone } from '@testing/phone'
import { joinChanges } from './changedMeanwhile'

const opened = { price: 10, stock: 5, source: '' }
const textsOf = ({ price, stock }: typeof opened) => [`${price}元`, `库存${stock}`]

it.each([
  ['what others have changed is kept', { stock: 4 }, { source: '厂家' }, { stock: 4, source: '厂家' }],
  ['the same change is no dispute', { price: 12 }, { price: 12 }, { price: 12 }],
  ['a field without a text is sent as typed', { source: '甲' }, { source: '乙' }, { source: '乙' }],
])('%s', async (_, theirs, own, joined) => {
  const form = { ...opened, ...own }
  expect(await joinChanges({ opened, current: { ...opened, ...theirs }, form, textsOf })).toEqual({
    ...opened,
    ...joined,
  })
  expect(await joinChanges({ opened, current: undefined, form, textsOf })).toEqual(form)
  expect(phone.modals).toEqual([])
})

it.each([true, false])('asks about the one field that both have changed: %s', async (replaces) => {
  const current = { price: 12, stock: 4, source: '' }
  const joining = joinChanges({ opened, current, form: { ...opened, price: 11 }, textsOf })
  expect(phone.modals[0]?.content).toBe('刚刚已更新为：12元。仍保存您填写的内容？')
  phone.modals[0]?.close(replaces)
  expect(await joining).toEqual(replaces ? { price: 11, stock: 4, source: '' } : undefined)
})
