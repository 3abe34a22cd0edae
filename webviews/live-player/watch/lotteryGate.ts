/*
 * Looks up how long an activity wants its viewers to have watched, and then either opens the
 * lottery page or records the activity in `awaited`, for which the popup shows. `proceed` and
 * `close` end that wait.
 */
import { shallowRef } from 'vue'
import type { Id } from '@/api/types/common'
import { firstText } from '@/utils/loose'
import type { Query } from '@/utils/url'
import { toast } from '../../shared/feedback'
import { reasonOf } from '../page/answers'
import type { RoomServer } from '../page/server'
import type { RoomState } from '../room/state'
import type { WatchGate } from './gate'

const LOTTERY_PAGE = '/pages/live/files/lottery/index'

interface LotteryGateParts {
  room: RoomState
  server: Pick<RoomServer, 'isReachable' | 'fetchLotteryThreshold'>
  watchGate: WatchGate
  requireViewerWechatLogin(): boolean
  navigate(path: string, query: Query): void
}

/** Lets the viewer on to the lottery page once they have watched as long as the activity asks. */
export function createLotteryGate({ room, server, watchGate, requireViewerWechatLogin, navigate }: LotteryGateParts) {
  /** The activity for which the popup shows. */
  const awaited = shallowRef<{ activityId: string; threshold: number }>()
  // While an activity is awaited, the watch gate ticks, so the remaining time in the popup keeps
  // moving.
  watchGate.tickWhile(() => awaited.value !== undefined)

  function navigateToLotteryPage(activityId: string) {
    navigate(LOTTERY_PAGE, { live_id: room.liveId, activity_id: activityId || undefined })
  }

  async function openLotteryWithWatchGate(activity?: Id) {
    if (!requireViewerWechatLogin()) return
    if (!room.liveId) return toast('直播信息异常')

    const activityId = firstText(activity)
    try {
      // Without an activity or a reachable server the threshold is 0, which is met at once.
      const threshold = activityId && server.isReachable() ? await server.fetchLotteryThreshold(activityId) : 0
      // With a threshold of 60 and 45 seconds watched, 15 are left and the popup shows.
      if (watchGate.isMet(threshold)) navigateToLotteryPage(activityId)
      else awaited.value = { activityId, threshold }
    } catch (error) {
      toast(reasonOf(error, '加载抽奖活动失败'))
    }
  }

  function close() {
    awaited.value = undefined
  }

  function proceed() {
    // Comes before `close`, which clears the activity id needed here.
    if (awaited.value) navigateToLotteryPage(awaited.value.activityId)
    close()
  }

  return { awaited, openLotteryWithWatchGate, close, proceed }
}
