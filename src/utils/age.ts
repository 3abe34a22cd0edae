import { parseServerTime } from './date'
import { ageFromBirthDate, birthdayOfIdCard } from './idCard'

interface Person {
  id_card?: string
  /** Seconds, or a date text. */
  birth_date?: number | string
  age?: number
}

function yearsSince(date?: number | string) {
  const time = date ? parseServerTime(typeof date === 'number' ? new Date(date * 1000) : date) : undefined
  return time === undefined ? undefined : ageFromBirthDate(new Date(time))
}

/**
 * Full years, from the first of these fields that tells them; pages differ in which they trust most.
 * An infant's age is 0, but a stored `age` of 0 only says that none was given.
 */
export function ageOf({ id_card, birth_date, age }: Person, fields: readonly (keyof Person)[]) {
  const told = {
    id_card: yearsSince(birthdayOfIdCard(id_card)),
    birth_date: yearsSince(birth_date),
    age: age || undefined,
  }
  return fields.map((field) => told[field]).find((years) => years !== undefined)
}
