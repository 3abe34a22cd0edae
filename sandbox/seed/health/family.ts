/*
 * Seeds the customer account's two medication persons. The sign form and the latest questionnaire
 * are stored as JSON strings in the customer's own row. Fields that follow from an ID number come
 * from `verifiedBy`; a person without one has the sex written out and the age set through
 * `bornAt`. `personsOf` then picks an owner's rows, and `personRecord` takes the owner's id off a
 * row.
 */
import dayjs from 'dayjs'
import type { FamilyMember } from '@/api/types/family'
import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import { ageFromIdCard, sexFromIdCard } from '@/utils/idCard'
import { defineTable } from '../../core/state'
import { accounts } from '../account/users'

/** The customer's two medication persons; `husband` has no ID number. */
export const PersonId = { self: 1, husband: 2 } as const

export interface StoredPerson extends FamilyMember {
  userId: number
}

export const historyOptions = {
  allergy_history: ['青霉素', '头孢类', '磺胺类', '阿司匹林', '花粉', '海鲜', '其他'],
  family_medical_history: ['高血压', '糖尿病', '冠心病', '脑卒中', '恶性肿瘤', '其他'],
  past_medical_history: ['高血压', '糖尿病', '高脂血症', '哮喘', '胃溃疡', '骨质疏松', '其他'],
}

/**
 * The first `input` entry, 有 or 无, is the yes or no and is not among the options; `ortherRep`
 * carries the free text that goes with 其他, such as 芒果.
 */
const history = (question: string, field: keyof typeof historyOptions, input: string[], ortherRep = '') => ({
  question,
  field,
  input,
  ortherRep,
  option: historyOptions[field],
  multiple: true,
})

const choice = (question: string, field: string, option: string[], answer: string) => ({
  question,
  field,
  option,
  input: [answer],
  multiple: false,
})

export const customerSignData = JSON.stringify(
  [
    history('过敏史', 'allergy_history', ['有', '青霉素', '其他'], '芒果'),
    history('家族病史', 'family_medical_history', ['无']),
    history('过往病史', 'past_medical_history', ['有', '高血压', '骨质疏松']),
    choice('肝功能', 'is_normal_liver_function', ['正常', '异常'], '正常'),
    choice('肾功能', 'is_normal_kidney_function', ['正常', '异常'], '正常'),
    choice('是否怀孕', 'is_pregnant', ['是', '否'], '否'),
  ].map((question): SignQuestion => ({ ...question, red: false, show: true })),
)

/** What the server works out from a well-formed ID number. */
export function verifiedBy(id_card = '') {
  // Without a sex the number counts as not well formed, so only `id_card` goes back and no age,
  // birth date or status is claimed.
  const sex = sexFromIdCard(id_card)
  if (!sex) return { id_card }
  // Skips six digits and reads the next eight as a Beijing midnight: 19580312 becomes
  // 1958-03-12T00:00:00+08:00. The result is in seconds, like that of `bornAt`, and is negative
  // for births before 1970.
  const birthday = id_card.replace(/^\d{6}(\d{4})(\d\d)(\d\d).*/, '$1-$2-$3T00:00:00+08:00')
  return { id_card, sex, age: ageFromIdCard(id_card), birth_date: Date.parse(birthday) / 1000, status: 'completed' }
}

/** The server keeps an age as a birth date, which tells an infant from a person whose age is not known. */
export const bornAt = (age: number) => ({ age, birth_date: dayjs().subtract(age, 'year').subtract(1, 'day').unix() })

const { id: userId, name, phone } = accounts.customer

const latestForm: HealthQuestion[] = [
  { question: '近一个月有哪些不适？', type: 'check', option: ['头晕', '心悸', '失眠', '无'], input: ['头晕', '失眠'] },
  { question: '最近一次测得的血压', type: 'input', option: [], input: '148/92 mmHg' },
]

/**
 * The extra day in `bornAt(71)` puts the birthday in the past, so 71 full years have gone by.
 */
export const familyMembers = defineTable((): StoredPerson[] => [
  {
    id: PersonId.self,
    userId,
    name,
    phone,
    relation: 0,
    is_default: true,
    health_json: customerSignData,
    info_json: JSON.stringify(latestForm),
    replenish: '早晨起床时头晕较明显',
    ...verifiedBy('330102195803120020'),
  },
  {
    id: PersonId.husband,
    userId,
    name: '张德福',
    phone: '13800000011',
    relation: 1,
    id_card: '',
    sex: '男',
    ...bornAt(71),
  },
])

export const personsOf = (ownerId: number) => familyMembers().rows.filter((person) => person.userId === ownerId)

export const personRecord = ({ userId: _, ...person }: StoredPerson): FamilyMember => person
