import { expect, it } from 'vitest'
import { personFields, receiverOf, withReceiver } from './recipient'

const DAUGHTER = { name: '李小燕', phone: '13912345678' }
const FATHER = { name: '张德顺', phone: '13700000303', id_card: '33020319500101001X' }
const nobody = personFields()
const father = personFields({ ...FATHER, sex: '男' })

it.each([
  ['fills in a person who is still blank', nobody, {}, DAUGHTER, DAUGHTER],
  ['takes the place of the last receiver', { ...nobody, ...DAUGHTER }, DAUGHTER, FATHER, father],
  ['leaves a typed person alone', father, {}, DAUGHTER, father],
  [
    'leaves the last receiver alone once an ID number was typed',
    father,
    { name: '张德顺' },
    DAUGHTER,
    { name: '张德顺' },
  ],
  ['does not give a typed patient the phone of a second receiver', father, { phone: FATHER.phone }, DAUGHTER, father],
  [
    'without a phone clears that of the last receiver',
    { ...nobody, ...DAUGHTER },
    DAUGHTER,
    { name: '王芳' },
    { phone: '' },
  ],
  ['gives a typed name its missing phone number', { ...nobody, name: '张德顺' }, {}, FATHER, father],
  ['without a name leaves the name', father, father, { phone: '13912345678' }, { ...father, phone: '13912345678' }],
])('a recognised text %s', (_, person, last, answer, expected) => {
  expect(withReceiver(person, receiverOf(answer, true), last)).toMatchObject(expected)
})
