import type { DeliveryAddress } from '@/api/types/address'
import type { FamilyMember } from '@/api/types/family'
import { asText } from '@/utils/loose'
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
  return validationRules.idCard.validate(id_card) ? undefined : '请输入正确的身份证号码'
}
