import type { UserRecord } from '@/api/types/user'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { formatTime } from '@/utils/date'
import { createLogger } from '@/utils/logger'

export const isSignedIn = () => Boolean(storage.get('token'))

/** `isSignedIn` as a promise, for flows that start with a sign-in check. */
export const wxLogin = () => (isSignedIn() ? Promise.resolve(true) : Promise.reject('needLogin'))

/** Makes the account of a verified phone number the signed-in user. */
export function storePhoneSignIn(user: UserRecord) {
  if (user.session_key) storage.set('session_key', user.session_key)
  useUserStore().SET_USERINFO(user)
  storage.set('token', user.phone_user_id || user.token || null)
  storage.set('set_session_key_time', formatTime(Date.now(), 4))
}

/** Remembers the page to come back to after the WeChat binding. */
export function saveWxBindReturnUrl(path?: string | null) {
  try {
    if (path?.trim()) storage.set('wx_bind_return_url', path.trim())
  } catch (error) {
    createLogger('signIn').warn('return path not stored', error)
  }
}
