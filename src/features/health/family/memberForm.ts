/*
 * Turns a family member's record into the text fields of an edit form and judges that form before
 * it is saved. `formOf` supplies the starting values, `fixedByIdCard` gives the fields a caller
 * merges in whenever the ID number changes, and `formProblem` answers with one message at a time.
 */
import type { Id } from '@/api/types/common'
import type { FamilyMember } from '@/api/types/family'
import { ageOf } from '@/utils/age'
import { FormValidator } from '@/utils/FormValidator'
import { ageFromIdCard, sexFromIdCard } from '@/utils/idCard'
import { asNumber, asText } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'
import { Relation } from './members'

export interface MemberForm extends Record<'name' | 'id_card' | 'age' | 'sex' | 'phone', string> {
  id: Id
  relation: number
}

export const PERSON_RULES = {
  name: [{ required: true, message: '请输入名字' }, validationRules.minLength(2, '名字')],
  phone: [{ required: true, message: '请输入手机号' }, validationRules.phone],
}

/**
 * An age counted from the birth date wins over the stored `age`, which serves only where the
 * former yields nothing. `??` rather than `||` keeps a relation of 0, which would otherwise turn
 * into `Relation.family`.
 */
export function formOf(member: Partial<FamilyMember> = {}): MemberForm {
  return {
    id: member.id ?? '',
    name: asText(member.name),
    id_card: asText(member.id_card),
    age: asText(ageOf(member, ['birth_date']) ?? member.age),
    sex: asText(member.sex),
    phone: asText(member.phone),
    relation: member.relation ?? Relation.family,
  }
}

/** The age and sex that an ID number fixes; nothing while it is malformed. */
export function fixedByIdCard(idCard: string): Partial<MemberForm> {
  const sex = sexFromIdCard(idCard)
  return sex ? { sex, age: asText(ageFromIdCard(idCard)) } : {}
}

/** What keeps the form from being saved; empty when nothing does. */
export function formProblem(form: MemberForm): string {
  const { errorMsg } = new FormValidator(PERSON_RULES).validateForm(form)
  if (errorMsg || form.id_card) return errorMsg
  // The age is text in the form, so "0" is refused just like a missing age.
  if (asNumber(form.age) <= 0) return '请输入年龄'
  return form.sex ? '' : '请选择性别'
}
