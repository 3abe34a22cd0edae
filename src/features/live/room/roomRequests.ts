import { deliver } from '@/common/deliver'
import { apiRequest } from '@/common/request'
import { storage } from '@/platform/storage'
import { getPlatformName } from '@/platform/system'
import { createLatest } from '@/utils/async'
import { isRefusal } from '@/utils/failure'
import { pickLiveRoomInfo, WATCH_REFUSALS } from '@/utils/liveRoom'
import { asNumber, firstText } from '@/utils/loose'
import { logFailure } from './log'

const bindings = createLatest()

const storedSharerId = () => firstText(storage.get('live_sharer_id')) || undefined

export async function fetchRoomRecord(bindId: string, { noMessage = false } = {}) {
  const params = {
    id: bindId,
    system: getPlatformName(),
    sharer_id: storedSharerId(),
    noMessage,
    noMessageFor: WATCH_REFUSALS,
  }
  return pickLiveRoomInfo(await apiRequest('getBindLiveInfo', params))
}

/** Makes the viewer a customer of whoever shared the link, if need be long after they have left the room. */
export function bindLiveSharer(bindId: string) {
  const sharerId = storedSharerId()
  if (!sharerId) return
  const binding = {
    sharer_id: sharerId,
    live_id: bindId,
    code_id: asNumber(storage.get('live_scene')),
    period_id: firstText(storage.get('live_campPeriod')) || undefined,
  }
  const isWanted = bindings.begin()
  apiRequest('getLiveRole', { ...binding, noMessageFor: [...WATCH_REFUSALS, 'dropped'] })
    .catch((error) => isRefusal(error) || deliver('getLiveRole', binding, { isWanted }))
    .catch(logFailure('getLiveRole'))
}
