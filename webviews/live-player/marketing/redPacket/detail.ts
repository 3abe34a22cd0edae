/*
 * Turns a loosely shaped server record into the strict detail that the red packet popup works
 * with. The record is flattened first, then its status is settled, and the flags, prize and
 * schedule all follow from that status. The snapshot condenses a detail into a string, by which
 * the draw watch tells a new answer from the one it had.
 */
import { parseServerTime } from '@/utils/date'
import { asNumber, firstText, isPresent, isRecord, isTrue, type LooseRecord } from '@/utils/loose'
import { strictFenToYuanText } from '@/utils/money'

export interface LiveRedPacketDetail {
  packetStatus: string
  statusText: string
  isParticipated: boolean
  isIssued: boolean
  isDrawn: boolean
  isWin: boolean
  canGrab: boolean
  canWithdraw: boolean
  watchThreshold: number
  /** With "auto", signing up closes at the deadline, when the packet is drawn. */
  drawType: 'auto' | 'manual'
  /**
   * Milliseconds, compared with the clock for the countdown and to refuse a late sign-up.
   * Undefined means no known deadline: no countdown runs and sign-up is not refused for lateness.
   */
  drawAtMs?: number
  /** Yuan; empty unless the viewer has won. */
  amountText: string
}

const DRAWN_STATUSES = ['drawn', 'finished', 'completed']
const AUTO_DRAW_TYPES = ['auto', 'countdown', 'timer']

/**
 * Strings are normalized first, so " TRUE " reaches isTrue as "true".
 */
const isSet = (flag: unknown) => isTrue(typeof flag === 'string' ? flag.trim().toLowerCase() : flag)

/** The packet's fields, with what the outer record says of the viewer laid over them. */
function flattenLiveRedPacketDetailPayload(record: LooseRecord): LooseRecord {
  const packet = record.live_red_packet ?? record.liveRedPacket
  if (!isRecord(packet)) return record

  // Tries every spelling on the outer record before the packet, so an outer isWin beats the
  // packet's is_win. The packet's value still serves when the outer record has none.
  const viewerField = (...keys: string[]) =>
    [record, packet].flatMap((source) => keys.map((key) => source[key])).find(isPresent)
  return {
    ...packet,
    is_participated: viewerField('is_participated', 'isParticipated'),
    is_win: viewerField('is_win', 'isWin'),
    is_claimed: viewerField('is_claimed', 'isClaimed'),
    amount: viewerField('amount'),
    withdrawn: viewerField('withdrawn'),
  }
}

function statusOf(flat: LooseRecord) {
  const status = firstText(flat.status).toLowerCase()
  const isFlaggedIssued = flat.is_issued === true || flat.isIssued === true
  // A flag lifts a status such as "pending" to "issued", but a packet already drawn stays drawn
  // and cannot be grabbed again.
  return isFlaggedIssued && !DRAWN_STATUSES.includes(status) ? 'issued' : status
}

function scheduleOf(flat: LooseRecord, isIssued: boolean): Pick<LiveRedPacketDetail, 'drawType' | 'drawAtMs'> {
  const seconds = asNumber(
    flat.auto_draw_countdown || flat.autoDrawCountdown || flat.participate_countdown || flat.countdown,
  )
  const namedType = firstText(flat.draw_type, flat.drawType).toLowerCase()
  // A positive countdown or an end time makes the draw automatic even when the named type says
  // otherwise.
  const isAuto = AUTO_DRAW_TYPES.includes(namedType) || seconds > 0 || firstText(flat.participate_end_at) !== ''
  const drawType = isAuto ? 'auto' : 'manual'

  const deadline = flat.participate_end_at || flat.participateEndAt || flat.draw_at || flat.drawAt
  const issuedAt = parseServerTime(flat.issued_at || flat.issuedAt || flat.send_at || flat.sendAt)
  // Used only when no explicit deadline can be parsed. Issued at 1,000,000 ms with 60 seconds to
  // run, the packet is due at 1,060,000 ms.
  const countdownEnd = isIssued && issuedAt && seconds > 0 ? issuedAt + seconds * 1000 : undefined
  return { drawType, drawAtMs: parseServerTime(deadline || undefined) ?? countdownEnd }
}

export function normalizeLiveRedPacketDetail(record: LooseRecord): LiveRedPacketDetail {
  const flat = flattenLiveRedPacketDetailPayload(record)
  const packetStatus = statusOf(flat)
  const isIssued = packetStatus === 'issued'
  const isDrawn = DRAWN_STATUSES.includes(packetStatus)
  const isParticipated = Boolean(flat.is_participated || flat.isParticipated)
  const amount = strictFenToYuanText(flat.amount)
  // On a drawn packet a win counts only once its amount is known; until then the viewer has no
  // prize to see or withdraw. The snapshot changes when the amount arrives.
  const isWin = Boolean(flat.is_win || flat.isWin) && (!isDrawn || amount !== '')
  const hasPrize = isDrawn && isParticipated && isWin

  return {
    packetStatus,
    statusText: firstText(flat.status_text, flat.statusText),
    isParticipated,
    isIssued,
    isDrawn,
    isWin,
    canGrab: isIssued && !isParticipated,
    canWithdraw: hasPrize && !isSet(flat.withdrawn) && !isSet(flat.is_claimed ?? flat.isClaimed),
    watchThreshold: Math.max(0, asNumber(flat.watch_threshold || flat.watchThreshold)),
    amountText: hasPrize ? amount : '',
    ...scheduleOf(flat, isIssued),
  }
}

/** Differs as soon as the server knows the draw's result. */
export const getLiveRedPacketDetailSnapshot = (detail: LiveRedPacketDetail) =>
  JSON.stringify([detail.packetStatus, detail.isParticipated, detail.isWin, detail.amountText])
