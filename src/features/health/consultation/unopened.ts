import type { Id } from '@/api/types/common'
import type { UnopenedConsultation } from '@/api/types/doctor'
import { storage } from '@/platform/storage'
import { asList, sameId } from '@/utils/loose'
import { paymentOfToday } from './paidSeat'

/**
 * What the customer has been asked to pay for at a doctor's, one record a person, until their chat opens. A payment may
 * arrive after they have left the page or the app, or asked for another person, so the next tap looks for it.
 */
export function unopenedWith(doctorId: string) {
  const stored = storage.item('unopenedConsultations_', doctorId)
  const list = () => asList(stored.get())
  const isOf = (personId: Id) => (noted: UnopenedConsultation) => sameId(noted.member_id, personId)

  return {
    list,
    has: (recordId: Id) => list().some(({ record_id }) => sameId(record_id, recordId)),
    note: (record: UnopenedConsultation) =>
      stored.set([...list().filter((noted) => !isOf(record.member_id)(noted)), record]),
    /** The person's chat has opened. So the payment that opened the doctor's seat is used up, whomever it was for. */
    forget: (personId: Id) =>
      stored.set(
        list().filter((noted) => !isOf(personId)(noted) && !sameId(noted.record_id, paymentOfToday(doctorId))),
      ),
  }
}
