import { computed } from 'vue'
import type { Id } from '@/api/types/common'
import { apiRequest, tryRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'

/** The web-chat group of the doctors who prescribe for a quote's pharmacy; undefined when it cannot be found. */
export async function fetchQuoteSkillGroup(id: Id | undefined) {
  const answer = id ? await tryRequest('getMedicineQuoteDetail', { id }) : undefined
  return answer?.data?.pharmacy_id?.skill_group_id?.external_id
}

/** Whether a pharmacy is known to take no online payment. */
export function useCodOnly(pharmacy_id: Id | undefined) {
  const setting = useResource(async () =>
    pharmacy_id ? (await apiRequest('getPharmacySet', { pharmacy_id })).data : null,
  )
  return computed(() => Boolean(setting.data && !setting.data.online_payment_enabled))
}
