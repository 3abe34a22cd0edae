/*
 * Loads the shared form that belongs to the chat, turns its stored answers into questions to show,
 * and lets `useDecision` handle the written words and the verdict. The one record feeds both, so
 * replacing it updates the questions and the decision together.
 */
import { computed, reactive } from 'vue'
import type { ShareReviewRecord, Verdict } from '@/api/types/workbench'
import { apiRequest, takeOwnStep } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { readQuestions } from '@/features/health/questions/stored'
import { reviewedForm } from '../answers/answerSheets'
import type { Seat } from '../console/useSeat'
import { useDecision } from './useDecision'

const ENTRIES = { approved: 'shareReviewApproved', rejected: 'shareReviewRejected' } as const

const isPending = (review?: ShareReviewRecord) => review?.review_status === 'pending'

/** An agent's review of a health information form that a customer has shared. */
export function useFormReview(seat: Seat) {
  const record = useResourceOnce(async () => {
    const id = (await seat.enter())?.id
    return id ? (await apiRequest('obtainDesignatedShareReview', { id })).data : undefined
  })
  const questions = computed(() => reviewedForm(readQuestions(record.data?.info_json)))

  // Tells `takeOwnStep` whether the server holds this very verdict. If 'approved' was sent and
  // 'rejected' is found, the record is replaced, which closes the decision, and the answer is
  // false.
  async function isStored(verdict: Verdict, id: string) {
    const { data } = await apiRequest('obtainDesignatedShareReview', { id, noMessage: true })
    if (data && !isPending(data)) record.set(data)
    return data?.review_status === verdict
  }

  const decision = useDecision(seat, {
    kind: 'form',
    record,
    isOpen: isPending,
    storedWords: (review) => (isPending(review) ? '' : review?.review_suggestion),
    send: (verdict, id, suggestion) => takeOwnStep(ENTRIES[verdict], { id, suggestion }, () => isStored(verdict, id)),
  })

  return reactive({ record, questions, decision })
}
