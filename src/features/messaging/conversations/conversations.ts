/*
 * Turns conversation rows into what a chat list needs: a time label, a text search, a display name
 * and the opening of a chat. Nothing is kept between calls, and a label depends on the moment
 * passed in.
 */
import dayjs from 'dayjs'
import type { ConversationRow } from '@/api/types/im'
import { parseServerTime, type DateInput } from '@/utils/date'
import { firstText } from '@/utils/loose'
import { openChat } from './openChat'

const JUST_NOW_MS = 300_000
const WEEKDAYS = ['星期日', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']

export function conversationTimeLabel(value: DateInput, nowMs = Date.now()) {
  const ms = value ? parseServerTime(value) : undefined
  if (ms === undefined) return ''
  const [time, now] = [dayjs(ms), dayjs(nowMs)]
  const clock = time.format('HH:mm')
  const isPast = ms <= nowMs
  // day() is 0 on Sunday, so (day + 6) % 7 counts the days since Monday: 0 on Monday, 2 on
  // Wednesday, 6 on Sunday.
  const monday = now.startOf('day').subtract((now.day() + 6) % 7, 'day')

  // The first match wins, so 23:58 seen at 00:01 reads "刚刚" and not "昨天".
  if (isPast && nowMs - ms < JUST_NOW_MS) return '刚刚'
  if (time.isSame(now, 'day')) return clock
  if (time.isSame(now.subtract(1, 'day'), 'day')) return `昨天 ${clock}`
  // Without isPast, Wednesday seen on Monday would get a weekday name instead of its date.
  if (isPast && !time.isBefore(monday)) return `${WEEKDAYS[time.day()]} ${clock}`
  return time.format(time.isSame(now, 'year') ? 'M月D日' : 'YYYY年M月D日')
}

export function searchConversations(rows: ConversationRow[], text: string) {
  const wanted = text.trim().toLowerCase()
  if (!wanted) return rows
  return rows.filter(({ title, content, cs_name, column_name }) =>
    [title, content, cs_name, column_name].some((field) => field?.toLowerCase().includes(wanted)),
  )
}

/** A peer met through a course column is shown by their customer-service name. */
export const peerNameOf = ({ column_name, cs_name, title }: ConversationRow) => firstText(column_name && cs_name, title)

export function openConversation(row: ConversationRow) {
  const { channelId, unionId, avatar, column_name } = row
  const peerWechatUserId = row.peerWechatUserId ?? ''
  const nickname = peerNameOf(row) || '学员'
  return openChat(
    { channelId, unionId, nickname, column_name: column_name ?? '', avatar, peerWechatUserId },
    { avatar, peerWechatUserId, column_name },
  )
}
