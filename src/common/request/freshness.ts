import { apiCatalog } from '@/api/catalog'
import type { ApiDefinition } from '@/api/entry'
import { isOk, sendHttp } from '@/platform/http'
import { storage } from '@/platform/storage'
import { ApiError } from '@/utils/failure'
import { asRecord } from '@/utils/loose'
import { readAnswer } from './answer'
import { sessionHooks } from './hooks'
import { prepareRequest } from './prepare'
import { hasToken, isSigned, saveAuthTokens, watchAccount } from './tokens'

const LAST_HOUR_MS = 3_600_000

let renewal: Promise<void> | undefined

/**
 * Runs a call, depending on the token's age if it is a signed one. An expired token has the user sign in again; in its last
 * hour it is renewed first.
 */
export async function whenFresh<T>(entry: ApiDefinition, run: (accountHasLeft: () => boolean) => Promise<T>) {
  const left = isSigned(entry) ? Number(storage.get('AuthorizationExpiry')) - Date.now() : NaN
  if (left < 0) sessionHooks.forceLogout?.()
  const accountHasLeft = watchAccount(entry)
  if (left >= 0 && left < LAST_HOUR_MS) {
    renewal ??= refreshAuthToken().finally(() => (renewal = undefined))
    await renewal
  }
  return run(accountHasLeft)
}

/** Renews the bearer token. The server has no such endpoint today; a catalogue entry `authRefresh` switches this on. */
export async function refreshAuthToken() {
  const entry = (apiCatalog as Record<string, ApiDefinition>).authRefresh
  if (!entry || !hasToken()) return

  const { status, body, msg } = readAnswer(await sendHttp(prepareRequest({ name: 'authRefresh', entry, params: {} })))
  const tokens = asRecord(body?.data)
  if (isOk(status) && (tokens.token || tokens.expires_at || tokens.im_token)) return saveAuthTokens(tokens)
  if (status === 401) sessionHooks.forceLogout?.()
  throw new ApiError(msg || '刷新 token 失败')
}
