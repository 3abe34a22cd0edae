export type Sex = '男' | '女'

/** Region, birth year, month and day, a serial whose last digit tells the sex, and the check character. */
const ID_CARD = /^\d{6}(\d{4})(\d\d)(\d\d)\d\d(\d)[\dXx]$/

/** Whether nothing is missing or mistyped: the last character checks the others. */
export function isWholeIdCard(idCard: string) {
  const values = [...idCard].map((character) => (/x/i.test(character) ? 10 : Number(character)))
  return ID_CARD.test(idCard) && values.reduce((sum, value) => (sum * 2 + value) % 11, 0) === 1
}

/** Full years lived; 0 for a birth date that lies ahead. */
export function ageFromBirthDate(birth: Date, today = new Date()): number {
  const monthsPast = today.getMonth() - birth.getMonth()
  const hadBirthday = monthsPast > 0 || (monthsPast === 0 && today.getDate() >= birth.getDate())
  return Math.max(today.getFullYear() - birth.getFullYear() - (hadBirthday ? 0 : 1), 0)
}

/** Undefined unless the text has the form of an ID number, so a masked or half-typed one yields nothing. */
export function ageFromIdCard(idCard: string | null | undefined, today = new Date()): number | undefined {
  const match = ID_CARD.exec(idCard ?? '')
  if (!match) return undefined
  const [, year, month, day] = match
  return ageFromBirthDate(new Date(Number(year), Number(month) - 1, Number(day)), today)
}

/** Undefined unless the text has the form of an ID number. */
export function sexFromIdCard(idCard: string | null | undefined): Sex | undefined {
  const sexDigit = ID_CARD.exec(idCard ?? '')?.[4]
  if (sexDigit === undefined) return undefined
  return Number(sexDigit) % 2 === 1 ? '男' : '女'
}

/** Of an 18-character number, shows only the first `leading` characters and the last four. */
export const maskIdCard = (idCard: string | null | undefined, { leading = 6 } = {}) =>
  idCard?.length === 18 ? `${idCard.slice(0, leading)}********${idCard.slice(-4)}` : (idCard ?? '')

/** "YYYY-MM-DD" as the number has it, real date or not; "" unless the text has the form of an ID number. */
export const birthdayOfIdCard = (idCard: string | null | undefined) =>
  ID_CARD.exec(idCard ?? '')
    ?.slice(1, 4)
    .join('-') ?? ''
