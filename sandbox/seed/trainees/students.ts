import type { AddressFields } from '@/api/types/address'
import { withoutImPrefix } from '@/utils/imUid'
import { defineTable } from '../../core/state'
import { guest, profileOf, uidOf } from '../../im'
import { accounts, userOfPhone, users } from '../account/users'
import { columns } from '../courses/courses'
import { daysAgo, now } from '../time'

/** One row for each column that somebody is a trainee of. */
export interface Student {
  id: number
  column_id: number
  period_id?: number
  /** The user id of a trainee who has an account. */
  user_id?: number
  /** The nickname of one who is only a guest of the IM server. With neither, WeChat is not bound. */
  guest?: string
  /** An old record that has a nickname but cannot be written to. */
  withoutUnionId?: boolean
  /** The colleague who looks after the trainee. */
  service_id: number
  name: string
  phone: string
  phones: string[]
  address: Partial<AddressFields> | null
  period_complete: boolean
  is_block: boolean
  is_under: boolean
  can_order: boolean
  sale_customer_id: number
  area: string
  first_enter_time: string
}

export const StudentId = {
  /** The account `customer`, in her first and her second column. */
  customer: 301,
  customerInSecondColumn: 302,
  /** Has no family either. */
  unlinked: 303,
  withoutPhone: 304,
  withoutPhoneAndNickname: 305,
  withoutUnionId: 306,
  blocked: 307,
  notUnder: 308,
  cannotOrder: 309,
} as const

type NewStudent = Pick<Student, 'column_id'> & Partial<Omit<Student, 'id'>>

const withDefaults = (fields: NewStudent): Omit<Student, 'id'> => ({
  service_id: accounts.service.id,
  name: '',
  phone: '',
  phones: [],
  address: null,
  period_complete: false,
  is_block: false,
  is_under: true,
  can_order: true,
  sale_customer_id: 0,
  area: '浙江杭州',
  first_enter_time: now(),
  ...fields,
})

const customer = {
  user_id: accounts.customer.id,
  name: accounts.customer.name,
  phone: accounts.customer.phone,
  sale_customer_id: 1,
  address: {
    name: accounts.customer.name,
    phone: accounts.customer.phone,
    region: '浙江省 杭州市 西湖区',
    address: '文三路 90 号翠苑一区 3 幢 2 单元 501',
  },
}

/** In the order of `StudentId`. */
const SPECIAL_GUESTS: Partial<Student>[] = [
  { guest: '张德顺', sale_customer_id: 0 },
  { guest: '刘桂芳', phone: '', sale_customer_id: 0 },
  { name: '', phone: '', sale_customer_id: 0, area: '' },
  { guest: '钱玉珍', withoutUnionId: true },
  { guest: '孙宝根', is_block: true },
  { guest: '吴美华', is_under: false, service_id: 41 },
  { guest: '郑金水', can_order: false, sale_customer_id: 0 },
]

const PLAIN_GUESTS = `冯素珍 陈国强 褚月娥 卫东升 蒋彩霞 沈志明 韩冬梅 杨振华 朱翠兰
  秦永康 尤春花 许长林 何雅琴 吕福生 施银娣 孔祥和 曹菊香`.split(/\s+/)

const AREAS = ['浙江杭州', '浙江宁波', '江苏苏州', '上海']
const PERIODS = [101, 101, 102, 101, 201]

function guestStudent(special: Partial<Student>, at: number): NewStudent {
  const period_id = at < SPECIAL_GUESTS.length ? 101 : PERIODS[at % PERIODS.length]
  return {
    column_id: period_id === 201 ? 2 : 1,
    period_id,
    period_complete: at % 3 === 0,
    name: special.guest,
    phone: String(13700000303 + at),
    sale_customer_id: 803 + at,
    area: AREAS[at % AREAS.length],
    first_enter_time: daysAgo(10 + at / 3),
    ...special,
  }
}

export const students = defineTable(() =>
  [
    { ...customer, column_id: 1, period_id: 101, phones: ['13800000011'], first_enter_time: daysAgo(9) },
    { ...customer, column_id: 2, period_id: 201, service_id: accounts.manager.id, first_enter_time: daysAgo(30) },
    ...[...SPECIAL_GUESTS, ...PLAIN_GUESTS.map((name) => ({ guest: name }))].map(guestStudent),
  ].map((fields, at): Student => ({ id: StudentId.customer + at, ...withDefaults(fields) })),
)

export const addStudent = (fields: NewStudent) => students().insert(withDefaults(fields))

export const pharmacyIdOf = ({ column_id }: Pick<Student, 'column_id'>) => columns().get(column_id).pharmacy_id

/** Who the trainee is on WeChat. */
export function wechatOf(student: Pick<Student, 'user_id' | 'guest' | 'withoutUnionId'>) {
  const party = users().find(student.user_id) ?? (student.guest && guest(student.guest))
  const uid = party ? uidOf(party) : ''
  return {
    nickname: '',
    avatar: '',
    ...profileOf(uid),
    union_id: student.withoutUnionId ? '' : withoutImPrefix(uid),
  }
}

/** The `user_id` of a trainee's record: the account's `phone_user_id`, or an id of its own for somebody without one. */
export function phoneUserIdOf({ id, user_id, phone, sale_customer_id }: Student) {
  if (!sale_customer_id) return 0
  const account = users().find(user_id) ?? userOfPhone(phone)
  return account?.phone_user_id ?? 1000 + id
}
