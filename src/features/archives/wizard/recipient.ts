import type { DeliveryAddress } from '@/api/types/address'
import type { FamilyMember } from '@/api/types/family'
import { ageFromIdCard, sexFromIdCard } from '@/utils/idCard'
import { asText, type LooseRecord } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'
import { withAge } from '../persons/persons'

export type PersonFields = Record<'name' | 'phone' | 'gender' | 'age' | 'id_card', string>

export const personFields = (person: Partial<FamilyMember> = {}): PersonFields => ({
  name: asText(person.name),
  phone: asText(person.phone),
  gender: asText(person.sex),
  age: asText(withAge(person).age),
  id_card: asText(person.id_card).toUpperCase(),
})

/** Whom a recognised text names. Without a prescription no field shows the ID number, so it is left out. */
export function receiverOf({ name, phone, gender, age, id_card }: LooseRecord, needsIdCard: boolean): PersonFields {
  const number = needsIdCard ? asText(id_card).toUpperCase() : ''
  return {
    name: asText(name),
    phone: asText(phone),
    gender: sexFromIdCard(number) ?? asText(gender),
    age: asText(ageFromIdCard(number) ?? age),
    id_card: number,
  }
}

/** Whether a recognised receiver stands for the person too. Once staff have typed there, the goods may go to somebody else. */
export const isPersonToo = (receiver: PersonFields, person: PersonFields, last: PersonFields) =>
  receiver.name !== '' &&
  (Object.keys(person) as (keyof PersonFields)[]).every((field) => person[field] === last[field])

/** The problem of the first value that is blank. */
export const firstBlank = (...checks: [value: string, problem: string][]) =>
  checks.find(([value]) => !value.trim())?.[1]

export const addressProblem = ({ name, phone, region, address }: DeliveryAddress) =>
  firstBlank(
    [name, '请输入收货人姓名'],
    [phone, '请输入收货人手机'],
    [region, '请选择收货地区'],
    [address, '请输入收货详细地址'],
  )

/** A prescription needs an ID number; anything else a sex and an age. */
export function personProblem({ name, phone, id_card, gender, age }: PersonFields, needsIdCard: boolean) {
  const nameless = firstBlank([name, '请输入用药人姓名'], [phone, '请输入用药人手机'])
  if (nameless) return nameless
  if (!needsIdCard) return firstBlank([gender, '请选择用药人性别'], [age, '请输入用药人年龄'])
  if (!id_card.trim()) return '请输入身份证号码'
  // The server may mask a number on record, which nobody can type anew.
  return id_card.includes('*') || validationRules.idCard.validate(id_card) ? undefined : '请输入正确的身份证号码'
}
