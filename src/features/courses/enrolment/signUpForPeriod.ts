/*
 * Sends the sign-up through `takeStep`, together with a check that loads the period quietly and
 * answers whether `has_enroll` is set.
 */
import type { ApiParams } from '@/api/catalog'
import { apiRequest, takeStep, type ApiCallOptions } from '@/common/request'

/** Signs the visitor up for a camp period. */
export function signUpForPeriod(params: ApiParams<'postColumPer'> & ApiCallOptions) {
  const { id, sharer_id } = params
  return takeStep('postColumPer', params, async () => {
    const { data } = await apiRequest('getColumPerDetail', { id, sharer_id, noMessage: true })
    return Boolean(data?.live_column_period?.has_enroll)
  })
}
