/*
 * Reduces a raw activity status to a lowercase code, and looks that code up for its label, its
 * tone and the activity types it ends. normalizeStatusCode has to run first, since describeStatus
 * and isActivityEnded match the exact code and resolve no aliases.
 */
import { firstText } from '@/utils/loose'
import type { ActivityType } from '../page/activityCards'

interface Status {
  label: string
  /**
   * Independent of ends, which alone decides isActivityEnded: drawn has the tone over, yet it ends
   * a red_packet and not a lottery.
   */
  tone: 'running' | 'over' | 'neutral'
  /** The types of activity that count as over in this status. */
  ends?: ActivityType[]
}

const RUNNING: Status = { label: '进行中', tone: 'running' }
const UNKNOWN: Status = { label: '未知', tone: 'neutral' }
const EVERY_TYPE: ActivityType[] = ['lottery', 'red_packet', 'coupon']

const STATUS_LABEL_MAP = new Map<string, Status>([
  ['not_started', { label: '未开始', tone: 'neutral' }],
  ['scheduled', { label: '待定时发送', tone: 'neutral' }],
  ['issued', RUNNING],
  ['ongoing', RUNNING],
  ['active', RUNNING],
  ['sent', RUNNING],
  ['drawn', { label: '已开奖', tone: 'over', ends: ['red_packet'] }],
  ['ended', { label: '已结束', tone: 'over', ends: EVERY_TYPE }],
  ['finished', { label: '已结束', tone: 'neutral', ends: EVERY_TYPE }],
  ['closed', { label: '已关闭', tone: 'over', ends: ['coupon'] }],
  ['invalid', { label: '已失效', tone: 'over' }],
  ['cancelled', { label: '已取消', tone: 'neutral' }],
])

const ALIASES = new Map([
  ['running', 'ongoing'],
  ['in_progress', 'ongoing'],
  ['draft', 'pending'],
  ['', 'pending'],
  ['disabled', 'invalid'],
])

/**
 * Lowercasing precedes the alias lookup, so 'RUNNING' becomes 'running' and then 'ongoing'. A code
 * without an alias is returned as it is.
 */
export function normalizeStatusCode(status: unknown) {
  const code = firstText(status).toLowerCase()
  return ALIASES.get(code) ?? code
}

export const describeStatus = (statusCode: string) => STATUS_LABEL_MAP.get(statusCode) ?? UNKNOWN

export const isActivityEnded = ({ type, statusCode }: { type: ActivityType; statusCode: string }) =>
  describeStatus(statusCode).ends?.includes(type) ?? false
