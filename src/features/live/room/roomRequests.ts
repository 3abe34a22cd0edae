/*
 * Two requests for a live room: one waits for the room's record and returns what pickLiveRoomInfo
 * makes of it, the other reports who shared the link and returns at once.
 */
import { apiRequest } from '@/common/request'
import type { LinkIds } from '@/features/app/links/useLinkIds'
import { storage } from '@/platform/storage'
import { getPlatformName } from '@/platform/system'
import { pickLiveRoomInfo, WATCH_REFUSALS } from '@/utils/liveRoom'
import { asNumber, firstText } from '@/utils/loose'
import { logFailure } from './log'

export async function fetchRoomRecord(bindId: string, { noMessage = false } = {}) {
  const params = {
    id: bindId,
    system: getPlatformName(),
    sharer_id: firstText(storage.get('live_sharer_id')) || undefined,
    noMessage,
    noMessageFor: WATCH_REFUSALS,
  }
  // A failed request rejects towards the caller here, while bindLiveSharer catches its own.
  return pickLiveRoomInfo(await apiRequest('getBindLiveInfo', params))
}

/** Makes the viewer a customer of whoever shared the link. */
export function bindLiveSharer({ live_sharer_id: sharer_id, live_id, live_scene, live_campPeriod }: LinkIds) {
  // Without a sharer there is nobody to bind to, so no request goes out.
  if (!sharer_id) return
  apiRequest('getLiveRole', {
    sharer_id,
    live_id,
    code_id: asNumber(live_scene),
    period_id: live_campPeriod || undefined,
    noMessageFor: WATCH_REFUSALS,
  }).catch(logFailure('getLiveRole'))
}
