import type { DirectMessage } from '@/api/types/im'
import { apiRequest } from '@/common/request'
import { alert } from '@/platform/feedback'
import { toImUid } from '@/utils/imUid'
import type { Parties } from './parties'

export type Outgoing = Omit<DirectMessage, 'union_id' | 'send_im_uid'>

/** Sends one message to the peer, and shows the notice that the server may answer with. */
export async function sendDirect({ peer, ownUid }: Parties, message: Outgoing) {
  const route = { union_id: peer.unionId, send_im_uid: toImUid(ownUid()) }
  const { data } = await apiRequest('wukongMessageSend', { ...route, ...message })
  if (data?.message) void alert({ title: '提示', content: data.message })
}
