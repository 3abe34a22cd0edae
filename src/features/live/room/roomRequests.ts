import { deliver } from '@/common/deliver'
import { apiRequest } from '@/common/request'
import type { LinkIds } from '@/features/app/links/useLinkIds'
import { storage } from '@/platform/storage'
import { getPlatformName } from '@/platform/system'
import { createLatest } from '@/utils/async'
import { isRefusal } from '@/utils/failure'
import { pickLiveRoomInfo, WATCH_REFUSALS } from '@/utils/liveRoom'
import { asNumber, firstText } from '@/utils/loose'
import { logFailure } from './log'

const bindings = createLatest()

export async function fetchRoomRecord(bindId: string, { noMessage = false } = {}) {
  const params = {
    id: bindId,
    system: getPlatformName(),
    sharer_id: firstText(storage.get('live_sharer_id')) || undefined,
    noMessage,
    noMessageFor: WATCH_REFUSALS,
  }
  return pickLiveRoomInfo(await apiRequest('getBindLiveInfo', params))
}

/** Makes the viewer a customer of whoever shared the link, if need be long after they have left the room. */
export function bindLiveSharer({ live_sharer_id: sharer_id, live_id, live_scene, live_campPeriod }: LinkIds) {
  if (!sharer_id) return
  const binding = { sharer_id, live_id, code_id: asNumber(live_scene), period_id: live_campPeriod || undefined }
  const isWanted = bindings.begin()
  apiRequest('getLiveRole', { ...binding, noMessageFor: [...WATCH_REFUSALS, 'dropped'] })
    .catch((error) => isRefusal(error) || deliver('getLiveRole', binding, { isWanted }))
    .catch(logFailure('getLiveRole'))
}
