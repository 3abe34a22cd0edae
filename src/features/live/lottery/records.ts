/*
 * Builds the rows of two lists: prizes that can be collected, and past draws with their outcome. A
 * prize row gets its lowercased type and kind first, and its action, name, note and picture all
 * follow from these two. A draw row is first judged a win or not, which then decides its name and
 * label. Both lists drop rows that lack a usable id.
 */
import { asList, asNumber, asRecord, asText, firstText, isRecord, unwrapRows, type LooseRecord } from '@/utils/loose'
import { centsToYuan } from '@/utils/money'
import { firstPresent, firstSet, isDenial, isPrizeId, timeText } from './fields'
import { PRIZE_PICTURES, THANKS } from './prizes'

export type PrizeRecordRow = ReturnType<typeof toPrizeRecord>

const PRIZE_TYPES = {
  coupon: '优惠券',
  red_packet: '红包',
  redpacket: '红包',
  prize: '奖品',
  points: '积分',
  gift: '赠品',
}
const DRAW_TYPES = { coupon: '优惠券', red_packet: '红包', points: '积分', gift: '礼品' }
const COUPON_STATUSES = { unused: '未使用', used: '已使用', expired: '已过期' }

const labelOf = (labels: object, value: string) => firstText(asRecord(labels)[value], value)
const lowerCase = (value: unknown) => firstText(value).toLowerCase()
const isRedPacket = (kind: string) => kind === 'redpacket' || kind === 'red_packet'

function pointsText(row: LooseRecord) {
  const points = asNumber(firstPresent(row, 'points', 'points_amount', 'prize_points', 'point', 'prize_value'))
  return points > 0 ? `${points}积分` : ''
}

/**
 * Only an amount above zero is put before the word, so a missing or zero amount leaves just "红包"
 * or "优惠券".
 */
const worth = (fen: unknown, what: string) => (asNumber(fen) > 0 ? `${centsToYuan(asNumber(fen))}元${what}` : what)

function displayNameOf(row: LooseRecord, type: string, kind: string) {
  const name = firstText(firstSet(row, 'prize_name', 'name'))
  if (type === 'lottery' && name) return name
  if (kind === 'coupon') return firstText(row.coupon_name, name, worth(row.coupon_value, '优惠券'))
  if (isRedPacket(kind)) return firstText(row.red_packet_name, name, worth(row.red_packet_amount, '红包'))
  return kind === 'points' ? firstText(name, pointsText(row), '积分') : name || '奖品'
}

function noteOf(row: LooseRecord, type: string, kind: string) {
  if (type === 'lottery') return labelOf(PRIZE_TYPES, kind)
  if (type === 'coupon') return labelOf(COUPON_STATUSES, firstText(firstSet(row, 'coupon_status')))
  return type === 'points' ? pointsText(row) : ''
}

function kindPicture(kind: string) {
  if (isRedPacket(kind)) return PRIZE_PICTURES.redPacket
  return kind === 'points' ? PRIZE_PICTURES.points : PRIZE_PICTURES.coupon
}

function actionOf(row: LooseRecord, type: string, kind: string) {
  const claimed = row.claimed === true
  if (isRedPacket(kind)) {
    const id = firstText(firstPresent(row, 'id', 'red_packet_id', 'live_red_packet_id', 'activity_id'))
    const [statusText, actionLabel] = claimed ? ['已提现', '已提现'] : ['待提现', '提现']
    return { claimed, actionKey: id, actionType: 'withdraw' as const, statusText, actionLabel }
  }
  // A lottery prize is claimed by the id of its activity, so several prizes of one lottery can
  // share an actionKey.
  const id = type === 'lottery' ? row.activity_id : firstPresent(row, 'id', 'record_id', 'activity_id', 'coupon_id')
  // The claim in usePrizeRecords counts rows marked "none" to tell whether another prize was
  // handed out, so a claimed row must keep this value.
  const actionType = claimed ? ('none' as const) : ('claim' as const)
  return {
    claimed,
    actionKey: firstText(id),
    actionType,
    statusText: claimed ? '已领取' : '待领取',
    actionLabel: '领取',
  }
}

function toPrizeRecord(row: LooseRecord, index: number) {
  const type = lowerCase(row.type)
  // For a lottery row the type says where the prize came from and the kind what it is: type
  // "lottery" with prize_type "COUPON" gives kind "coupon". Elsewhere the two are equal.
  const kind = type === 'lottery' ? lowerCase(row.prize_type) || type : type
  // The index comes last to keep the keys of two otherwise equal wins apart, which also ties a key
  // to its place in the list.
  const keys = [row.activity_id, row.prize_id, row.coupon_id, firstPresent(row, 'grant_time', 'date_created'), index]
  return {
    ...actionOf(row, type, kind),
    rowKey: keys.map(asText).join('_'),
    typeLabel: type === 'lottery' ? '奖品' : labelOf(PRIZE_TYPES, type),
    displayName: displayNameOf(row, type, kind),
    couponStatusText: noteOf(row, type, kind),
    icon: firstText(row.prize_image, kindPicture(kind)),
    timeText: timeText(firstSet(row, 'grant_time')) || timeText(row.date_created),
    expiredAtText: timeText(row.expired_at),
  }
}

/**
 * The actionKey is what a claim or withdrawal is sent with, so a row without one could not be
 * collected.
 */
export const toPrizeRecords = (data: unknown) =>
  unwrapRows(data)
    .map(toPrizeRecord)
    .filter(({ actionKey }) => actionKey)

function toDrawRecord(row: LooseRecord) {
  // A row named like the thanks prize counts as no win, even with a valid prize id.
  const isWin = isPrizeId(row.prize_id) && !isDenial(row.is_win) && firstText(row.prize_name) !== THANKS.name
  const typeLabel = isWin ? labelOf(DRAW_TYPES, lowerCase(row.prize_type)) : ''
  return {
    id: firstText(row.id),
    isWin,
    name: isWin ? firstText(row.prize_name, '奖品') : THANKS.name,
    metaText: [typeLabel, timeText(firstPresent(row, 'grant_time', 'date_created'))].filter(Boolean).join(' · '),
  }
}

/**
 * An id of 0 or below is dropped, while one that is not a number counts as 1 and stays.
 */
export const toDrawRecords = (data: unknown) =>
  asList(data)
    .filter(isRecord)
    .map(toDrawRecord)
    .filter(({ id }) => id && asNumber(id, 1) > 0)
