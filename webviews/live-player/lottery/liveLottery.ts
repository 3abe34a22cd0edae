import { ref } from 'vue'
import type { Id } from '@/api/types/common'
import { ignore } from '@/utils/async'
import { asRecord, firstText, parseJson } from '@/utils/loose'
import { toast } from '../../shared/feedback'
import { liveAppStorage, livePlayerNavigateTo } from '../bridge'
import type { LivePlayerPage } from '../page/createLivePlayerPage'

/** A manager who starts a lottery leaves it here, for the room to which they return. */
const LIVE_LOTTERY_PENDING_KEY = 'liveLotteryPendingApply'
const PRIZE_RECORDS_PAGE = '/pages/live/files/lottery/records/index'

export type LiveLotteryContext = Pick<LivePlayerPage, 'room' | 'events'>
export type LiveLottery = ReturnType<typeof initLiveLottery>

/** Knows which lottery runs in the room. The marketing module asks the server for it, and shows it on the ribbon. */
export function initLiveLottery({ room, events }: LiveLotteryContext) {
  const liveLotteryActivityId = ref('')
  let latestTake = Promise.resolve(false)

  function applyActive(activityId: Id) {
    liveLotteryActivityId.value = firstText(activityId, liveLotteryActivityId.value)
  }

  function resetLiveLotteryState() {
    liveLotteryActivityId.value = ''
  }

  async function takePendingRecord() {
    const stored = await liveAppStorage.get(LIVE_LOTTERY_PENDING_KEY).catch(ignore)
    if (!stored) return false
    await liveAppStorage.remove(LIVE_LOTTERY_PENDING_KEY).catch(ignore)

    const pending = asRecord(parseJson(stored) ?? stored)
    const liveId = firstText(pending.live_id)
    const activityId = firstText(pending.lottery_id ?? pending.activity_id)
    if (!activityId || (liveId && room.liveId && liveId !== room.liveId)) return false
    applyActive(activityId)
    return true
  }

  /** Storage calls cross the bridge and are not atomic, so they are queued: only the first caller gets the record. */
  function consumePendingLotteryApply() {
    latestTake = latestTake.then(takePendingRecord)
    return latestTake
  }

  function navigateToMyPrizes() {
    if (room.liveId) livePlayerNavigateTo(PRIZE_RECORDS_PAGE, { live_id: room.liveId })
    else toast('直播信息异常')
  }

  events.on('liveClosed', resetLiveLotteryState)

  return {
    applyActive,
    resetLiveLotteryState,
    getLotteryActivityId: () => liveLotteryActivityId.value,
    consumePendingLotteryApply,
    navigateToMyPrizes,
  }
}
