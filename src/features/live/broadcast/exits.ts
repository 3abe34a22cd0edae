import type { LinkIds } from '@/features/app/links/useLinkIds'
import { LIVE_VIEWER_PATH } from '@/features/live/room/paths'
import { goBack, hasPreviousPage, MINE_PATH, redirectTo, reLaunch, switchTab } from '@/platform/navigation'

export async function navigateBackFromPusher() {
  return (hasPreviousPage() && (await goBack())) || (await switchTab(MINE_PATH)) || reLaunch(MINE_PATH)
}

export async function redirectPusherToLiveHybridWatch({ live_id, live_sharer_id, live_campPeriod }: LinkIds) {
  const query = {
    live_id,
    watch_only: 1,
    sharer_id: live_sharer_id || undefined,
    campPeriod: live_campPeriod || undefined,
  }
  return (await redirectTo(LIVE_VIEWER_PATH, query)) || reLaunch(LIVE_VIEWER_PATH, query)
}
