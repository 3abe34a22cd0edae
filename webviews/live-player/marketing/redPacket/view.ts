/*
 * Turns the state of the red packet popup into what it displays. Each part is worked out
 * separately from the same state and nothing is remembered between calls, so the parts agree only
 * while their checks on phase, `canGrab`, deadline and watch time stay in step. Within a part the
 * first check that matches wins, which makes the order of the checks part of the behaviour.
 */
import { formatWatchCountdown } from '../../watch/seconds'
import { watchHint } from '../envelope/opening'
import type { LiveRedPacketDetail } from './detail'

export type RedPacketPhase = 'loading' | 'idle' | 'opening' | 'participated' | 'error'

interface RedPacketState {
  phase: RedPacketPhase
  detail?: LiveRedPacketDetail
  detailLoading: boolean
  resultMessage: string
  /** Until the deadline; undefined when there is none. */
  remainSec?: number
  watchSecondsLeft: number
}

const SECONDS_PER_HOUR = 3600

/**
 * Hours are not wrapped into days: 90,000 s gives 25:00:00. For 3725 s, one hour is split off and
 * the remaining 125 s become 02:05.
 */
function formatRedPacketCountdown(seconds: number) {
  const hours = String(Math.floor(seconds / SECONDS_PER_HOUR)).padStart(2, '0')
  return `${hours}:${formatWatchCountdown(seconds % SECONDS_PER_HOUR)}`
}

function hintOf({ phase, detail, detailLoading, resultMessage, remainSec, watchSecondsLeft }: RedPacketState) {
  if (phase === 'loading' || (detailLoading && !detail)) return '加载红包详情…'
  // A detail is already there at this point, so the running load is a repeat that asks for the
  // outcome.
  if (detailLoading) return '正在查询开奖结果…'
  if (phase === 'opening') return '正在参与…'
  if (phase === 'participated') return '已参与，请留意开奖通知'
  if (phase === 'error') return resultMessage || '参与失败，请稍后重试'
  if (!detail?.canGrab) return '当前不可参与红包活动'
  if (remainSec === 0) return '参与时间已截止'
  if (watchSecondsLeft > 0) return watchHint(watchSecondsLeft)
  // Zero has returned above, so a falsy `remainSec` here means that there is no deadline.
  return remainSec ? '请在倒计时结束前点击「去抢」' : '点击「去抢」报名参与红包活动'
}

function sealOf({ phase, detail, remainSec, watchSecondsLeft }: RedPacketState) {
  if (phase === 'opening') return { text: '…', lockedFor: 0, disabled: false }
  if (phase !== 'idle') return undefined
  if (!detail?.canGrab) return { text: '去抢', lockedFor: 0, disabled: true }
  return { text: remainSec === 0 ? '已截止' : '去抢', lockedFor: watchSecondsLeft, disabled: remainSec === 0 }
}

function countdownOf({ phase, detail, remainSec, watchSecondsLeft }: RedPacketState) {
  // The countdown gives way to the watch hint until the threshold is met.
  if (phase !== 'idle' || !detail?.canGrab || watchSecondsLeft > 0 || remainSec === undefined) return ''
  return remainSec > 0 ? formatRedPacketCountdown(remainSec) : '参与已截止'
}

function resultOf({ phase, detail }: RedPacketState) {
  // A drawn detail is held back while the popup loads or opens.
  if (!detail?.isDrawn || phase === 'loading' || phase === 'opening') return undefined
  const { isParticipated, isWin, amountText, canWithdraw } = detail
  if (!isParticipated) return { label: '未参与', consolation: '您没有参与此活动' }
  return isWin ? { label: '恭喜抢到', amountText, canWithdraw } : { label: '未中奖', consolation: '很遗憾，未中奖' }
}

/** What the popup shows: the `result` once the packet is drawn, and until then the rest. */
export function describeRedPacket(state: RedPacketState) {
  const { phase, detail } = state
  return {
    result: resultOf(state),
    seal: sealOf(state),
    countdown: countdownOf(state),
    status: phase === 'participated' && detail?.isIssued ? detail.statusText || '等待开奖' : '',
    hint: hintOf(state),
  }
}
