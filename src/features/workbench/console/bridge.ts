import type { AgentChatCard, SeatDoctor, UserJumpEcho } from '@/api/types/workbench'
import { deliver } from '@/common/deliver'
import { apiRequest, tryRequest } from '@/common/request'
import { beginSession } from '@/common/session'
import { settings } from '@/common/settings'
import { cardPicture } from '@/features/messaging/webChat/cards'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { ApiError } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import { asText, isRecord, parseJson } from '@/utils/loose'
import { webOriginOf } from '@/utils/url'

export type AgentPageQuery = Partial<Record<'exten' | 'customField', string>>

/** What the chat's launch attached to it. A key that it did not set is empty. */
export type WebChatCustomField = Record<'id' | 'phone' | 'uuid' | 'recipe_id' | 'table_id', string>

const log = createLogger('agentConsole')

/** There is no `field` when `customField` is missing or is no JSON object. */
export function readAgentPageQuery({ exten = '', customField }: AgentPageQuery) {
  const parsed = parseJson(customField)
  const field: WebChatCustomField | undefined = isRecord(parsed)
    ? {
        id: asText(parsed.id),
        phone: asText(parsed.phone),
        uuid: asText(parsed.uuid),
        recipe_id: asText(parsed.recipe_id),
        table_id: asText(parsed.table_id),
      }
    : undefined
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

/** `picture` is the asset id of the card's kind. */
export function postAgentCard({
  title,
  sub_title,
  picture,
  ...more
}: Omit<AgentChatCard, 'showCardInfoMsg' | 'img'> & { picture: string }) {
  const origin = webOriginOf(settings.agentConsoleOrigin)
  if (!origin) return log.warn('未配置 agentConsoleOrigin，卡片未发送')

  const card: AgentChatCard = {
    showCardInfoMsg: '1',
    title,
    ...(sub_title !== undefined && { sub_title }),
    img: cardPicture(picture),
    ...more,
  }
  device.agentConsole.postToParent(card, origin)
}

const WAITING = 'waiting_echoes'
const waitingEchoes = () => storage.get(WAITING) ?? []

/** Stores the text until the visitor has got it, since the console may close this page before. */
async function deliverEcho(echo: UserJumpEcho) {
  storage.set(WAITING, [...waitingEchoes(), echo])
  const isTold = await deliver('callUserJump', echo)
  const isOther = ({ session_id, message }: UserJumpEcho) => session_id !== echo.session_id || message !== echo.message
  storage.set(WAITING, waitingEchoes().filter(isOther))
  return isTold
}

let hasLookedBack = false

/** Goes on where a closed page has left off. This page repeats its own texts by itself. */
export function tellWaitingVisitors() {
  if (hasLookedBack) return
  hasLookedBack = true
  for (const echo of storage.take(WAITING) ?? []) void deliverEcho(echo)
}

/**
 * Resolves with whether the visitor's side of the chat has got the text. It is repeated until then, but not `once`: a call
 * is of no use later.
 */
export async function echoToVisitor(session_id: string, message: string, { once = false } = {}) {
  const echo = { session_id, message }
  const isTold = once ? await tryRequest('callUserJump', { ...echo, noMessage: true }) : await deliverEcho(echo)
  if (!isTold) log.error('发起用户跳转失败')
  return Boolean(isTold)
}
