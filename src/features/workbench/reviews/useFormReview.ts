import { computed, reactive, ref, watch } from 'vue'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { readQuestions } from '@/features/health/questions/stored'
import { reviewedForm } from '../answers/answerSheets'
import type { Seat } from '../console/useSeat'
import { useDecision } from './useDecision'

const ENTRIES = { approved: 'shareReviewApproved', rejected: 'shareReviewRejected' } as const

/** An agent's review of a health information form that a customer has shared. */
export function useFormReview(seat: Seat) {
  const record = useResource(async () => {
    const id = (await seat.enter())?.id
    return id ? (await apiRequest('obtainDesignatedShareReview', { id })).data : undefined
  })
  const questions = computed(() => reviewedForm(readQuestions(record.data?.info_json)))
  const isPending = () => record.data?.review_status === 'pending'

  const suggestion = ref('')
  watch(
    () => record.data,
    (review) => isPending() || (suggestion.value = review?.review_suggestion ?? ''),
  )

  const decision = useDecision(seat, {
    kind: 'form',
    isOpen: isPending,
    send: (verdict, id) => apiRequest(ENTRIES[verdict], { id, suggestion: suggestion.value }),
    reload: record.load,
  })

  return reactive({ record, questions, suggestion, decision })
}
