/*
 * Turns loosely shaped server records into uniform rows for four user lists, and reads the items
 * and paging hints out of an answer. An answer goes through `extractListRows`, whose records
 * `buildLiveUserListRow` takes one by one; the list kind decides the wording, the time shown and
 * the extra ids. `hasMorePages` judges separately whether another page is worth loading. Field
 * names vary between records, so lookups try several in order and the first filled one wins.
 */
import type { LiveBanType } from '@/api/types/liveAudience'
import { freshId } from './bridge'
import { formatDate } from './date'
import { asNumber, asRecord, asText, firstText, isPresent, isRecord, type LooseRecord } from './loose'

// The user lists of a live room, as its managers see them in the viewer and on the broadcasting page.

export const liveUserListTitles = {
  managers: '管理员列表',
  audience: '观众列表',
  blacklist: '拉黑列表',
  mute: '禁言列表',
} as const

export type LiveUserListKind = keyof typeof liveUserListTitles

export const LIVE_USER_PAGE_SIZE = 20

/** The ban that each of the two unpaged lists shows. */
export const liveBanTypes = { blacklist: 'black', mute: 'talk' } as const satisfies Record<string, LiveBanType>

export type LiveBanListKind = keyof typeof liveBanTypes

export const isBanList = (kind: LiveUserListKind): kind is LiveBanListKind => kind in liveBanTypes

/**
 * The audience has no entry, so a kind must be narrowed before it can index this table.
 */
export const liveRemovalQuestions = {
  managers: '确定将该用户从管理员列表移除吗？',
  blacklist: '确定将该用户移出拉黑名单吗？',
  mute: '确定将该用户移出禁言名单吗？',
} as const

export interface LiveUserListRow {
  rowKey: string
  id: string
  /** "" when the user has none; the picture component then shows the bundled default. */
  avatar: string
  line1: string
  line2: string
  unionId: string
  raw: LooseRecord
  /**
   * Only audience rows carry these two ids.
   */
  wzUserId?: string
  wechatUserId?: string
}

const NO_VALUE = '—'
const DATE_TIME_LENGTH = 'YYYY-MM-DD HH:mm:ss'.length
const ENTRY_TIMES = ['created_at', 'join_time', 'entered_at', 'enter_time']
/**
 * Order is priority: a mute record with both `mute_at` 09:30 and `created_at` 08:00 shows 09:30,
 * because the general entry times come later.
 */
const BLOCK_TIMES = ['black_time', 'mute_at', 'blocked_at', ...ENTRY_TIMES, 'time', 'updated_at']

/**
 * Managers have no time line, so `describe` must return for them before it looks here.
 */
const TIME_LINES = {
  mute: { label: '禁言时间：', fields: BLOCK_TIMES },
  blacklist: { label: '拉黑时间：', fields: BLOCK_TIMES },
  audience: {
    label: '进入时间：',
    fields: ['recent_enter_time', ...ENTRY_TIMES, 'blocked_at', 'mute_at', 'time', 'updated_at'],
  },
}

/**
 * Skips every falsy value, so an empty text or a 0 gives way to the next field.
 */
const firstSet = (item: LooseRecord, ...fields: string[]) => asText(fields.map((field) => item[field]).find(Boolean))

export function formatUserListTime(text: string) {
  if (!text || text.startsWith('0001')) return NO_VALUE
  // A bare clock time such as "08:00" has no day to convert and is shown unchanged.
  if (/^\d\d?:\d\d/.test(text) && !text.includes('T')) return text

  // Only dashed days count: "2026/03/05 08:09" becomes "08:09:00".
  const hasDay = /T\d\d:\d\d|^\d{4}-\d\d-\d\d/.test(text)
  const formatted = formatDate(text, hasDay ? 'YYYY-MM-DD HH:mm:ss' : 'HH:mm:ss')
  // A text that is no date stays visible: "2026-13-45T08:09:10.123Z" is cut to "2026-13-45
  // 08:09:10", and a short one like "刚刚" is kept whole.
  return formatted || (text.length > DATE_TIME_LENGTH ? text.slice(0, DATE_TIME_LENGTH).replace('T', ' ') : text)
}

function describe(item: LooseRecord, kind: LiveUserListKind) {
  const phone = firstSet(item, 'phone', 'phone_mask', 'phoneMask', 'mask_phone')
  if (kind === 'managers') {
    const name = firstText(item.name) || firstSet(item, 'nickname', 'nick_name') || NO_VALUE
    return { line1: phone ? `${name}（${phone}）` : name, line2: '', unionId: '' }
  }

  const name = firstSet(item, 'nickname', 'nick_name', 'name') || NO_VALUE
  const { label, fields } = TIME_LINES[kind]
  return {
    line1: phone ? `${name} (${phone})` : name,
    line2: label + formatUserListTime(firstSet(item, ...fields)),
    unionId: firstText(item.union_id, item.unionid, item.wechat_union_id),
  }
}

export function buildLiveUserListRow(item: LooseRecord, kind: LiveUserListKind, index: number): LiveUserListRow {
  // The index in `rowKey` keeps keys apart when one user appears twice in a list, as in
  // "audience-7-3".
  const id = asText(item.id) || firstSet(item, 'user_id', 'wechat_user_id', 'member_id') || `r_${index}_${freshId()}`
  return {
    rowKey: `${kind}-${id}-${index}`,
    id,
    avatar: firstSet(item, 'avatar', 'head_img_url', 'headimgurl'),
    raw: item,
    ...describe(item, kind),
    ...(kind === 'audience' && {
      wzUserId: firstText(item.wz_user_id, item.wechat_user_id),
      wechatUserId: firstText(item.wechat_user_id, item.wz_user_id),
    }),
  }
}

/** The items of an answer, or of its `data`. */
export function extractListRows(answer: unknown): LooseRecord[] {
  // Tests for the key, not its value, so `data: null` means an empty list.
  const body = isRecord(answer) && 'data' in answer ? answer.data : answer
  const { list, rows, items, users, data } = asRecord(body)
  // The first array wins even when it is empty; entries that are no records are dropped.
  return ([body, list, rows, items, users, data].find(Array.isArray) ?? []).filter(isRecord)
}

/**
 * Hints are tried from the most explicit down: the flag, the page numbers, the total, and last
 * whether the page came back full. An empty page ends the list whatever they say, which keeps a
 * wrong `has_more` from causing endless loading.
 */
export function hasMorePages(body: unknown, count: number, pageSize: number, page: number) {
  if (count === 0) return false
  const { has_more, last_page, current_page, total } = asRecord(body)
  if (typeof has_more === 'boolean') return has_more
  if (isPresent(last_page) && isPresent(current_page)) return asNumber(current_page) < asNumber(last_page)
  const all = asNumber(total, NaN)
  return Number.isNaN(all) ? count >= pageSize : page * pageSize < all
}
