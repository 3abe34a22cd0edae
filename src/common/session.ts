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

/** Forgets what the account was working on. The order targets hold a customer's address, ID number and health data. */
export function resetAccountState() {
  useRootStore().SET_DRUGSTORE({})
  useCartStore().$reset()
  Object.values(orderTargetStores).forEach((useStore) => useStore().reset())
}

/**
 * The one teardown behind every sign-out and every switch of backend or environment.
 * Store and storage are empty when it returns; the promise settles when the IM session has closed.
 */
export function endSession({ keep = [] }: { keep?: readonly StorageKey[] } = {}): Promise<void> {
  const imClosed = useWukongImStore().destroy().catch(ignore)
  useUserStore().SET_USERINFO(null)
  useUserStore().SET_GROUPID(null)
  resetAccountState()
  storage.clear({ keep })
  useVideoProgressStore().$reset()
  return imClosed
}

let signingOut = false

/** Signs the user out because the server or the clock says so; several refused calls make one sign-out. */
export function forceLogout() {
  if (signingOut) return
  signingOut = true
  void endSession({ keep: ['apiHeader'] })
  void reLaunch(LOGIN_PATH).then(() => (signingOut = false))
}
