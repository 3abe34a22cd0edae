/*
 * Checks how a shared health table is read into a form, what keeps the form from being sent, and
 * what is sent. Most cases run a small record through `formOf` and pass the result on, so they
 * cover the reading and the sending together.
 */
import { expect, it } from 'vitest'
import { confirmationOf, formOf, orderLinesOf, tableProblem } from './tableForm'

const NOBODY = { name: '', phone: '', region: '', address: '' }
/**
 * The region starts with a space on purpose: a later case expects it trimmed.
 */
const RECEIVER = { name: '李秀英', phone: '13800000001', region: ' 浙江省 杭州市 西湖区', address: '文三路' }
const MIDNIGHT = new Date(1958, 2, 12).getTime()

// The 1958 value is about -373 million, below 1e12 in size, so it is read as seconds; the 2010 one
// is about 1.27e12 and is read as milliseconds. Both must go out as seconds.
it.each([MIDNIGHT / 1000, new Date(2010, 2, 12).getTime()])(
  'reads the birth date %i and sends its midnight',
  (birth_date) => {
    const form = formOf({ name: '李秀英', sex: '女', birth_date })
    expect(form.birthday).toMatch(/^(1958|2010)-03-12$/)
    expect(confirmationOf(7, form, NOBODY, [])).toMatchObject({
      id: 7,
      sex: '女',
      address: null,
      birth_date: birth_date < 0 ? birth_date : birth_date / 1000,
    })
  },
)

it('leaves sex and birth date to the ID number', () => {
  const body = confirmationOf(7, formOf({ name: '李秀英', sex: '女', id_card: '330102195803120020' }), RECEIVER, [])
  expect(body).not.toHaveProperty('sex')
  expect(body).not.toHaveProperty('birth_date')
  expect(body.address?.region).toBe('浙江省 杭州市 西湖区')
})

it('sends the sex and the birth date beside an old ID number, which does not tell them', () => {
  const form = formOf({ name: '李秀英', sex: '女', id_card: '330102580312002', birth_date: MIDNIGHT / 1000 })
  expect(confirmationOf(7, form, NOBODY, [])).toMatchObject({ sex: '女', birth_date: MIDNIGHT / 1000 })
})

it('keeps nothing of a person without a name, except from a broadcast', () => {
  const info = { phone: '13800000001', id_card: '330102195803120020' }
  expect(formOf(info)).toMatchObject({ phone: '', id_card: '', age: '', userFix: true })
  expect(formOf(info, { live: true })).toMatchObject({ ...info, sex: '女', birthday: '1958-03-12' })
})

// An age of 0 gives no birthday and counts as missing, while somebody born yesterday has a
// birthday and passes. The 17-character ID number is refused only with `userFix`, when the
// customer can correct it.
it.each([
  [{ quote_is_rx: true }, NOBODY, '请填写身份证'],
  [{ quote_is_rx: true, userFix: true, id_card: '33010219580312002' }, NOBODY, '请输入正确的身份证号'],
  [{ quote_is_rx: true, id_card: '33010219580312002' }, NOBODY, ''],
  [{ age: 0 }, NOBODY, '请填写你的年龄'],
  [{ birth_date: Date.now() / 1000 - 86_400 }, NOBODY, ''],
  [{ age: 30, userFix: true }, NOBODY, '请选择性别'],
  [{ userFix: true, id_card: '330102195803120020' }, NOBODY, ''],
  [{ age: 30 }, { ...NOBODY, name: '李' }, '请填写完整的地址信息'],
  [{ age: 30 }, { ...RECEIVER, phone: '128' }, '请填写正确手机号'],
  [{ age: 30 }, NOBODY, ''],
])('checks %j for %j', (info, receiver, problem) => {
  expect(tableProblem(formOf({ name: '李秀英', ...info }), receiver)).toBe(problem)
})

// Without the flag the `quotes` are ignored, and with it the `quote_id` is. Ids given as text come
// out as numbers.
it('orders a customised package by its lines', () => {
  const quotes = [{ quote_id: '1181', num: 3 }]
  expect(orderLinesOf({ quote_id: '5001', quote_num: 2, quotes })).toEqual([{ quote_id: 5001, num: 2 }])
  expect(orderLinesOf({ quote_id: 0, custom_quote_set: true, quotes })).toEqual([{ quote_id: 1181, num: 3 }])
})
