import type { FamilyMember } from '@/api/types/family'
import { signAnswerText } from '@/features/health/questions/answers'
import { readSignData } from '@/features/health/questions/stored'
import { ageOf } from '@/utils/age'
import { asNumber, asText } from '@/utils/loose'

type TypedPerson = Partial<Pick<FamilyMember, 'name' | 'phone' | 'sex' | 'id_card'>> & { age?: string }

/**
 * Finds a typed person on record, by the ID number too if one was typed. The server keeps an age as a birth date, by which
 * it may be a year off.
 */
export const isOnRecord = (typed: TypedPerson) => (stored: FamilyMember) => {
  const isSame = (field: 'name' | 'phone' | 'sex' | 'id_card') =>
    asText(typed[field]).toUpperCase() === asText(stored[field]).toUpperCase()
  const yearsApart = Math.abs(asNumber(typed.age) - (ageOf(stored, ['birth_date', 'id_card', 'age']) ?? NaN))
  const isNamesake =
    isSame('name') && (!typed.phone || isSame('phone')) && isSame('sex') && (!typed.age || yearsApart <= 1)
  return isNamesake && (!typed.id_card || isSame('id_card'))
}

const answersIn = (healthJson?: string) => readSignData(healthJson).map(signAnswerText).join()

/** Whether a person was added although the answer got lost. Somebody who was on record before lacks these answers. */
export const wasAdded = (typed: TypedPerson & { health_json: string }, persons: FamilyMember[]) =>
  persons.filter(isOnRecord(typed)).some(({ health_json }) => answersIn(health_json) === answersIn(typed.health_json))
