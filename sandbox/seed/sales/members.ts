import type { MemberBody, MemberRecord } from '@/api/types/member'
import { deliveryAddressOf } from '@/features/account/address/deliveryAddress'
import { ageFromIdCard, sexFromIdCard } from '@/utils/idCard'
import { sameId } from '@/utils/loose'
import { defineTable } from '../../core/state'
import { addressesOf } from '../account/addresses'
import { accounts, customerIdOf, users, type User } from '../account/users'
import { personsOf } from '../health/family'
import { PharmacyId } from '../pharmacy/pharmacies'
import { daysAgo, now } from '../time'
import { pharmacyIdOf, phoneUserIdOf, students, type Student } from '../trainees/students'
import { staffName, staffPhoneUserId } from './team'

/** `bound` is the account `customer`. The last two are the manager's; `nameless` came by scanning her code. */
export const SaleCustomerId = { bound: 1, unbound: 2001, managers: 2002, nameless: 2003 } as const

export interface Member extends Omit<MemberBody, 'id'> {
  id: number
  pharmacy_id: number
  /** The colleague who owns the member. */
  service_id: number
  /** The user id of the bound account. */
  customer_id?: number
  register_date: string
  /** Of a member that is only a trainee's customer record, which the member lists leave out. */
  student_id?: number
}

const { customer, manager, service, wechatOnly } = accounts

export const members = defineTable((): Member[] => {
  const address = deliveryAddressOf(addressesOf(customer.id)[0])
  const receiver = { name: '马桂兰', phone: '13700000021' }
  return [
    {
      id: SaleCustomerId.bound,
      service_id: service.id,
      customer_id: customer.id,
      name: customer.name,
      phone: customer.phone,
      id_card: '330102195803120020',
      address,
    },
    {
      id: SaleCustomerId.unbound,
      service_id: service.id,
      ...receiver,
      id_card: '330106196207080041',
      address: { ...receiver, region: '浙江省 杭州市 拱墅区', address: '大关路 56 号远洋公馆 2 幢 702' },
    },
    { id: SaleCustomerId.managers, service_id: manager.id, name: '罗长海', phone: '13700000022' },
    { id: SaleCustomerId.nameless, service_id: manager.id, customer_id: wechatOnly.id },
  ].map((member, at) => ({ ...member, pharmacy_id: PharmacyId.live, register_date: daysAgo(60 - at * 12) }))
})

function recordTrainee(id: unknown) {
  const student = students().rows.find((row) => row.sale_customer_id && sameId(row.sale_customer_id, id))
  if (!student) return undefined
  const { sale_customer_id, service_id, name, phone, address } = student
  const member: Member = {
    id: sale_customer_id,
    student_id: student.id,
    service_id,
    name,
    phone,
    address,
    customer_id: student.user_id,
    pharmacy_id: pharmacyIdOf(student),
    register_date: now(),
  }
  members().rows.push(member)
  return member
}

/** Keeps a member that is only a trainee's customer record in step with the trainee. */
export function updateMemberOf({ id, service_id, name, phone, address }: Student) {
  const member = members().rows.find(({ student_id }) => student_id === id)
  if (member) Object.assign(member, { service_id, name, phone, address })
}

/** The member with this `sale_customer_id`. A trainee's is made at first need. */
export const memberOf = (id: unknown) => members().find(id) ?? recordTrainee(id)

export const memberOfAccount = (userId: number) => members().rows.find((row) => row.customer_id === userId)

/** The id under which the member's medication persons are kept. */
export function familyOwnerOf({ id, customer_id, student_id }: Member) {
  const student = students().find(student_id)
  return customer_id ?? (student ? customerIdOf(phoneUserIdOf(student)) : id)
}

/** The account takes over the medication persons that staff have entered for the member. */
export function bindAccount(member: Member, user: User) {
  personsOf(familyOwnerOf(member)).forEach((person) => (person.userId = user.id))
  member.customer_id = user.id
}

export const enrolAccount = (user: User, service_id: number, pharmacy_id: number) =>
  members().insert({ service_id, pharmacy_id, customer_id: user.id, phone: user.phone, register_date: now() })

export function viperRecord(member: Member): MemberRecord {
  const { id, name = '', phone = '', id_card = '', address = null, register_date, customer_id = 0 } = member
  return {
    id,
    name,
    phone,
    id_card,
    address,
    register_date,
    customer_id,
    code: `HY${String(id).padStart(6, '0')}`,
    sex: sexFromIdCard(id_card) ?? '',
    age: ageFromIdCard(id_card) ?? 0,
    sharer_id: staffPhoneUserId(member.service_id),
    sharer_name: staffName(member.service_id),
    customer_code: users().find(customer_id)?.wechat_user_id ?? 0,
  }
}
