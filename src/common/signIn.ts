import { storage } from '@/platform/storage'
import { createLogger } from '@/utils/logger'

export const isSignedIn = () => Boolean(storage.get('token'))

/** `isSignedIn` as a promise, for flows that start with a sign-in check. */
export const wxLogin = () => (isSignedIn() ? Promise.resolve(true) : Promise.reject('needLogin'))

/** Remembers the page to come back to after the WeChat binding. */
export function saveWxBindReturnUrl(path?: string | null) {
  try {
    if (path?.trim()) storage.set('wx_bind_return_url', path.trim())
  } catch (error) {
    createLogger('signIn').warn('return path not stored', error)
  }
}
