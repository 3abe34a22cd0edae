import type { Id } from '@/api/types/common'
import { asNumber, asRecord, asText, firstText, parseJson, type LooseRecord } from './loose'

// A call is set up and ended by messages of the type `callSignal`; sound and picture pass through the RTC service.

export type CallType = 'voice' | 'video'

export const INVITE_TEXTS = { voice: '发起语音通话', video: '发起视频通话' } as const

/** The same for voice and video calls. */
export const END_TEXTS = {
  end: '语音通话已结束',
  failed: '语音通话失败',
  no_answer: '语音通话无人接听',
  busy: '对方忙线中',
} as const

export type CallEndReason = keyof typeof END_TEXTS

export const isCallEndText = (text: string) => Object.values<string>(END_TEXTS).includes(text)

const isInviteText = (text: unknown) => text === INVITE_TEXTS.voice || text === INVITE_TEXTS.video

interface InviteFields {
  nickName?: string
  avatar?: string
  channel_name?: string
  /** The RTC user id of the invited party. */
  wechat_user_uid?: Id
  /** The RTC user id of the inviting party. */
  customer_service_uid?: Id
  callType?: CallType
}

const cut = (text: unknown, length: number) => firstText(text).slice(0, length)

function rtcUserId(id?: Id) {
  const number = asNumber(id, NaN)
  return Number.isNaN(number) ? asText(id) || undefined : number
}

export function buildCallInvite({ callType = 'voice', ...fields }: InviteFields) {
  return JSON.stringify({
    t: INVITE_TEXTS[callType],
    n: cut(fields.nickName, 64),
    a: cut(fields.avatar, 1024),
    channel_name: cut(fields.channel_name, 256),
    wechat_user_uid: rtcUserId(fields.wechat_user_uid),
    customer_service_uid: rtcUserId(fields.customer_service_uid),
  })
}

// Older versions of the app write the room as `rnm` and the invited party as `rid`.
const roomOf = (record: LooseRecord) => firstText(record.channel_name, record.rnm)
const invitedIdOf = (record: LooseRecord) => firstText(record.wechat_user_uid, record.rid)

const isCallInvitePayload = (record: LooseRecord) =>
  isInviteText(record.t) || Boolean(roomOf(record) && invitedIdOf(record))

export function parseCallInvite(text: string) {
  const record = isInviteText(text.trim()) ? { t: text.trim() } : asRecord(parseJson(text))
  const isInvite = isCallInvitePayload(record)
  const invite: LooseRecord = isInvite ? record : {}
  const callType: CallType = invite.t === INVITE_TEXTS.video ? 'video' : 'voice'
  return {
    isInvite,
    callType,
    nick: firstText(invite.n),
    avatar: firstText(invite.a),
    channel_name: roomOf(invite),
    wechat_user_uid: invitedIdOf(invite),
    customer_service_uid: firstText(invite.customer_service_uid),
  }
}

/** A call signal as a line of a chat or of the conversation list. */
export function callMessagePreview(text: string) {
  const { isInvite, callType } = parseCallInvite(text)
  return isInvite ? INVITE_TEXTS[callType] : text.trim() || '[通话]'
}
