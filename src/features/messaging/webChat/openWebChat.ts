import type { Id } from '@/api/types/common'
import { toPath } from '@/platform/navigation'

export const WEB_CHAT_KINDS = [
  'private',
  'service',
  'doctor',
  'designated_doctor',
  'createRecord',
  'consultation',
  'paidConsultation',
] as const

export type WebChatKind = (typeof WEB_CHAT_KINDS)[number]

export type WebChatQuery<Value = Id | null> = {
  /** The seat of a chosen doctor. */
  seat_no?: Value
  skill_group_id?: Value
  /** The prescription, or for "createRecord" the archive form. */
  recipe_id?: Value
  order_id?: Value
  /** The family member whose card the doctor is shown. */
  member_id?: Value
  recordPhone?: Value
  record_id?: Value
  table_id?: Value
  urlTitle?: Value
  /** The purchase-list lines behind the prescription, separated by commas. */
  cart_ids?: Value
}

/** Opens the hosted chat with a doctor or with customer service. */
export const openWebChat = (type: WebChatKind, query: WebChatQuery = {}, onOpened?: () => unknown) =>
  toPath('/pages/webView/index', { type, ...query }, { answers: onOpened && { webChatOpened: onOpened } })
