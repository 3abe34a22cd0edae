import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { asList } from '@/utils/loose'

/** For staff: all the medication persons of a customer. */
export async function fetchPersonsOf(user_id?: Id, { noMessage = false } = {}) {
  return asList((await apiRequest('medicationPersonnel', { page: 1, page_size: 1000, user_id, noMessage })).data)
}
