/*
 * Turns server rows for lotteries, red packets and coupons into cards of one shape, then filters
 * and sorts them into a single list. Each kind has its own builder for id, name and time, on top
 * of shared fields for status, watch time and claim. `actionOf` later derives the button from a
 * finished card, and with it whether a tap counts.
 */
import { parseServerTime } from '@/utils/date'
import { asNumber, asRecord, firstText, type LooseRecord } from '@/utils/loose'
import { formatPriceOrEmpty } from '@/utils/money'
import type { ActivityType } from '../page/activityCards'
import { isActivityEnded, normalizeStatusCode } from './status'

export interface ActivityListItem {
  type: ActivityType
  id: string
  name: string
  typeLabel: string
  statusCode: string
  watchThreshold: number
  isClaimed: boolean
  /** 0 for no time. */
  sortTimeMs: number
}

/** What the server writes for a red packet that has not been issued yet. */
const NO_TIME_TEXTS = ['-', 'null', 'undefined']

/**
 * A missing or unreadable time becomes 0, which puts the card behind those with a later date.
 */
const parseActivityTimeMs = (...times: unknown[]) => parseServerTime(firstText(...times)) ?? 0

/**
 * The row's own values come before those of its nested activity, and the first one above 0 wins: 0
 * on the row and 60 on the activity give 60. With none, the result is 0.
 */
function pickWatchThreshold(row: LooseRecord) {
  const thresholds = [row, asRecord(row.activity)].flatMap((source) => [source.watch_threshold, source.watchThreshold])
  return thresholds.map((value) => asNumber(value)).find((seconds) => seconds > 0) ?? 0
}

const commonFields = (row: LooseRecord) => ({
  statusCode: normalizeStatusCode(row.status),
  watchThreshold: pickWatchThreshold(row),
  isClaimed: row.is_claimed === true || row.isClaimed === true,
})

function lotteryCard(row: LooseRecord): ActivityListItem {
  const activity = asRecord(row.activity)
  return {
    ...commonFields(row),
    type: 'lottery',
    typeLabel: '抽奖活动',
    id: firstText(activity.id),
    name: firstText(activity.name, '未命名活动'),
    sortTimeMs: parseActivityTimeMs(row.date_created, row.dateCreated),
  }
}

function redPacketCard(row: LooseRecord): ActivityListItem {
  // In order of preference. Placeholder texts are filtered out below, since an `issued_at` of
  // 'null' would otherwise be picked ahead of a usable `date_created`.
  const times = [row.issued_at, row.issuedAt, row.date_created, row.dateCreated]
  return {
    ...commonFields(row),
    type: 'red_packet',
    typeLabel: '红包活动',
    id: firstText(row.id),
    name: firstText(row.name, `瓜分红包 ${formatPriceOrEmpty(asNumber(row.amount))}`),
    sortTimeMs: parseActivityTimeMs(...times.filter((time) => !NO_TIME_TEXTS.includes(firstText(time)))),
  }
}

function couponCard(row: LooseRecord): ActivityListItem {
  return {
    ...commonFields(row),
    type: 'coupon',
    typeLabel: '优惠券活动',
    id: firstText(row.id, row.coupon_id),
    name: firstText(row.coupon_name, '未命名优惠券'),
    sortTimeMs: parseActivityTimeMs(row.sent_at, row.sentAt, row.date_created, row.dateCreated),
  }
}

/**
 * Cards of the same time are ordered by id, descending and compared as text, so '9' comes before
 * '10'.
 */
const newestFirst = (a: ActivityListItem, b: ActivityListItem) =>
  b.sortTimeMs - a.sortTimeMs || b.id.localeCompare(a.id)

/**
 * The cards go into a new array, so sorting leaves the three inputs as they were.
 */
export function buildActivityList(lotteries: LooseRecord[], redPackets: LooseRecord[], coupons: LooseRecord[]) {
  return [...lotteries.map(lotteryCard), ...redPackets.map(redPacketCard), ...coupons.map(couponCard)]
    .filter((card) => card.id && card.statusCode !== 'pending')
    .sort(newestFirst)
}

/** The card's button; one that is `spent` takes no taps. */
export function actionOf(card: ActivityListItem) {
  // Comes first, so an ended activity shows '已结束' even if the viewer has claimed it.
  if (isActivityEnded(card)) return { text: '已结束', spent: true }
  if (card.type === 'lottery') return { text: '参与', spent: false }
  if (!card.isClaimed) return { text: '领取', spent: false }
  // Only claimed cards get here. A claimed coupon has nothing more to offer, while a claimed red
  // packet can still be opened for its details.
  return card.type === 'coupon' ? { text: '已领取', spent: true } : { text: '详情', spent: false }
}
