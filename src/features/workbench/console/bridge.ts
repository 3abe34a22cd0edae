import type { AgentChatCard, SeatDoctor } from '@/api/types/workbench'
import { deliver } from '@/common/deliver'
import { apiRequest, tryRequest } from '@/common/request'
import { beginSession } from '@/common/session'
import { settings } from '@/common/settings'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { ApiError } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import { asText, isRecord, parseJson } from '@/utils/loose'
import { webOriginOf } from '@/utils/url'

export type AgentPageQuery = Partial<Record<'exten' | 'customField', string>>

/** What the chat's launch attached to it. A key that it did not set is empty. */
type WebChatCustomField = Record<(typeof FIELD_KEYS)[number], string>

const FIELD_KEYS = ['id', 'phone', 'uuid', 'recipe_id', 'table_id'] as const

const log = createLogger('agentConsole')

/** There is no `field` when `customField` is missing or is no JSON object. */
export function readAgentPageQuery({ exten = '', customField }: AgentPageQuery) {
  const parsed = parseJson(customField)
  if (!isRecord(parsed)) return { seatId: exten }
  const field = Object.fromEntries(FIELD_KEYS.map((key) => [key, asText(parsed[key])])) as WebChatCustomField
  return { seatId: exten, field }
}

/** Anyone can write a link to a console page, and following one must not turn a signed-in user into a doctor. */
export function maySignInAsSeat() {
  const place = device.agentConsole.place()
  return place === 'frame' || (place === 'window' && !storage.get('userinfo'))
}

/** The request function stores the doctor's token as the bearer. */
export async function signInAsSeatDoctor(seatId: string): Promise<SeatDoctor> {
  const { data } = await apiRequest('getDoctorToken', { seatID: seatId })
  if (!data?.token) throw new ApiError('The seat was answered without a token')
  beginSession(null, { token: data.token })
  return data
}

export const releaseSeatSignIn = () => storage.set('token', storage.get('userinfo')?.phone_user_id ?? '')

export function postAgentCard(card: Omit<AgentChatCard, 'showCardInfoMsg'>) {
  const origin = webOriginOf(settings.agentConsoleOrigin)
  if (!origin) return log.warn('未配置 agentConsoleOrigin，卡片未发送')
  device.agentConsole.postToParent({ showCardInfoMsg: '1', ...card }, origin)
}

/**
 * Resolves with whether the visitor's side of the chat has got the text. It is repeated until then, but not `once`: a call
 * is of no use later.
 */
export async function echoToVisitor(session_id: string, message: string, { once = false } = {}) {
  const echo = { session_id, message }
  const isTold = once
    ? await tryRequest('callUserJump', { ...echo, noMessage: true })
    : await deliver('callUserJump', echo)
  if (!isTold) log.error('发起用户跳转失败')
  return Boolean(isTold)
}
