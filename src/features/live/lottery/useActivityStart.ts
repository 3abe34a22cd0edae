import { ref } from 'vue'
import { apiRequest, takeOwnStep } from '@/common/request'
import { useSubmit } from '@/composables/useSubmit'
import { confirm, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { failureText } from '@/utils/failure'
import { createLogger } from '@/utils/logger'
import { sameId } from '@/utils/loose'
import { unwrapAnswer } from './activity'
import type { MarketingActivityRow } from './marketingActivities'

const LEAVE_AFTER_MS = 400

/** Leaves the started lottery in storage, so that the room shows it as soon as the manager is back. */
function leaveForRoom(live_id: string, activity_id: string) {
  try {
    storage.set('liveLotteryPendingApply', JSON.stringify({ live_id, activity_id, ts: Date.now() }))
  } catch (error) {
    createLogger('lottery').warn('pending start not stored', error)
  }
}

/** Whether viewers are offered this lottery already. */
async function isRunning(live_id: string, activityId: string) {
  const running = unwrapAnswer(await apiRequest('getMarketingOngoing', { live_id, noMessage: true }))
  return [running.lottery_id, running.lotteryId, running.activity_id].some((id) => sameId(id, activityId))
}

/** Starts one marketing activity in a live and goes back. Whether the user may is for the server to say. */
export function useActivityStart(live_id: string) {
  const startingId = ref('')

  async function send({ id, name }: MarketingActivityRow) {
    const content = `确认在直播间开启「${name}」活动？开启后观众将收到抽奖入口。`
    if (!(await confirm({ title: '确认开启', content, confirmText: '确认开启', cancelText: '取消' }))) return false

    startingId.value = id
    try {
      await takeOwnStep('postMarketingActivityDraw', { id, live_id }, () => isRunning(live_id, id))
      leaveForRoom(live_id, id)
      toast('活动已开启')
      return true
    } catch (error) {
      toast(failureText(error, '开启活动失败'))
      return false
    } finally {
      startingId.value = ''
    }
  }

  function check({ state }: MarketingActivityRow) {
    if (!live_id) return '缺少直播间信息'
    return !state.startable && '当前活动不可开启'
  }

  return { startingId, start: useSubmit({ check, send, leaveAfterMs: LEAVE_AFTER_MS }).run }
}
