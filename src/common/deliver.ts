import type { ApiName, ApiParams } from '@/api/catalog'
import { alert } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { pollUntil } from '@/utils/async'
import { ignoreApiError, isRefusal } from '@/utils/failure'
import { sameId } from '@/utils/loose'
import { requestByName } from './request'
import { hasToken } from './request/tokens'
import { isSameUser } from './session'

/** Whoever revokes a notice may wait for its end. */
const CHECK_MS = 250
const FIRST_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 60_000
const MOST_FAILURES = 10

interface Delivery {
  /** Whether the notice still holds; once it does not, it is given up without a word. */
  isWanted?: () => boolean
  /** Asks a user whose session has ended to sign in again, since the notice waits for that. */
  signInText?: string
}

const currentUser = () => storage.get('userinfo') ?? undefined

/** Be it by another of their accounts. A doctor's seat has a token but no user record. */
export function isSignedInAs(sender: ReturnType<typeof currentUser>) {
  const user = currentUser()
  return hasToken() && (sender && user ? sameId(sender.id, user.id) || isSameUser(sender, user) : sender === user)
}

/**
 * Sends a notice that must arrive, with growing pauses between its tries, and resolves with whether it has: if not, tell the
 * user. The server may get it twice. It waits for its own sender while nobody or somebody else is signed in.
 */
export async function deliver<N extends ApiName>(
  name: N,
  params: ApiParams<N>,
  { isWanted = () => true, signInText }: Delivery = {},
) {
  const sender = currentUser()
  let failures = 0
  while (isWanted()) {
    if (isSignedInAs(sender)) {
      try {
        // Silent, but not by `noMessage`: a session that has expired must end, or nobody would sign in again.
        await requestByName(name, { ...(params as object), noMessageFor: ['refused', 'dropped'] })
        return true
      } catch (error) {
        ignoreApiError(error)
        if (isRefusal(error) || ++failures === MOST_FAILURES) break
      }
    }
    if (signInText && !isSignedInAs(sender)) {
      void alert({ content: signInText })
      signInText = undefined
    }
    const pause = Math.min(FIRST_PAUSE_MS * 2 ** failures, LONGEST_PAUSE_MS)
    await pollUntil(() => !isWanted(), { tries: pause / CHECK_MS, everyMs: CHECK_MS })
  }
  return false
}
