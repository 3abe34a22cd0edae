import type { Id } from '@/api/types/common'
import { apiRequest, tryRequest } from '@/common/request'

/** The web-chat group of the doctors who prescribe for a quote's pharmacy; undefined when it cannot be found. */
export async function fetchQuoteSkillGroup(id: Id | undefined) {
  const answer = id ? await tryRequest('getMedicineQuoteDetail', { id }) : undefined
  return answer?.data?.pharmacy_id?.skill_group_id?.external_id
}

/** Whether a pharmacy takes no online payment. */
export async function isCodOnly(pharmacy_id: Id | undefined) {
  return pharmacy_id ? !(await apiRequest('getPharmacySet', { pharmacy_id })).data?.online_payment_enabled : false
}
