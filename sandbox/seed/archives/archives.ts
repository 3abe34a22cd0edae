/*
 * Seeds the archives of one customer and turns a stored archive into the flat record that the API
 * type describes. Each seed row pairs a few archive fields with a few goods fields, and the table
 * builder lays both over common defaults, while the row's position sets its id, code and age.
 * `archiveRecord` then flattens the saved table and joins in trainee, reviewer, sharer, pharmacy
 * and family member at each call, so a change in those tables shows without touching the archive.
 * Shares are built from the same rows.
 */
import type { ArchiveRecord, ArchiveStatus } from '@/api/types/archive'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import type { ShareTable } from '@/api/types/share'
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { defineTable } from '../../core/state'
import { accounts, users } from '../account/users'
import { DoctorId, doctors } from '../health/doctors'
import { customerSignData, familyMembers, PersonId, personRecord } from '../health/family'
import { pharmacies, PharmacyId } from '../pharmacy/pharmacies'
import { MedicineId } from '../shop/medicines'
import { PackageId } from '../shop/packages'
import { quoteIdOf } from '../shop/quotes'
import { beijingDate, daysAgo } from '../time'
import { phoneUserIdOf, StudentId, students, wechatOf } from '../trainees/students'

/** All are the account `customer`'s, built by `service`. */
export const ArchiveId = {
  /** Approved, and the only one that the customer has been sent. */
  shared: 1,
  /** Approved, with a share that still runs. */
  running: 2,
  /** Approved. */
  withoutProducts: 3,
  rejected: 4,
  pending: 5,
  pendingCustomised: 6,
  draft: 7,
} as const

/**
 * Holds what belongs to the archive itself. Price, goods and answers stay inside `table`, and
 * display names are left to `archiveRecord`, so nothing is stored twice.
 */
export interface Archive extends Pick<
  ArchiveRecord,
  | 'code'
  | 'date_created'
  | 'opinion'
  | 'rejected_reason'
  | 'cs_opinion'
  | 'review_time'
  | 'review_doctor_id'
  | 'send_customer_time'
> {
  id: number
  status: ArchiveStatus
  pharmacy_id: number
  sharer_id: number
  /** What staff last saved. */
  table: ShareTable
}

/**
 * A choice is stored as a list of option texts, even for a radio question, while a typed answer is
 * a plain string. The builder saves the whole list as JSON in `info_json`.
 */
const FORM: HealthQuestion[] = [
  { question: '近一个月有哪些不适？', type: 'check', option: ['头晕', '心悸', '失眠', '无'], input: ['头晕', '失眠'] },
  { question: '多久测一次血压？', type: 'radio', option: ['每天', '每周', '很少测'], input: ['每周'] },
  { question: '最近一次测得的血压', type: 'input', option: [], input: '148/92 mmHg' },
]

const PRESSURE: Partial<ShareTable> = {
  quote_id: PackageId.pressure,
  quote_is_rx: true,
  price: 258,
  quotes: [{ quote_id: PackageId.pressure, num: 4 }],
}

const COLD: Partial<ShareTable> = {
  quote_id: PackageId.cold,
  price: 59.9,
  quotes: [{ quote_id: PackageId.cold, num: 4 }],
}

/**
 * Names no `quote_id`, because its lines alone say what is ordered. The first line gets `num` 3
 * and the other four get 1.
 */
const CUSTOMISED: Partial<ShareTable> = {
  custom_quote_set: true,
  price: 188,
  pay_method: 'online',
  quotes: [MedicineId.pressure, MedicineId.calcium, MedicineId.cough, 9, 40].map((medicineId, at) => ({
    quote_id: quoteIdOf(medicineId),
    num: at ? 1 : 3,
  })),
}

/**
 * `fields` is spread last so that a row can replace the defaults: the rejected row overrides
 * `status` but keeps the reviewer and the review time.
 */
const reviewed = (days: number, fields: Partial<Archive>): Partial<Archive> => ({
  status: 'approved',
  review_doctor_id: DoctorId.online,
  review_time: daysAgo(days),
  ...fields,
})

const ADVICE = '血压控制尚未达标。请按时服药，早晚各测一次血压并记录，每日食盐不超过5克，两周后复诊。'

/** In the order of `ArchiveId`. */
const seedRows = (): [Partial<Archive>, Partial<ShareTable>][] => [
  [reviewed(5.9, { code: 'DA20260318001', opinion: ADVICE, send_customer_time: daysAgo(5) }), PRESSURE],
  [reviewed(4.9, { opinion: '可按套餐用药，多饮水，注意休息。' }), { ...COLD, pay_method: 'deposit', deposit: 20 }],
  [reviewed(3.9, { opinion: '暂无需用药，保持规律作息。' }), {}],
  [reviewed(2.9, { status: 'rejected', rejected_reason: '请补充近一周的血压记录。' }), PRESSURE],
  [{ status: 'pending' }, PRESSURE],
  [{ status: 'pending' }, CUSTOMISED],
  [{}, COLD],
]

/**
 * The id is padded to three digits, so 7 ends the code as `007`; an id above 999 keeps all its
 * digits.
 */
export const archiveCode = (id: number, inDays = 0) =>
  `DA${beijingDate(inDays).replaceAll('-', '')}${String(id).padStart(3, '0')}`

export const archives = defineTable(() => {
  const { id: student_id, sale_customer_id, address } = students().get(StudentId.customer)
  return seedRows().map(([fields, goods], at, rows): Archive => {
    // Rows run from oldest to newest: with seven rows the first is 6 days old and the last 0. The
    // review times in `seedRows` depend on this, as the first row is created 6 days ago and
    // reviewed 5.9 days ago. Adding a row shifts every earlier age by a day.
    const age = rows.length - at - 1
    return {
      id: at + 1,
      code: archiveCode(at + 1, -age),
      date_created: daysAgo(age),
      status: 'draft',
      pharmacy_id: PharmacyId.live,
      sharer_id: accounts.service.id,
      ...fields,
      table: {
        student_id,
        sale_customer_id,
        family_member_id: PersonId.self,
        relation: 1,
        doctor_id: DoctorId.online,
        health_json: customerSignData,
        info_json: JSON.stringify(FORM),
        address: deliveryAddressOf(address),
        quote_num: 1,
        pay_method: 'cod',
        deposit: 0,
        custom_quote_set: false,
        quotes: null,
        ...goods,
      },
    }
  })
})

export const traineeOf = ({ table }: Archive) => students().get(table.student_id)

export function archiveRecord(archive: Archive): ArchiveRecord {
  const { table, ...fields } = archive
  const { price, pay_method, deposit, custom_quote_set, quotes, health_json, info_json, doctor_id = 0 } = table
  const trainee = traineeOf(archive)
  const { nickname, avatar, wechat_user_id } = wechatOf(trainee)
  // An archive that nobody has reviewed gets no `review_doctor_name`, and its hospital comes from
  // the table's own doctor instead. The sharer and the pharmacy are read without a guard, so both
  // must exist.
  const reviewer = doctors().find(archive.review_doctor_id)
  const sharer = users().get(archive.sharer_id)
  const person = familyMembers().find(table.family_member_id)
  return {
    ...fields,
    price,
    pay_method,
    deposit,
    custom_quote_set,
    quotes,
    info_json,
    doctor_id,
    health_json: health_json ?? '',
    student_id: trainee.id,
    user_id: phoneUserIdOf(trainee),
    nick_name: nickname,
    avatar,
    wechat_user_id,
    review_doctor_name: reviewer?.name,
    hospital: (reviewer ?? doctors().find(doctor_id))?.hospital?.name,
    sharer_name: sharer.nick_name,
    team_name: sharer.mall_info?.team_name,
    sale_customer: { id: table.sale_customer_id },
    pharmacy_name: pharmacies().get(archive.pharmacy_id).name,
    family_member: person && personRecord(person),
  }
}
