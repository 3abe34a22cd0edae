/*
 * Loads the archive of the seat's chat and the doctor named as its reviewer, and sets up the
 * decision on it. The archive's data drives the rest: a change reloads the reviewer, and its
 * status tells whether a verdict can still be given. The chat's id comes from `seat.enter()`, so
 * the seat's sign-in precedes the archive's request.
 */
import { reactive, watch } from 'vue'
import type { ArchiveRecord } from '@/api/types/archive'
import type { Verdict } from '@/api/types/workbench'
import { apiRequest, takeOwnStep } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { doctorsWords } from '@/features/health/records/archives'
import { useHealthRecord } from '../archive/useHealthRecord'
import type { Seat } from '../console/useSeat'
import { useDecision } from './useDecision'

const isOpen = (archive?: ArchiveRecord) => archive?.status === 'pending' || archive?.status === 'draft'

/** A doctor's review of a health archive that staff have built. */
export function useArchiveReview(seat: Seat) {
  const record = useHealthRecord(async () => (await seat.enter())?.id)
  const { archive } = record

  const reviewer = useResource(
    async () => {
      const id = archive.data?.review_doctor_id
      return id ? (await apiRequest('getDoctorDetail', { id })).data : undefined
    },
    { immediate: false },
  )
  watch(() => archive.data, reviewer.load)

  // Asks the server whether it holds this very verdict. If the archive was decided otherwise, the
  // result is false, but the page still gets the stored archive to show.
  async function isStored(action: Verdict, id: string) {
    const { data } = await apiRequest('retrieveHealthRecordDetails', { id, noMessage: true })
    if (data && !isOpen(data)) archive.set(data)
    return data?.status === action
  }

  const decision = useDecision(seat, {
    kind: 'archive',
    record: archive,
    isOpen,
    storedWords: (stored) => stored && doctorsWords(stored),
    personOf: (stored) => stored?.family_member?.id,
    async send(action, id, words) {
      // Must stay ahead of the request: when it rejects, no verdict is sent on content that the
      // doctor has not read.
      await record.checkUnchanged()
      const written = action === 'approved' ? { opinion: words } : { rejected_reason: words }
      const cs_opinion = archive.data?.cs_opinion
      return takeOwnStep('doctorReviewsHealthRecords', { id, action, ...written, cs_opinion }, () =>
        isStored(action, id),
      )
    },
  })

  return reactive({ record, reviewer, decision })
}
