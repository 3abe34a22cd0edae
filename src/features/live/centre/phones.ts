import { asText } from '@/utils/loose'

const FULL_LENGTH = 11
const LEAST_MASKED_LENGTH = 7

const mask = (phone: string, kept: number) => `${phone.slice(0, 3)}****${phone.slice(-kept)}`

/** A viewer's phone. A full number is masked; anything else, such as one that the server has masked, stays as it is. */
export function shownPhone(value: unknown) {
  const phone = asText(value)
  return phone.length === FULL_LENGTH && !phone.includes('*') ? mask(phone, 4) : phone || '—'
}

/** An administrator's phone, which may be a landline; "" for none. */
export function maskedPhone(value: unknown) {
  const phone = asText(value).replace(/\s/g, '')
  return phone.length < LEAST_MASKED_LENGTH ? phone : mask(phone, phone.length < FULL_LENGTH ? 2 : 4)
}
