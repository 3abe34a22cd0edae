/*
 * Carries the session and the work in progress across a restart of the app. Before the restart,
 * one storage entry receives the listed storage values together with the current pharmacy, the
 * cart and the order targets. At launch that entry is taken out and, if fresh enough, written
 * back: storage first, then the stores. The order matters, because a store reset afterwards builds
 * its state anew and can then read the restored values. Failures are logged and not passed on.
 */
import type { PharmacyRecord } from '@/api/types/pharmacy'
import { storage } from '@/platform/storage'
import type { StorageKey, StoredValue } from '@/platform/storageKeys'
import { useCartStore } from '@/store/cart'
import { orderTargetStores, type OrderTarget, type OrderTargetModule } from '@/store/orderTargets'
import { useUserStore } from '@/store/user'
import { useVideoProgressStore } from '@/store/videoProgress'
import { createLogger } from '@/utils/logger'
import { asRecord, isPresent, isRecord } from '@/utils/loose'
import { currentPharmacy, setCurrentPharmacy } from './pharmacyStorage'

/**
 * Ten minutes: a snapshot exactly that old is still applied, one of 600,001 ms is dropped.
 */
const MAX_AGE_MS = 600_000
const log = createLogger('appRestartPersist')

/**
 * Adding a key here is enough to have it both saved and restored, since the restore loops over
 * whatever the snapshot holds.
 */
export const restartPersistKeys = [
  'service_login',
  'userinfo',
  'token',
  'Authorization',
  'AuthorizationExpiry',
  'group_id',
  'wukong_im_uid',
  'wukong_im_token',
  'wechat_user_id',
  'drugStore',
  'drugStoreId',
  'corp_id',
  'apiHeader',
  'env_systeam',
  'videoProgressMap',
  'errorReportMap',
  'set_session_key_time',
] as const satisfies StorageKey[]

const targetModules = Object.keys(orderTargetStores) as OrderTargetModule[]

type StoreState = Partial<Record<OrderTargetModule, { target?: Partial<OrderTarget> }>> & {
  activeDrugStore?: Partial<PharmacyRecord>
  cart?: { cartList?: unknown[] }
}

type RestartSnapshot = {
  at: number
  reason: string
  storage: Partial<Record<StorageKey, unknown>>
  storeState: StoreState
}

/** Writes down the session and the work in progress just before the app restarts itself. Never throws. */
export function saveRestartSnapshot(reason: 'wgt' | 'apk' | 'app_restart' = 'app_restart') {
  try {
    // Keys without a value are left out, so the restore leaves them as they are instead of writing
    // null.
    const values = restartPersistKeys.map((key) => [key, storage.get(key)]).filter(([, value]) => isPresent(value))
    const snapshot: RestartSnapshot = {
      at: Date.now(),
      reason,
      storage: Object.fromEntries(values),
      storeState: captureStore(),
    }
    storage.set('_app_restart_snapshot', snapshot)
  } catch (error) {
    log.warn('snapshot failed', error)
  }
}

/** Applies a fresh snapshot at launch and removes it in any case. Returns whether one was applied; never throws. */
export function restoreRestartSnapshot(): boolean {
  try {
    const snapshot = storage.take('_app_restart_snapshot')
    // A missing or malformed snapshot has no numeric time and ends here as well.
    if (typeof snapshot?.at !== 'number' || Date.now() - snapshot.at > MAX_AGE_MS) return false
    restoreStorage(asRecord(snapshot.storage))
    restoreStore(asRecord(snapshot.storeState))
    // True means that a fresh snapshot was found; single keys or stores may still have failed,
    // which only the log tells.
    return true
  } catch (error) {
    log.warn('restore failed', error)
    return false
  }
}

function captureStore(): StoreState {
  return {
    activeDrugStore: currentPharmacy(),
    cart: { cartList: useCartStore().cartList },
    ...Object.fromEntries(targetModules.map((name) => [name, { target: orderTargetStores[name]().target }])),
  }
}

function restoreStorage(values: Record<string, unknown>) {
  for (const [key, value] of Object.entries(values)) {
    try {
      // An empty text is skipped too, so it cannot overwrite what storage holds. The inner try
      // lets the remaining keys go on after one has failed.
      if (isPresent(value) && value !== '') storage.set(key as StorageKey, value as StoredValue<StorageKey>)
    } catch (error) {
      log.warn('setStorage failed', key, error)
    }
  }
}

function restoreStore(state: StoreState) {
  const { activeDrugStore, cart } = state
  try {
    if (isRecord(activeDrugStore)) setCurrentPharmacy(activeDrugStore)
    useUserStore().$reset()
    if (cart?.cartList) useCartStore().SET_CART(cart.cartList)
    // A module that the snapshot lacks gets an empty target.
    for (const name of targetModules) orderTargetStores[name]().SET_TARGET(state[name]?.target ?? {})
    useVideoProgressStore().$reset()
  } catch (error) {
    log.warn('store not restored', error)
  }
}
