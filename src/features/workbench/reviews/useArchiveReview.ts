import { reactive, ref, watch } from 'vue'
import type { ArchiveRecord } from '@/api/types/archive'
import type { Verdict } from '@/api/types/workbench'
import { apiRequest, takeOwnStep } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { useHealthRecord } from '../archive/useHealthRecord'
import type { Seat } from '../console/useSeat'
import { useDecision } from './useDecision'

const isOpen = (archive?: ArchiveRecord) => archive?.status === 'pending' || archive?.status === 'draft'

/** A doctor's review of a health archive that staff have built. */
export function useArchiveReview(seat: Seat) {
  const record = useHealthRecord(async () => (await seat.enter())?.id)
  const { archive } = record
  const advice = ref('')

  const reviewer = useResource(
    async () => {
      const id = archive.data?.review_doctor_id
      return id ? (await apiRequest('getDoctorDetail', { id })).data : undefined
    },
    { immediate: false },
  )

  watch(
    () => archive.data,
    (loaded) => {
      advice.value = loaded?.opinion ?? ''
      void reviewer.load()
    },
  )

  async function isStored(action: Verdict, id: string) {
    const { data } = await apiRequest('retrieveHealthRecordDetails', { id, noMessage: true })
    if (data && !isOpen(data)) archive.set(data)
    return data?.status === action
  }

  const decision = useDecision(seat, {
    kind: 'archive',
    isOpen: () => isOpen(archive.data),
    send: (action, id) =>
      takeOwnStep(
        'doctorReviewsHealthRecords',
        {
          id,
          action,
          ...(action === 'approved' ? { opinion: advice.value } : { rejected_reason: advice.value }),
          cs_opinion: archive.data?.cs_opinion,
        },
        () => isStored(action, id),
      ),
    reload: archive.load,
  })

  return reactive({ record, advice, reviewer, decision })
}
