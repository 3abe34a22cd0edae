import { storage } from '@/platform/storage'

export const isSignedIn = () => Boolean(storage.get('token'))

/** Whether a signed request may still be sent: the next one after the session's end opens the login page. */
export const hasSession = () => isSignedIn() && !(Number(storage.get('AuthorizationExpiry')) < Date.now())

/** `isSignedIn` as a promise, for flows that start with a sign-in check. */
export const wxLogin = () => (isSignedIn() ? Promise.resolve(true) : Promise.reject('needLogin'))

/** Remembers the page to come back to after the WeChat binding. */
export function saveWxBindReturnUrl(path?: string | null) {
  if (path?.trim()) storage.set('wx_bind_return_url', path.trim())
}
