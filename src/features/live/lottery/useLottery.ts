import { reactive, ref, shallowRef } from 'vue'
import { apiRequest } from '@/common/request'
import { useLatest } from '@/composables/useLatest'
import { usePageTimer } from '@/composables/usePageTimer'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { ignore } from '@/utils/async'
import { ApiError, failureText, hasCode } from '@/utils/failure'
import type { LooseRecord } from '@/utils/loose'
import { isNotEmpty } from '@/utils/object'
import { remainingDrawsOf, toLotteryActivity, unwrapAnswer, type LotteryActivity } from './activity'
import { landingOf, type LotteryPrize } from './prizes'
import { useSpin } from './useSpin'

const DRAW_TIMEOUT_MS = 15_000
/** Longer than `DRAW_TIMEOUT_MS`, so that the draw's own time-out message comes first. */
const REQUEST_TIMEOUT_MS = 20_000
const RESULT_DELAY_MS = 320
const FAILURE_TOAST_MS = 2500
/** The request function has opened a modal of its own for these. */
const ASKS_TO_BIND = [40004, 40005]

const DRAW_RECORDS_PATH = '/pages/live/files/lottery/drawRecords/index'
const PRIZE_RECORDS_PATH = '/pages/live/files/lottery/records/index'

/** One lottery of a live. The server decides each draw; the grid only shows it. */
export function useLottery(live_id: string, activity_id: string) {
  const activity = shallowRef<LotteryActivity>()
  const failed = ref(false)
  const remaining = ref(0)
  const result = shallowRef<LotteryPrize>()
  const spin = useSpin()
  const timers = usePageTimer()
  const reads = useLatest()
  const draws = useLatest()

  const takeRemaining = (record: LooseRecord) => (remaining.value = remainingDrawsOf(record) ?? remaining.value)

  const fetchDetail = async (noMessage?: true) =>
    unwrapAnswer(await apiRequest('getMarketingActivityDetail', { id: activity_id, live_id, noMessage }))

  function endDraw() {
    draws.cancel()
    timers.clear()
    spin.reset()
  }

  async function reload() {
    if (!live_id || !activity_id) return
    const isLatest = reads.begin()
    endDraw()
    activity.value = result.value = undefined
    failed.value = false
    remaining.value = 0

    try {
      const detail = await fetchDetail()
      if (!isNotEmpty(detail)) throw new ApiError('')
      if (!isLatest()) return
      activity.value = toLotteryActivity(detail)
      takeRemaining(detail)
    } catch (error) {
      if (!isLatest()) return
      failed.value = true
      if (!ASKS_TO_BIND.some((code) => hasCode(error, code))) toast(failureText(error, '获取活动详情失败'))
    }
  }

  function refreshRemaining() {
    const isLatest = reads.begin()
    fetchDetail(true).then((detail) => isLatest() && takeRemaining(detail), ignore)
  }

  function fail(text?: string) {
    endDraw()
    refreshRemaining()
    if (text) toast(text, { duration: FAILURE_TOAST_MS })
  }

  function land(answer: LooseRecord, { grid }: LotteryActivity) {
    if (!isNotEmpty(answer)) return fail('抽奖结果为空')
    timers.clear()

    const { cell, prize } = landingOf(answer, grid)
    spin.landOn(cell, () => {
      takeRemaining(answer)
      refreshRemaining()
      timers.after(RESULT_DELAY_MS, () => (result.value = prize))
    })
  }

  function draw() {
    const drawn = activity.value
    if (spin.spinning || !drawn) return
    if (remaining.value === 0) return toast('抽奖次数已用完')

    const isCurrent = draws.begin()
    timers.clear()
    spin.start()
    timers.after(DRAW_TIMEOUT_MS, () => fail('抽奖超时，请稍后重试'))
    const request = { id: activity_id, live_id, _timeout: REQUEST_TIMEOUT_MS, noMessageFor: ['dropped'] as const }
    apiRequest('postMarketingActivityUserDraw', request).then(
      (answer) => isCurrent() && land(unwrapAnswer(answer), drawn),
      (error) => isCurrent() && fail(error instanceof ApiError && error.unanswered ? '抽奖失败，请重试' : undefined),
    )
  }

  function openDrawRecords() {
    if (activity.value && !spin.spinning) void toPath(DRAW_RECORDS_PATH, { live_id, activity_id })
  }

  function acceptResult() {
    if (result.value && !result.value.isThanks) void toPath(PRIZE_RECORDS_PATH, { live_id })
    result.value = undefined
  }

  void reload()

  return reactive({ activity, failed, remaining, result, spin, reload, draw, openDrawRecords, acceptResult })
}
