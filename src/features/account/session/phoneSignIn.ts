import type { UserRecord } from '@/api/types/user'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { formatTime } from '@/utils/date'

/** Makes the account of a verified phone number the signed-in user. */
export function storePhoneSignIn(user: UserRecord) {
  if (user.session_key) storage.set('session_key', user.session_key)
  useUserStore().SET_USERINFO(user)
  storage.set('token', user.phone_user_id || user.token || null)
  storage.set('set_session_key_time', formatTime(Date.now(), 4))
}
