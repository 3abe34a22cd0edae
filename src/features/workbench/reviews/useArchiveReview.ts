import { reactive, ref, watch } from 'vue'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { useHealthRecord } from '../archive/useHealthRecord'
import type { Seat } from '../console/useSeat'
import { useDecision } from './useDecision'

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

  const decision = useDecision(seat, {
    kind: 'archive',
    isOpen: () => archive.data?.status === 'pending' || archive.data?.status === 'draft',
    send: (action, id) =>
      apiRequest('doctorReviewsHealthRecords', {
        id,
        action,
        ...(action === 'approved' ? { opinion: advice.value } : { rejected_reason: advice.value }),
        cs_opinion: archive.data?.cs_opinion,
      }),
    reload: archive.load,
  })

  return reactive({ record, advice, reviewer, decision })
}
