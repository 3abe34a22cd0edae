/*
 * Turns a notice from the room's channel into a row. buildNoticeRow tries a bare signal first,
 * then a check-in, then a viewer's entry, and the first match ends the search. Anything else
 * becomes a moderation line, to which some sub types add signals for the page. A row marked
 * skipChatListRow still travels with its batch, so it can carry a signal without printing a line.
 */
import type { LiveChatRow, LiveRoomNotice, LiveRowSignals, LiveSelfApplyKind } from '@/api/types/liveChat'
import { digitsOnly } from '@/utils/liveRoom'
import { firstText } from '@/utils/loose'
import { checkinRowFromMessage } from './checkinRow'
import { liveImRowId } from './keys'
import { isFromServer, positive, type LiveReader, type RoomMessage } from './message'
import { signalOfNotice } from './noticeSignals'
import { liveModNoticeText } from './noticeTexts'
import { buildSystemRow } from './systemRow'

const CHECKIN_SUB_TYPES = ['check_in', 'checkin', 'live_check_in']
const MANAGER_REMOVED = 'remove_live_manager'
const WARNINGS_BEFORE_OFFLINE = 3

const SELF_NOTICES = new Map<string, LiveSelfApplyKind>([
  ['add_black_user', 'im_blacklisted'],
  ['add_mute_user', 'im_muted'],
  ['remove_mute_user', 'im_unmuted'],
  [MANAGER_REMOVED, 'im_removed_live_manager'],
])

const nicknameOf = (notice: LiveRoomNotice) => firstText(notice.nickname ?? notice.nick_name ?? notice.nickName)

/** Whether the notice is about this user. It names a manager by phone, and a viewer by WeChat union id. */
function namesReader(notice: LiveRoomNotice, subType: string, reader: LiveReader) {
  const [named, own] =
    subType === MANAGER_REMOVED
      ? [digitsOnly(notice.phone ?? notice.mobile ?? notice.manager_phone), digitsOnly(reader.phone)]
      : [firstText(notice.union_id ?? notice.unionId), reader.unionId]
  // A notice that names nobody gives an empty text too. Without the first test it would match a
  // user whose own phone or union id is empty.
  return own !== '' && named === own
}

function buildLiveModRow(message: RoomMessage, notice: LiveRoomNotice, subType: string, reader: LiveReader) {
  const msgKey = liveImRowId(message.fields)
  const asSent = firstText(notice.sub_type ?? notice.subType ?? subType)
  const name = asSent === MANAGER_REMOVED ? firstText(notice.name ?? notice.manager_name) : nicknameOf(notice)
  const row = buildSystemRow(message, msgKey, liveModNoticeText(subType, name))
  const kind = SELF_NOTICES.get(asSent)
  // An add_mute_user notice with the reader's union id carries im_muted for the page to apply; for
  // everybody else it is just a line.
  return kind && namesReader(notice, asSent, reader) ? { ...row, liveSelfApply: { kind, msgKey } } : row
}

function warningOf(notice: LiveRoomNotice, msgKey: string): LiveRowSignals {
  const count = notice.warning_count ?? notice.warn_count ?? notice.warningCount ?? notice.count
  const limit = notice.max_warn ?? notice.max_warning ?? notice.maxBeforeOffline ?? notice.offline_after_warn
  // A count of 2.7 becomes 2, and a missing or zero one counts as the first warning.
  const warningCount = Math.floor(positive(count) ?? 1)
  const maxBeforeOffline = Math.floor(positive(limit) ?? WARNINGS_BEFORE_OFFLINE)
  return { streamerWarnModal: { msgKey, warningCount, maxBeforeOffline } }
}

function openingOf(notice: LiveRoomNotice, sender: string): LiveRowSignals {
  const uid = notice.streamer_uid ?? notice.streamer_im_uid ?? notice.open_uid ?? notice.im_uid ?? notice.user_id
  const unionId =
    notice.open_user_union_id ?? notice.streamer_union_id ?? notice.anchor_union_id ?? notice.union_id ?? notice.unionId
  // The uid falls back to the sender of the message. The union id has no such fallback and stays
  // empty when the notice gives none.
  return {
    liveOpenedByOtherTip: true,
    liveOpenInitiatorUid: firstText(uid ?? sender),
    liveOpenInitiatorUnionId: firstText(unionId),
  }
}

function buildEntryRow(message: RoomMessage, notice: LiveRoomNotice, msgKey: string): LiveChatRow {
  // Without a nickname the guest is named by WeChat user id, so 77 gives "游客77进入了直播间".
  const name = nicknameOf(notice) || `游客${firstText(notice.wechat_user_id ?? notice.wechatUserId)}`
  return { ...buildSystemRow(message, msgKey, `${name}进入了直播间`), system: true }
}

export const subTypeOf = (notice: LiveRoomNotice) =>
  firstText(notice.sub_type ?? notice.subType ?? notice.subtype ?? notice.live_sub_type).toLowerCase()

export function buildNoticeRow(message: RoomMessage, notice: LiveRoomNotice, reader: LiveReader): LiveChatRow {
  const subType = subTypeOf(notice)
  const msgKey = liveImRowId(message.fields)

  const signal = signalOfNotice(subType, { msgKey, payload: notice }, reader.managerView)
  // This row has no text or name of its own. The signal is spread last, so its fields win over
  // those before it.
  if (signal) return { id: msgKey, skipChatListRow: true, ...signal }
  if (CHECKIN_SUB_TYPES.includes(subType)) return checkinRowFromMessage(message, notice, reader)
  if (subType === 'live_member_in') return buildEntryRow(message, notice, msgKey)

  // Built ahead of the switch, because the cases below only add signals to this row or hide it.
  const row = buildLiveModRow(message, notice, subType, reader)
  switch (subType) {
    case 'warn_streamer':
      // The warning count reaches managers alone; a viewer's row is hidden and carries no warning.
      return reader.managerView ? { ...row, ...warningOf(notice, msgKey) } : { ...row, skipChatListRow: true }
    case 'close_live':
      return { ...row, liveEndedTip: true }
    case 'open_live':
      // What somebody else says is printed once it has proved true.
      return { ...row, ...openingOf(notice, message.sender), skipChatListRow: !isFromServer(message) }
    default:
      return row
  }
}
