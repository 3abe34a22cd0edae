import type { FamilyMember } from '@/api/types/family'
import type { SignQuestion } from '@/api/types/healthQuestion'
import { fixedByIdCard, tellsAgeAndSex } from '@/features/health/family/personForm'
import { Relation } from '@/features/health/family/persons'
import { defaultSignData } from '@/features/health/questions/signData'
import { readStoredSignData } from '@/features/health/questions/stored'
import { ageOf } from '@/utils/age'
import { asText } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'

/** Wider than the usual rule: it takes a birth in the 1800s and a small "x". */
const ID_CARD = /^[1-9]\d{5}(18|19|20)\d\d(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/

export function personForm(stored: Partial<FamilyMember> = {}) {
  const id_card = asText(stored.id_card)
  return {
    name: asText(stored.name),
    id_card,
    age: asText(ageOf(stored, ['birth_date', 'id_card', 'age'])),
    sex: stored.sex ?? '女',
    birth_date: stored.birth_date ?? ('' as const),
    phone: asText(stored.phone),
    relation: stored.relation ?? Relation.family,
    info_json: stored.info_json || '[]',
    ...fixedByIdCard(id_card),
  }
}

export type PersonForm = ReturnType<typeof personForm>

/** An ID number that is on record as it stands is not checked: an old one has 15 digits. */
export function personFormProblem({ name, id_card, age, sex, phone }: PersonForm, stored: Partial<FamilyMember> = {}) {
  if (!name.trim()) return '请输入姓名'
  if (id_card && id_card !== stored.id_card && !ID_CARD.test(id_card)) return '请输入正确的身份证号'
  if (!tellsAgeAndSex({ id_card }) && !age) return '请输入年龄'
  if (!sex) return '请选择性别'
  if (!phone) return '请输入手机号'
  return validationRules.phone.validate(phone) ? undefined : '请输入正确的手机号'
}

/** The six usual questions, each with the answer that is stored under its `field`. */
export function restoredSignData(json?: string): SignQuestion[] {
  const stored = readStoredSignData(json)
  return defaultSignData().map((question) => {
    const answer = stored.find(({ field }) => field === question.field)
    if (!answer) return question
    const { input, option, ortherRep } = answer
    return { ...question, input, ...(question.multiple && { option, ortherRep: asText(ortherRep) }) }
  })
}
