import type { Id } from '@/api/types/common'
import type { UnopenedConsultation } from '@/api/types/doctor'
import { storage } from '@/platform/storage'
import { asList, sameId } from '@/utils/loose'
import { paymentOfToday } from './paidSeat'

/**
 * What the customer has been asked to pay for at a doctor's, one record a person, until their chat stands open. A payment
 * may arrive after they have left the page or the app, or asked for another person, so the next tap looks for it.
 */
export function unopenedWith(doctorId: string) {
  const stored = storage.item('unopenedConsultations_', doctorId)
  const list = () => asList(stored.get())
  const isOf = (personId: Id) => (noted: UnopenedConsultation) => sameId(noted.member_id, personId)

  return {
    list,
    /** Whether this record's payment has still to lead to the chat. */
    has: (recordId: Id) => list().some(({ record_id, entered }) => !entered && sameId(record_id, recordId)),
    note: (record: UnopenedConsultation) =>
      stored.set([...list().filter((noted) => !isOf(record.member_id)(noted)), record]),
    /**
     * The person enters the chat. Call what this gives once it stands open: then their record is used up, and so is the
     * payment that opened the doctor's seat, whomever it was for.
     */
    enter(personId: Id) {
      const isUsed = (noted: UnopenedConsultation) =>
        isOf(personId)(noted) || sameId(noted.record_id, paymentOfToday(doctorId))
      const used = list().filter(isUsed)
      stored.set(list().map((noted) => (isUsed(noted) ? { ...noted, entered: true } : noted)))
      return () =>
        stored.set(list().filter(({ record_id }) => !used.some((noted) => sameId(noted.record_id, record_id))))
    },
  }
}
