import type { Id } from '@/api/types/common'
import { tryRequest } from '@/common/request'

/** The web-chat group of the doctors who prescribe for a quote's pharmacy; undefined when it cannot be found. */
export async function fetchQuoteSkillGroup(id: Id | undefined) {
  const answer = id ? await tryRequest('getMedicineQuoteDetail', { id }) : undefined
  return answer?.data?.pharmacy_id?.skill_group_id?.external_id
}
