import type { DeliveryAddress } from '@/api/types/address'
import type { Id } from '@/api/types/common'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import type { QuoteLine } from '@/api/types/order'
import type { ShareTableInfo, TableConfirmation, TableForm } from '@/api/types/share'
import { isPartlyFilled, trimmedAddress } from '@/features/account/address/deliveryAddress'
import { Relation } from '@/features/health/family/persons'
import { readStoredSignData } from '@/features/health/questions/stored'
import { ageOf } from '@/utils/age'
import { formatDate, parseServerTime } from '@/utils/date'
import { ageFromIdCard, birthdayOfIdCard, sexFromIdCard } from '@/utils/idCard'
import { asList, asNumber, asText, sameId } from '@/utils/loose'
import { validationRules } from '@/utils/validationRules'

const isPhone = validationRules.phone.validate

/** Made for the viewer of a broadcast. Staff may share such a table again, and then only its sign data tell. */
export const isLiveTable = ({ info_json }: ShareTableInfo, query: { quote_id?: Id }) =>
  Boolean(query.quote_id) || readStoredSignData(info_json).some(({ field, type }) => field && !type)

export const sameIdCard = (a: unknown, b: unknown) => sameId(asText(a).toUpperCase(), asText(b).toUpperCase())

export const digitsOf = (typed: string) => typed.replace(/[^\dXx]/g, '')

/** The answer counts seconds, or from 13 digits on milliseconds; either is negative for somebody born before 1970. */
function birthdayOf(birth_date?: number) {
  const stamp = asNumber(birth_date)
  return stamp ? formatDate(new Date(Math.abs(stamp) >= 1e12 ? stamp : stamp * 1000)) : ''
}

export const birthdayOfAge = (age: number) => `${new Date().getFullYear() - age}-01-01`

/** What a whole ID number tells of its holder; nothing for any other text. */
export function identityOfIdCard(id_card: string): Partial<TableForm> {
  const sex = sexFromIdCard(id_card)
  return sex ? { sex, age: ageFromIdCard(id_card), birthday: birthdayOfIdCard(id_card) } : {}
}

function personOf(info: ShareTableInfo) {
  const { name = '', phone, sex, id_card, age, birth_date } = info
  const birthday = birthdayOf(birth_date) || (age ? birthdayOfAge(age) : '')
  return {
    name,
    phone: asText(phone),
    sex: asText(sex) || sexFromIdCard(id_card) || '',
    id_card: asText(id_card),
    birth_date,
    birthday,
    age: ageOf({ id_card, birth_date: birthday }, ['id_card', 'birth_date']) ?? ('' as const),
  }
}

/** A table without a name starts with an empty person for the customer to fill in. A live's table keeps what it has. */
export function formOf(info: ShareTableInfo, { live = false } = {}): TableForm {
  const { relation, doctor_id, doctor_seat_no } = info
  return {
    ...personOf(info.name || live ? { ...info, name: asText(info.name) } : {}),
    ...(live && identityOfIdCard(asText(info.id_card))),
    userFix: live || !info.name || Boolean(info.userFix),
    region: asText(info.region),
    replenish: asText(info.replenish),
    diagnosis: asText(info.diagnosis),
    quote_id: info.quote_id ?? '',
    quote_is_rx: Boolean(info.quote_is_rx),
    quotes: asList(info.quotes),
    relation: relation ?? Relation.family,
    doctor_id,
    doctor_seat_no,
    custom_quote_set: Boolean(info.custom_quote_set),
    pay_method: info.pay_method ?? '',
    deposit: info.deposit ?? 0,
  }
}

export function orderLinesOf({ custom_quote_set, quotes, quote_id, quote_num }: ShareTableInfo): QuoteLine[] {
  const lines = custom_quote_set
    ? asList(quotes)
    : [{ quote_id, num: quote_num }].filter((line) => asNumber(line.quote_id))
  return lines.map((line) => ({ quote_id: asNumber(line.quote_id), num: asNumber(line.num) }))
}

/** The checks that come before `PERSON_RULES`; empty when all pass. */
export function tableProblem(form: TableForm, receiver: DeliveryAddress, { needsAddress = false } = {}) {
  if (form.quote_is_rx && !form.id_card) return '请填写身份证'
  if (!form.quote_is_rx && form.age === '') return '请填写你的年龄'
  // The questions depend on the sex, so without it none would reach the doctor.
  if (form.userFix && form.quote_is_rx && !sexFromIdCard(form.id_card)) return validationRules.idCard.message
  if (form.userFix && !form.sex) return '请选择性别'
  if (isPartlyFilled(receiver) || (needsAddress && !receiver.name.trim())) return '请填写完整的地址信息'
  return receiver.phone && !isPhone(receiver.phone) ? '请填写正确手机号' : ''
}

export function confirmationOf(
  id: Id,
  form: TableForm,
  receiver: DeliveryAddress,
  questions: HealthQuestion[],
): TableConfirmation {
  const { sex, birth_date: _, ...fields } = form
  const midnight = parseServerTime(form.birthday)
  return {
    ...fields,
    // The server reads these two off an ID number, unless it is an old one of 15 digits.
    ...(!form.quote_is_rx &&
      !sexFromIdCard(form.id_card) && { sex, birth_date: midnight && Math.floor(midnight / 1000) }),
    id,
    address: receiver.name.trim() ? trimmedAddress(receiver) : null,
    info_json: JSON.stringify(questions),
  }
}
