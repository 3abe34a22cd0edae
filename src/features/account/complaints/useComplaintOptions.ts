import type { ComplaintReasonGroup } from '@/api/types/complaint'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { asList, asText } from '@/utils/loose'

/** Returns the reader of a group's reasons. It gives none until they have loaded. */
export function useComplaintOptions(onFailure?: (error: unknown) => void) {
  const options = useResource(async () => (await apiRequest('getComplainOptions')).data, { onFailure })

  return (group: ComplaintReasonGroup) => asList(options.data?.[group]).map(asText)
}
