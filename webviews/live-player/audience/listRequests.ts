import { userListCall, type UserListQuery } from '@/utils/createUserList'
import { firstText } from '@/utils/loose'
import type { LiveUserListKind } from '@/utils/liveUserList'
import { liveAppRequest } from '../bridge'
import { holdsOrToast, requireHostOrToast } from '../page/operations'
import { createRoomServer } from '../page/server'
import { pharmacyIdOf } from '../room/record'
import type { RoomState } from '../room/state'

/** The ids come with the page's query as a rule; those that did not are looked up. */
async function ensureRoomIds(room: RoomState, kind: LiveUserListKind) {
  const hasPharmacy = () => kind === 'managers' || room.livePharmacyId !== ''
  if (room.liveId && hasPharmacy()) return requireHostOrToast()
  if (!holdsOrToast(room.bind_liveId, '缺少 bind_live_id') || !requireHostOrToast()) return false

  const record = await createRoomServer(room).fetchRoom()
  room.liveId = firstText(record.id, room.liveId)
  room.livePharmacyId = pharmacyIdOf(record) || room.livePharmacyId
  room.livePeriodId = firstText(record.period_id, room.livePeriodId)
  return holdsOrToast(hasPharmacy(), '直播间信息中缺少 pharmacy_id') && holdsOrToast(room.liveId, '直播间信息中缺少 id')
}

/** Resolves with no answer when the room lacks an id, which the viewer has been told. */
export async function requestUserList(room: RoomState, query: UserListQuery) {
  if (!(await ensureRoomIds(room, query.kind))) return undefined
  const [name, params] = userListCall(query, room.liveId, room.livePharmacyId)
  return liveAppRequest(name, params)
}
