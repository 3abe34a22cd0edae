/*
 * Checks when a recognised receiver may also fill in the person who takes the medicines.
 */
import { expect, it } from 'vitest'
import { isPersonToo, personFields, receiverOf } from './recipient'

const DAUGHTER = { name: '李小燕', phone: '13912345678' }
const FATHER = { name: '张德顺', phone: '13700000303', id_card: '33020319500101001X' }
const nobody = personFields()
const daughter = personFields(DAUGHTER)
const father = personFields({ ...FATHER, sex: '男' })

// The person must equal the last receiver in every field. In the final row they are equal, so the
// missing name alone gives false.
it.each([
  ['stands for a person who is still blank', nobody, nobody, DAUGHTER, true],
  ['takes the place of the last receiver', daughter, daughter, FATHER, true],
  ['leaves a typed person alone', father, nobody, DAUGHTER, false],
  [
    'leaves the last receiver alone once an ID number was typed',
    father,
    personFields({ name: '张德顺' }),
    DAUGHTER,
    false,
  ],
  ['without a name leaves the last receiver', father, father, { phone: '13912345678' }, false],
])('a recognised text %s', (_, person, last, answer, expected) => {
  expect(isPersonToo(receiverOf(answer, true), person, last)).toBe(expected)
})
