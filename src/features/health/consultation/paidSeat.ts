import dayjs from 'dayjs'
import type { Id } from '@/api/types/common'
import { storage } from '@/platform/storage'
import { createLogger } from '@/utils/logger'
import { sameId } from '@/utils/loose'

const markOf = (doctorId: Id) => storage.item('whetherPay_', doctorId)

/** A mark of another day is removed as it is read. */
function markOfToday(doctorId: Id) {
  const mark = markOf(doctorId).get()
  if (!mark || dayjs().isSame(mark.timestamp ?? 0, 'day')) return mark
  markOf(doctorId).remove()
}

export const paidSeatOfToday = (doctorId: Id) => markOfToday(doctorId)?.seat_no

/** The consultation record whose payment has opened the seat. */
export const paymentOfToday = (doctorId: Id) => markOfToday(doctorId)?.record_id

export const isSeatPaid = (doctorId: Id, seatNo: string | undefined) => sameId(paidSeatOfToday(doctorId), seatNo)

/** Never throws: the customer has paid by now, and a full storage must not keep them from the doctor. */
export function markSeatPaid(doctorId: Id, seat_no: string, record_id: Id) {
  try {
    markOf(doctorId).set({ seat_no, record_id, timestamp: Date.now() })
  } catch (error) {
    createLogger('consultation').warn('paid seat not stored', error)
  }
}
