/*
 * Copies the user's ids and phone when called, but looks up cached users at each lookup, so users
 * cached later are found.
 */
import { useWukongImStore } from '@/store/wukongIm'
import { getUserPhone, getUserUnionId } from '@/features/live/room/viewer'
import type { LiveReader } from './message'

/** The signed-in user as the parser needs them. */
export function currentReader(managerView: boolean): LiveReader {
  const im = useWukongImStore()
  return {
    uid: im.uid,
    unionId: getUserUnionId(),
    phone: getUserPhone(),
    managerView,
    cachedUser: (uid) => im._userInfoCache[uid],
  }
}
