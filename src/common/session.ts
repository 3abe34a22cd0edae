import { LOGIN_PATH, reLaunch } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import type { StorageKey } from '@/platform/storageKeys'
import { useRootStore } from '@/store'
import { useCartStore } from '@/store/cart'
import { orderTargetStores } from '@/store/orderTargets'
import { useUserStore } from '@/store/user'
import { useVideoProgressStore } from '@/store/videoProgress'
import { useWukongImStore } from '@/store/wukongIm'
import { ignore } from '@/utils/async'
import { disownOpenCalls, hasToken } from './request/tokens'

/** Forgets what the account was working on. The order targets hold a customer's address, ID number and health data. */
export function resetAccountState() {
  disownOpenCalls()
  useRootStore().SET_DRUGSTORE({})
  storage.remove('drugStore', 'drugStoreId', 'unanswered_orders')
  useCartStore().$reset()
  useVideoProgressStore().CLEAR_ALL_PROGRESS()
  Object.values(orderTargetStores).forEach((useStore) => useStore().reset())
}

/**
 * The one teardown behind every sign-out and every switch of backend or environment.
 * Store and storage are empty when it returns; the promise settles when the IM session has closed.
 */
export function endSession({ keep = [] }: { keep?: readonly StorageKey[] } = {}): Promise<void> {
  const imClosed = useWukongImStore().signOut().catch(ignore)
  useUserStore().SET_USERINFO(null)
  useUserStore().SET_GROUPID(null)
  resetAccountState()
  storage.clear({ keep })
  useVideoProgressStore().$reset()
  return imClosed
}

let departures = 0

/**
 * Runs a step of a sign-out. Signed calls that are refused meanwhile force no second sign-out, which would wipe the
 * keys that this one keeps and interrupt its navigation.
 */
export async function whileLeaving<T>(step: () => Promise<T>) {
  departures++
  try {
    return await step()
  } finally {
    departures--
  }
}

/** Ends the session and runs `leave`, which navigates away from the account's pages. */
export function leaveSession<T>(leave: () => Promise<T>, options?: Parameters<typeof endSession>[0]) {
  return whileLeaving(() => {
    void endSession(options)
    return leave()
  })
}

/** Signs the user out because the server or the clock says so; several refused calls make one sign-out. */
export function forceLogout() {
  if (departures) return
  // If nobody was signed in, keep the environment: a link may have chosen it, and the sign-in must happen there.
  const keep: StorageKey[] = hasToken() ? ['apiHeader'] : ['apiHeader', 'env_systeam']
  void leaveSession(() => reLaunch(LOGIN_PATH), { keep })
}
