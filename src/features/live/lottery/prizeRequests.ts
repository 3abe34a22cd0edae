import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { sameId } from '@/utils/loose'
import { toPrizeRecords } from './records'

/** What the user has won in a live. */
export const fetchPrizes = async (live_id: Id, noMessage?: true) =>
  toPrizeRecords((await apiRequest('getMarketingUserPrizes', { live_id, noMessage })).data)

export async function isPacketWithdrawn(live_id: Id, id: Id) {
  const prizes = await fetchPrizes(live_id, true)
  return prizes.some(
    ({ actionType, actionKey, claimed }) => claimed && actionType === 'withdraw' && sameId(actionKey, id),
  )
}
