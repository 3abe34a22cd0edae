import type { BroadcastMessage } from '@/api/types/im'
import { apiRequest } from '@/common/request'
import type { Outgoing } from '@/features/messaging/chat/sendDirect'

export type Audience = Pick<BroadcastMessage, 'union_ids' | 'label_ids'>

/** Only somebody with a union id can be written to. */
export const unionIdsOf = (people: readonly { union_id?: string }[]) => people.flatMap(({ union_id }) => union_id || [])

/** The server posts the message once into the sender's chat with each person of the audience. */
export async function sendBroadcast(audience: Audience, message: Outgoing) {
  await apiRequest('wukongMessageBroadcast', { ...message, ...audience })
}
