/*
 * Turns the choices made for a package, its price, the customer and the person who takes the
 * medicines into one flat record for a health information table. `addressOf` picks the stored
 * address and `packageQuotes` sums up the package, and their results fit the `address` and
 * `archive.quotes` parts. `buildShareTable` then puts all parts together and passes the address
 * through `tableAddress`. No state is kept between calls.
 */
import type { DeliveryAddress } from '@/api/types/address'
import type { Id } from '@/api/types/common'
import type { MedicationUser } from '@/api/types/family'
import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import type { PackageRecord } from '@/api/types/packages'
import type { ArchiveQuote, ShareTable } from '@/api/types/share'
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { Relation } from '@/features/health/family/persons'
import type { OrderTarget } from '@/store/orderTargets'
import { asList, asNumber } from '@/utils/loose'
import { hasRx } from '../goods/goods'
import type { PriceTerms } from '../terms/priceTerms'

type StoredAddress = Partial<DeliveryAddress> | null | undefined

/** The address that staff entered, else the trainee's own. */
export const addressOf = ({ address, user }: Pick<OrderTarget, 'address' | 'user'>): StoredAddress =>
  Object.keys(address).length ? address : user.address

/** An address counts only when it names a receiver. */
export const tableAddress = (stored: StoredAddress) => (stored?.name ? deliveryAddressOf(stored) : null)

/** An archive lists a package as one quote, counted by the medicines in it. */
export const packageQuotes = ({ id = 0, medicines }: Partial<PackageRecord>): ArchiveQuote[] => [
  { quote_id: id, num: asList(medicines).reduce((sum, { num }) => sum + asNumber(num), 0) },
]

export interface TableParts {
  combo: Partial<PackageRecord>
  terms: PriceTerms
  memberId?: Id
  studentId?: Id
  doctorId?: Id
  person: MedicationUser
  address: StoredAddress
  /**
   * Goes out as JSON text in `info_json`; an empty list becomes '' and not '[]'.
   */
  questions: HealthQuestion[]
  /** What only an archive has. */
  archive?: { signData: SignQuestion[]; customised: boolean; quotes: ArchiveQuote[] | null }
}

/**
 * Missing member and student ids become 0, but a missing doctor stays undefined. Without
 * `archive`, `health_json` and `custom_quote_set` are null and `quotes` is undefined, whereas an
 * archive with no sign data still sends '[]'.
 */
export function buildShareTable(parts: TableParts, { toDoctor = false } = {}): ShareTable {
  const { combo, terms, person, questions, archive, doctorId } = parts
  // A manual person is sent without id or answers: with id 7 and `is_manual` set,
  // `family_member_id` is 0 and `info_json` is ''.
  const manual = Boolean(person.is_manual)
  return {
    quote_id: combo.id,
    quote_num: 1,
    quote_is_rx: hasRx(combo),
    price: terms.price,
    pay_method: terms.pay_method || 'cod',
    deposit: terms.deposit || 0,
    sale_customer_id: parts.memberId || 0,
    family_member_id: (!manual && person.id) || 0,
    relation: Relation.family,
    is_manual: manual,
    student_id: parts.studentId || 0,
    info_json: manual || !questions.length ? '' : JSON.stringify(questions),
    share_doctor: toDoctor,
    doctor_id: doctorId ? asNumber(doctorId) : undefined,
    address: tableAddress(parts.address),
    health_json: archive ? JSON.stringify(archive.signData) : null,
    custom_quote_set: archive?.customised ?? null,
    quotes: archive?.quotes,
  }
}
