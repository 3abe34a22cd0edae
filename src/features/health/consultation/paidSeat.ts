import dayjs from 'dayjs'
import type { Id } from '@/api/types/common'
import { storage } from '@/platform/storage'
import { createLogger } from '@/utils/logger'
import { sameId } from '@/utils/loose'

const markOf = (doctorId: Id) => storage.item('whetherPay_', doctorId)

/** A mark of another day is removed as it is read. */
function paidSeatOfToday(doctorId: Id) {
  const mark = markOf(doctorId).get()
  if (!mark || dayjs().isSame(mark.timestamp ?? 0, 'day')) return mark?.seat_no
  markOf(doctorId).remove()
}

export const isSeatPaid = (doctorId: Id, seatNo: string | undefined) => sameId(paidSeatOfToday(doctorId), seatNo)

/** Never throws: the customer has paid by now, and a full storage must not keep them from the doctor. */
export function markSeatPaid(doctorId: Id, seat_no: string) {
  try {
    markOf(doctorId).set({ seat_no, timestamp: Date.now() })
  } catch (error) {
    createLogger('consultation').warn('paid seat not stored', error)
  }
}
