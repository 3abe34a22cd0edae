import { hasHost, liveAppRequest } from '../bridge'
import { pickLiveInfoPayload } from '../room/record'
import type { RoomState } from '../room/state'
import { pickLotteryDetailWatchThreshold, pickProgressLiveWatchTimeSeconds } from '../watch/seconds'
import { getLivePlayerSystemForBindApi } from './system'

export type RoomServer = ReturnType<typeof createRoomServer>

/** The requests of the frame itself. */
export function createRoomServer(room: RoomState) {
  const watchedLive = () => ({ id: room.liveId, period_id: room.livePeriodId || undefined })

  return {
    isReachable: hasHost,

    async fetchRoom() {
      const system = getLivePlayerSystemForBindApi(navigator.userAgent)
      // Every viewer who waits or whose stream stalls asks this time and again.
      const noMessageFor = ['refused', 'dropped'] as const
      const answer = await liveAppRequest('getBindLiveInfo', { id: room.bind_liveId, system, noMessageFor })
      return pickLiveInfoPayload(answer)
    },

    async fetchWatchTime() {
      return pickProgressLiveWatchTimeSeconds(
        await liveAppRequest('progressLive', { ...watchedLive(), noMessage: true }),
      )
    },

    async reportWatchTime(seconds: number) {
      // Not by `noMessage`: once the session has ended, the viewer has to sign in again, or would watch for nothing.
      const noMessageFor = ['refused', 'dropped'] as const
      await liveAppRequest('periodicdLive', { ...watchedLive(), watch_time: seconds, noMessageFor })
    },

    async fetchLotteryThreshold(activityId: string) {
      const payload = { live_id: room.liveId, activity_id: activityId, noMessage: true }
      return pickLotteryDetailWatchThreshold(await liveAppRequest('getLiveLotteryDetail', payload))
    },
  }
}
