import type { LiveChatRow, LiveRoomNotice } from '@/api/types/liveChat'
import { asRecord, isRecord, parseJson } from '@/utils/loose'
import { liveImRowId } from './keys'
import { positive, type LiveReader, type RoomMessage } from './message'
import { buildSystemRow } from './systemRow'

const DEFAULT_SECONDS = 60
const CHECKIN_TEXT = '管理员发起了打卡确认，提醒用户在弹窗内倒计时结束前点击「正在观看」'

/** Managers see a line in the chat; viewers get the signal alone. */
function buildCheckinRow(message: RoomMessage, reader: LiveReader, duration = DEFAULT_SECONDS): LiveChatRow {
  const msgKey = liveImRowId(message.fields)
  return {
    ...buildSystemRow(message, msgKey, CHECKIN_TEXT),
    checkinModal: { duration, msgKey },
    skipChatListRow: !reader.managerView,
  }
}

/** For a message of the check-in type; none when its content is a record that the IM client has not decoded. */
export function checkinRowFromType(message: RoomMessage, reader: LiveReader) {
  const { fields, content, payload } = message
  if (payload) return buildCheckinRow(message, reader, positive(payload.duration))
  if (isRecord(content)) return undefined
  const duration = positive(fields.duration) ?? positive(asRecord(parseJson(content)).duration)
  return buildCheckinRow(message, reader, duration)
}

/** For a check-in that comes as a notice. */
export function checkinRowFromMessage(message: RoomMessage, notice: LiveRoomNotice, reader: LiveReader) {
  const { fields, content, payload } = message
  const stated = [notice, payload, content, fields]
    .map(asRecord)
    .map((record) => positive(record.duration ?? record.countdown ?? record.count_down))
  const duration = positive(fields.duration) ?? stated.find(Boolean) ?? DEFAULT_SECONDS
  return buildCheckinRow(message, reader, Math.floor(duration))
}
