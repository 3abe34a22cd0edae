import type { Id } from '@/api/types/common'
import type { FamilyMember } from '@/api/types/family'
import { ageOf } from '@/utils/age'
import { FormValidator } from '@/utils/FormValidator'
import { ageFromIdCard, isWholeIdCard, sexFromIdCard } from '@/utils/idCard'
import { asNumber, asText } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'
import { Relation } from './persons'

export interface PersonForm extends Record<'name' | 'id_card' | 'age' | 'sex' | 'phone', string> {
  id: Id
  relation: number
}

export const PERSON_RULES = {
  name: [{ required: true, message: '请输入名字' }, validationRules.minLength(2, '名字')],
  phone: [{ required: true, message: '请输入手机号' }, validationRules.phone],
}

export function formOf(person: Partial<FamilyMember> = {}): PersonForm {
  return {
    id: person.id ?? '',
    name: asText(person.name),
    id_card: asText(person.id_card),
    age: asText(ageOf(person, ['birth_date', 'age'])),
    sex: asText(person.sex),
    phone: asText(person.phone),
    relation: person.relation ?? Relation.family,
  }
}

/** The age and sex that an ID number fixes; nothing while it is malformed. */
export function fixedByIdCard(idCard: string): Partial<PersonForm> {
  const sex = sexFromIdCard(idCard)
  return sex ? { sex, age: asText(ageFromIdCard(idCard)) } : {}
}

/** The name and ID number of a verified person cannot change. A number with a slip in it can, or it would stay for good. */
export const isVerified = ({ id_card = '' }: Partial<FamilyMember>) => isWholeIdCard(id_card) || id_card.includes('*')

/** A number that lacks a digit tells neither, and a doctor would read an age of 0. One that is masked is on record with both. */
export const tellsAgeAndSex = ({ id_card }: Pick<PersonForm, 'id_card'>) =>
  isVerified({ id_card }) || Boolean(fixedByIdCard(id_card).sex)

/** What keeps the form from being saved; empty when nothing does. */
export function formProblem(form: PersonForm): string {
  const { errorMsg } = new FormValidator(PERSON_RULES).validateForm(form)
  if (errorMsg || tellsAgeAndSex(form)) return errorMsg
  if (asNumber(form.age, -1) < 0) return '请输入年龄'
  return form.sex ? '' : '请选择性别'
}
