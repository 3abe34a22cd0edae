/*
 * Leads away from the broadcasting page, either back or into the viewer. Each step is tried only
 * if the one before reports failure, with `reLaunch` as the last resort.
 */
import { LIVE_VIEWER_PATH } from '@/features/live/room/paths'
import { goBack, hasPreviousPage, MINE_PATH, redirectTo, reLaunch, switchTab } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { firstText } from '@/utils/loose'

export async function navigateBackFromPusher() {
  return (hasPreviousPage() && (await goBack())) || (await switchTab(MINE_PATH)) || reLaunch(MINE_PATH)
}

export async function redirectPusherToLiveHybridWatch(bindId: string) {
  // Empty stored values become `undefined` rather than empty parameters.
  const query = {
    live_id: bindId,
    watch_only: 1,
    sharer_id: firstText(storage.get('live_sharer_id')) || undefined,
    campPeriod: firstText(storage.get('live_campPeriod')) || undefined,
  }
  return (await redirectTo(LIVE_VIEWER_PATH, query)) || reLaunch(LIVE_VIEWER_PATH, query)
}
