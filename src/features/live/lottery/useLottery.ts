import { reactive, ref, shallowRef } from 'vue'
import { apiRequest, takeStep } from '@/common/request'
import { useLatest } from '@/composables/useLatest'
import { usePageTimer } from '@/composables/usePageTimer'
import { toast } from '@/platform/feedback'
import { isTimeout } from '@/platform/http'
import { toPath } from '@/platform/navigation'
import { ignore } from '@/utils/async'
import { ApiError, failureText, hasCode, isRefusal } from '@/utils/failure'
import type { LooseRecord } from '@/utils/loose'
import { isNotEmpty } from '@/utils/object'
import { remainingDrawsOf, toLotteryActivity, unwrapAnswer, type LotteryActivity } from './activity'
import { landingOf, type LotteryPrize } from './prizes'
import { useSpin } from './useSpin'

const DRAW_TIMEOUT_MS = 15_000
const RESULT_DELAY_MS = 320
const FAILURE_TOAST_MS = 2500
const FAILED = '抽奖失败，请重试'
/** The request function has opened a modal of its own for these. */
const ASKS_TO_BIND = [40004, 40005]

const DRAW_RECORDS_PATH = '/pages/live/files/lottery/drawRecords/index'
const PRIZE_RECORDS_PATH = '/pages/live/files/lottery/records/index'

/** "lost" when the server has drawn and its answer never came. */
export type DrawResult = LotteryPrize | 'lost'

/** Nothing for a refusal, which the request function has told. */
function textOf(error: unknown) {
  if (!(error instanceof ApiError && error.unanswered)) return undefined
  return isTimeout(error) ? '抽奖超时，请稍后重试' : FAILED
}

/** One lottery of a live. The server decides each draw; the grid only shows it. */
export function useLottery(live_id: string, activity_id: string) {
  const activity = shallowRef<LotteryActivity>()
  const failed = ref(false)
  const remaining = ref(0)
  const result = shallowRef<DrawResult>()
  const spin = useSpin()
  const timers = usePageTimer()
  const reads = useLatest()
  const draws = useLatest()
  /** From the tap until the result shows or the failure is told. */
  let isDrawing = false
  /** How many draws were left before the latest one, until it is known whether that has counted. */
  let leftBefore: number | undefined

  const takeRemaining = (record: LooseRecord) => (remaining.value = remainingDrawsOf(record) ?? remaining.value)

  const fetchDetail = async (noMessage?: true) =>
    unwrapAnswer(await apiRequest('getMarketingActivityDetail', { id: activity_id, live_id, noMessage }))

  async function reload() {
    if (!live_id || !activity_id) return
    const isLatest = reads.begin()
    spin.reset()
    activity.value = undefined
    failed.value = false
    remaining.value = 0

    try {
      const detail = await fetchDetail()
      if (!isNotEmpty(detail)) throw new ApiError('')
      if (!isLatest()) return
      activity.value = toLotteryActivity(detail)
      takeRemaining(detail)
      if (leftBefore !== undefined && remaining.value < leftBefore) loseResult()
      leftBefore = undefined
    } catch (error) {
      if (!isLatest()) return
      failed.value = true
      if (!ASKS_TO_BIND.some((code) => hasCode(error, code))) toast(failureText(error, '获取活动详情失败'))
    }
  }

  /** A draw goes on while its viewer looks elsewhere, and the result waits for them. */
  const comeBack = () => isDrawing || result.value || reload()

  /** Resolves with whether the server has answered. */
  async function refreshRemaining() {
    const isLatest = reads.begin()
    const detail = await fetchDetail(true).catch(ignore)
    if (detail && isLatest()) takeRemaining(detail)
    return detail !== undefined
  }

  function land(answer: LooseRecord, { grid }: LotteryActivity) {
    leftBefore = undefined
    const { cell, prize } = landingOf(answer, grid)
    spin.landOn(cell, () => {
      takeRemaining(answer)
      void refreshRemaining()
      timers.after(RESULT_DELAY_MS, () => {
        isDrawing = false
        result.value = prize
      })
    })
  }

  function fail(text?: string) {
    isDrawing = false
    spin.reset()
    if (text) toast(text, { duration: FAILURE_TOAST_MS })
  }

  function loseResult() {
    leftBefore = undefined
    fail()
    result.value = 'lost'
  }

  async function draw() {
    const drawn = activity.value
    if (isDrawing || !drawn) return
    if (remaining.value === 0) return toast('抽奖次数已用完')

    const isHere = draws.begin()
    isDrawing = true
    spin.start()
    if (leftBefore !== undefined) {
      const isKnown = await refreshRemaining()
      if (remaining.value < leftBefore) return loseResult()
      if (!isKnown) return isHere() && fail(FAILED)
    }
    const before = (leftBefore = remaining.value)

    // After a refusal there are fewer as well if the lottery has ended, or the viewer has drawn on another phone.
    async function hasCounted(failure?: unknown) {
      const isKnown = await refreshRemaining()
      if (isKnown || isRefusal(failure)) leftBefore = undefined
      return remaining.value < before && !isRefusal(failure)
    }

    const request = { id: activity_id, live_id, _timeout: DRAW_TIMEOUT_MS, noMessageFor: ['dropped'] as const }
    try {
      const answer = unwrapAnswer(await takeStep('postMarketingActivityUserDraw', request, hasCounted))
      if (isNotEmpty(answer)) land(answer, drawn)
      else if (remaining.value < before || (await hasCounted())) loseResult()
      else if (isHere()) fail('抽奖结果为空')
    } catch (error) {
      if (isHere()) fail(textOf(error))
    }
  }

  function openDrawRecords() {
    if (activity.value && !spin.spinning) void toPath(DRAW_RECORDS_PATH, { live_id, activity_id })
  }

  function acceptResult() {
    if (result.value === 'lost') openDrawRecords()
    else if (result.value && !result.value.isThanks) void toPath(PRIZE_RECORDS_PATH, { live_id })
    result.value = undefined
  }

  void reload()

  return reactive({ activity, failed, remaining, result, spin, reload, comeBack, draw, openDrawRecords, acceptResult })
}
