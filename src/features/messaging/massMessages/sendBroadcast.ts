import type { BroadcastMessage } from '@/api/types/im'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import type { Outgoing } from '@/features/messaging/chat/sendDirect'
import { alert } from '@/platform/feedback'
import { ApiError } from '@/utils/failure'

export type Audience = Pick<BroadcastMessage, 'union_ids' | 'label_ids'>

/** The server posts to one person after the other before it answers. */
const TIMEOUT_MS = 60_000

/** Only somebody with a union id can be written to. */
export const unionIdsOf = (people: readonly { union_id?: string }[]) => people.flatMap(({ union_id }) => union_id || [])

/**
 * The server posts the message once into the sender's chat with each person of the audience. Resolves with whether it
 * has said so; without an answer the user is told that the message may have arrived. Only people of the given pharmacy
 * get it.
 */
export async function sendBroadcast(audience: Audience, message: Outgoing, pharmacyid = getCurrentPharmacyId()) {
  try {
    const options = { _timeout: TIMEOUT_MS, _requestHeaders: { pharmacyid }, noMessageFor: ['dropped' as const] }
    await apiRequest('wukongMessageBroadcast', { ...message, ...audience, ...options })
    return true
  } catch (error) {
    if (!(error instanceof ApiError && error.unanswered)) throw error
    void alert({
      title: '提示',
      content: '没有收到服务器的答复，消息可能已经送达。请先查看与学员的聊天，以免重复发送。',
    })
    return false
  }
}
