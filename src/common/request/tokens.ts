import type { ApiDefinition } from '@/api/entry'
import type { AuthTokens } from '@/api/types/common'
import { storage } from '@/platform/storage'
import { ignore } from '@/utils/async'
import { isPresent } from '@/utils/loose'
import { getImSocketUrl } from '../environments'
import { sessionHooks } from './hooks'

/** Stores the tokens of an answer and signs in to IM when it has credentials; a failed IM sign-in is swallowed. */
export async function saveAuthTokens(data?: AuthTokens | null) {
  const { token, expires_at, im_uid, im_token } = data ?? {}
  if (isPresent(token) && token !== storage.get('Authorization')) {
    // It may be another account's, and an answer need not bring the rest.
    storage.remove('AuthorizationExpiry', 'wukong_im_uid', 'wukong_im_token')
    storage.set('Authorization', token)
  }
  if (isPresent(expires_at)) storage.set('AuthorizationExpiry', String(Date.now() + Number(expires_at)))
  if (!isPresent(im_uid) || !isPresent(im_token)) return

  const uid = String(im_uid)
  storage.set('wukong_im_uid', uid)
  storage.set('wukong_im_token', im_token)

  const addr = getImSocketUrl()
  if (addr && uid && im_token) await sessionHooks.signInToIm?.({ addr, uid, token: im_token }).catch(ignore)
}

export const hasToken = () => Boolean(storage.get('Authorization') ?? storage.get('token'))

export const isSigned = (entry: ApiDefinition) => Boolean(entry.requireAuth || entry.isAuth) && hasToken()

let accountsLeft = 0

/** Whatever the server still answers to the account's calls is dropped from now on. */
export function disownOpenCalls() {
  accountsLeft++
}

/** The function that it returns tells whether the account that makes the call now has signed out since. */
export function watchAccount(entry: ApiDefinition) {
  const signed = isSigned(entry)
  const before = accountsLeft
  return () => signed && accountsLeft !== before
}
