/*
 * Lists the courses that tie the customer to staff, looked up from lesson to period to column.
 */
import type { CourseContactRecord } from '@/api/types/im'
import { columns, lessons, periods } from '../courses/courses'
import { pharmacies, PharmacyId } from '../pharmacy/pharmacies'
import { accounts, userOf, type Account, type User } from '../account/users'

/**
 * The last entry has no sharer, so its `sharer_id` is undefined.
 */
const CUSTOMER_COURSES: [lesson: number, sharer?: Account][] = [[21, 'manager'], [11, 'service'], [12, 'service'], [22]]

/** The courses that link a customer to the staff who shared them. */
export function courseContactsOf(user?: User): CourseContactRecord[] {
  // Any other user, or none, gets an empty list.
  if (user?.id !== accounts.customer.id) return []
  return CUSTOMER_COURSES.map(([live_id, sharer]) => {
    const lesson = lessons().get(live_id)
    const column = columns().get(periods().get(lesson.period_id).column_id)
    return {
      column_id: column.id,
      column_name: column.title,
      live_id,
      live_name: lesson.name,
      pharmacy_id: PharmacyId.live,
      pharmacy_name: pharmacies().get(PharmacyId.live).name,
      sharer_id: sharer && userOf(sharer).union_id,
    }
  })
}
