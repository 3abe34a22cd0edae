/*
 * Checks how a form's own edits are joined with what others have saved since it was opened. The
 * first cases join without a question, the second ones need the user's decision. The record has a
 * price and a deposit that go out together, and a source that has no text and so never raises a
 * question.
 */
import { expect, it } from 'vitest'
import { phone } from '@testing/phone'
import { joinChanges } from './changedMeanwhile'

const opened = { price: 10, deposit: 5, stock: 5, source: '' }
const together: (keyof typeof opened)[] = ['price', 'deposit']
const textsOf = ({ price, deposit, stock }: typeof opened) => [`${price}元`, `预付${deposit}元`, `库存${stock}`]

it.each([
  ['what others have changed is kept', { stock: 4 }, { source: '厂家' }, { stock: 4, source: '厂家' }],
  ['the same change is no dispute', { price: 12 }, { price: 12 }, { price: 12 }],
  ['a field without a text is sent as typed', { source: '甲' }, { source: '乙' }, { source: '乙' }],
])('%s', async (_, theirs, own, joined) => {
  const form = { ...opened, ...own }
  expect(await joinChanges({ opened, current: { ...opened, ...theirs }, form, together, textsOf })).toEqual({
    ...opened,
    ...joined,
  })
  expect(await joinChanges({ opened, current: undefined, form, together, textsOf })).toEqual(form)
  expect(phone.modals).toEqual([])
})

// In the second case only the price was typed, but the deposit goes with it: the form's 5 would
// replace the new 9, so the question names 9. The stock of 4 is kept and not mentioned.
it.each([
  ['12元', { price: 12, stock: 4 }, { price: 11 }, { price: 11, stock: 4 }],
  ['预付9元', { deposit: 9, stock: 4 }, { price: 8 }, { price: 8, stock: 4 }],
])('asks about what both have changed: %s', async (news, theirs, own, joined) => {
  const current = { ...opened, ...theirs }
  const form = { ...opened, ...own }
  // Each case is answered both ways; a refusal must resolve with undefined.
  for (const replaces of [true, false]) {
    const joining = joinChanges({ opened, current, form, together, textsOf })
    const question = phone.modals.at(-1)
    expect(question?.content).toBe(`刚刚已更新为：${news}。仍保存您填写的内容？`)
    question?.close(replaces)
    expect(await joining).toEqual(replaces ? { ...opened, ...joined } : undefined)
  }
})
