import { computed, reactive, ref, watch } from 'vue'
import type { ShareReviewRecord, Verdict } from '@/api/types/workbench'
import { apiRequest, takeOwnStep } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { readQuestions } from '@/features/health/questions/stored'
import { reviewedForm } from '../answers/answerSheets'
import type { Seat } from '../console/useSeat'
import { useDecision } from './useDecision'

const ENTRIES = { approved: 'shareReviewApproved', rejected: 'shareReviewRejected' } as const

const isPending = (review?: ShareReviewRecord) => review?.review_status === 'pending'

/** An agent's review of a health information form that a customer has shared. */
export function useFormReview(seat: Seat) {
  const record = useResource(async () => {
    const id = (await seat.enter())?.id
    return id ? (await apiRequest('obtainDesignatedShareReview', { id })).data : undefined
  })
  const questions = computed(() => reviewedForm(readQuestions(record.data?.info_json)))

  const suggestion = ref('')
  watch(
    () => record.data,
    (review) => isPending(review) || (suggestion.value = review?.review_suggestion ?? ''),
  )

  async function isStored(verdict: Verdict, id: string) {
    const { data } = await apiRequest('obtainDesignatedShareReview', { id, noMessage: true })
    if (data && !isPending(data)) record.set(data)
    return data?.review_status === verdict
  }

  const decision = useDecision(seat, {
    kind: 'form',
    isOpen: () => isPending(record.data),
    send: (verdict, id) =>
      takeOwnStep(ENTRIES[verdict], { id, suggestion: suggestion.value }, () => isStored(verdict, id)),
    reload: record.load,
  })

  return reactive({ record, questions, suggestion, decision })
}
