import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { toPrizeRecords } from './records'

/** What the user has won in a live. */
export const fetchPrizes = async (live_id: Id, noMessage?: true) =>
  toPrizeRecords((await apiRequest('getMarketingUserPrizes', { live_id, noMessage })).data)
