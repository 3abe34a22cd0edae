/*
 * Lets staff read a share review and approve or reject it. Every request gets its review through
 * reviewFor, so the staff check comes before the lookup.
 */
import type { Verdict } from '@/api/types/workbench'
import { requireStaff } from '../../core/access'
import { refuse } from '../../core/answers'
import { on } from '../../core/rest'
import type { User } from '../../seed/account/users'
import { shareReviews } from '../../seed/workbench/shareReviews'

function reviewFor(user: User, id: unknown) {
  requireStaff(user)
  return shareReviews().get(id)
}

function decide(user: User, { id, suggestion }: { id: unknown; suggestion: string }, verdict: Verdict) {
  const review = reviewFor(user, id)
  // Only a pending review can be decided, so the first verdict and its suggestion stand.
  if (review.review_status !== 'pending') refuse('该信息表已审核')
  Object.assign(review, { review_status: verdict, review_suggestion: suggestion })
}

on('obtainDesignatedShareReview', ({ params, user }) => reviewFor(user, params.id))
on('shareReviewApproved', ({ params, user }) => decide(user, params, 'approved'))
on('shareReviewRejected', ({ params, user }) => decide(user, params, 'rejected'))
