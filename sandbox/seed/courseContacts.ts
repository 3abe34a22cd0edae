/*
 * Lists the courses through which staff are linked to the demo customer, resolving each sharer to
 * a `union_id`. Any other user, or none, gets an empty list.
 */
import type { CourseContactRecord } from '@/api/types/im'
import { pharmacies, PharmacyId } from './pharmacies'
import { accounts, userOf, type Account, type User } from './users'

const COLUMNS = { 1: '慢病调养课堂', 2: '四季养生讲堂' }

/**
 * Ids and titles repeat those of the course tables, so change both together. An entry without a
 * sharer yields an undefined `sharer_id`.
 */
const CUSTOMER_COURSES: [column: keyof typeof COLUMNS, lesson: number, name: string, sharer?: Account][] = [
  [2, 21, '冬季进补，先辨体质', 'manager'],
  [1, 11, '高血压的家庭监测与用药', 'service'],
  [1, 12, '血糖高的人，一日三餐怎么吃', 'service'],
  [2, 22, '睡得好，从泡脚开始'],
]

/** The courses that link a customer to the staff who shared them. */
export function courseContactsOf(user?: User): CourseContactRecord[] {
  if (user?.id !== accounts.customer.id) return []
  return CUSTOMER_COURSES.map(([column_id, live_id, live_name, sharer]) => ({
    column_id,
    column_name: COLUMNS[column_id],
    live_id,
    live_name,
    pharmacy_id: PharmacyId.live,
    pharmacy_name: pharmacies().get(PharmacyId.live).name,
    sharer_id: sharer && userOf(sharer).union_id,
  }))
}
