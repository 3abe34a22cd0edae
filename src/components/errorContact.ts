import type { ChatTarget } from '@/api/types/im'
import { asRecord, asText, firstText, isRecord, type LooseRecord } from '@/utils/loose'

const IM_PREFIX = 'im:'

/** Whether one of the texts tells the user to contact customer service. */
export function asksForContact(...texts: string[]): boolean {
  return texts.some((text) => text.includes('联系') && text.includes('客服'))
}

/** The agent's record comes bare, under `data`, or under `data` twice. */
function agentRecord(answer: unknown): LooseRecord {
  const body = asRecord(asRecord(answer).data ?? answer)
  const inner = body.data
  return isRecord(inner) && (inner.im_uid || inner.name || inner.avatar) ? inner : body
}

/** The chat partner named by an answer of `getImInfo`, if it names one. */
export function parseServiceContact(answer: unknown): ChatTarget | null {
  const agent = agentRecord(answer)
  const channelId = asText(agent.im_uid).trim()
  const unionId = channelId.slice(IM_PREFIX.length)
  if (!channelId.startsWith(IM_PREFIX) || !unionId) return null

  const wechatUserId = firstText(agent.wechat_user_id, agent.peerWechatUserId)
  return {
    channelId,
    unionId,
    nickname: firstText(agent.nickname, agent.name, '客服'),
    avatar: asText(agent.avatar),
    wechat_user_id: wechatUserId,
    peerWechatUserId: wechatUserId,
  }
}
