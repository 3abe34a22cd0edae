/*
 * Checks the two steps from a raw red packet record to the popup's texts: normalizing the record,
 * then describing it for a phase, a time to the deadline and a watch time still owed. The second
 * table sends its records through the first step too, so a change there can break both tables.
 */
import { expect, it } from 'vitest'
import { normalizeLiveRedPacketDetail } from './detail'
import { describeRedPacket } from './view'

/**
 * 04:00 UTC is 12:00 at +08:00, so the rows with epoch seconds and with ISO text name the same
 * instant.
 */
const NOON = Date.UTC(2026, 0, 1, 4)
const WON = { status: 'Finished', is_participated: true, is_win: true, amount: 250 }

// Amounts are in hundredths, so 250 reads 2.50. The outer amount 5 beats the nested 10,000, and a
// zero amount cancels the win.
it.each([
  [
    { status: 'pending', is_issued: true },
    { canGrab: true, drawType: 'manual' },
  ],
  [{ participate_end_at: String(NOON / 1000) }, { drawType: 'auto', drawAtMs: NOON }],
  [{ draw_at: '2026-01-01T12:00:00+08:00' }, { drawAtMs: NOON }],
  [{ status: 'issued', draw_at: '0001-01-01T00:00:00Z', issued_at: NOON, countdown: 60 }, { drawAtMs: NOON + 60_000 }],
  [
    { status: 'issued', draw_type: 'Timer' },
    { drawType: 'auto', drawAtMs: undefined },
  ],
  [
    { live_red_packet: { ...WON, amount: 10_000 }, amount: 5 },
    { amountText: '0.05', canWithdraw: true },
  ],
  [
    { ...WON, amount: 0 },
    { isWin: false, canWithdraw: false },
  ],
  [
    { ...WON, withdrawn: ' TRUE ' },
    { amountText: '2.50', canWithdraw: false },
  ],
  [{ liveRedPacket: WON, isClaimed: 1 }, { canWithdraw: false }],
])('reads %j', (record, detail) => expect(normalizeLiveRedPacketDetail(record)).toMatchObject(detail))

// 3725 s is 1 h, 2 min and 5 s. With 90 s still to watch, the countdown stays empty although 30 s
// remain.
it.each([
  [{ status: 'issued' }, 3725, 0, { countdown: '01:02:05', hint: '请在倒计时结束前点击「去抢」' }],
  [{ status: 'issued' }, 30, 90, { countdown: '', hint: '需观看满01:30即可', seal: { lockedFor: 90 } }],
  [{ status: 'issued' }, 0, 0, { countdown: '参与已截止', seal: { text: '已截止', disabled: true } }],
  [{ status: 'pending' }, undefined, 90, { hint: '当前不可参与红包活动', seal: { lockedFor: 0, disabled: true } }],
  [{ ...WON, is_win: false }, undefined, 0, { result: { label: '未中奖', consolation: '很遗憾，未中奖' } }],
])(
  'shows %j, %s s before the deadline and %s s short of the threshold',
  (record, remainSec, watchSecondsLeft, view) => {
    const state = { detail: normalizeLiveRedPacketDetail(record), detailLoading: false, resultMessage: '' }
    expect(describeRedPacket({ ...state, phase: 'idle', remainSec, watchSecondsLeft })).toMatchObject(view)
  },
)
