import { watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { MyPharmaciesParams, PharmacyRecord } from '@/api/types/pharmacy'
import type { UserRecord } from '@/api/types/user'
import { storage } from '@/platform/storage'
import { useRootStore } from '@/store'
import { useUserStore } from '@/store/user'
import { createLatest, ignore } from '@/utils/async'
import { createLogger } from '@/utils/logger'
import { asList, firstText, isRecord, sameId } from '@/utils/loose'
import { apiRequest } from './request'
import { hasToken } from './request/tokens'

/** Who set the pharmacy; it only appears in the log. */
export type PharmacySource = 'manual' | 'cache' | 'default' | 'first-store' | 'modal-single' | 'modal-confirm'

const trace = createLogger('💊 药店ID')
const log = createLogger('pharmacyStorage')

const isApproved = (pharmacy: PharmacyRecord) => pharmacy.status === 'approved'

export async function fetchApprovedPharmacies(filter: Pick<MyPharmaciesParams, 'type'> = {}) {
  const { data } = await apiRequest('getMeStore', { page: 1, page_size: 999, with_setting: true, ...filter })
  return asList(data).filter(isApproved)
}

export async function fetchDefaultPharmacyId() {
  const { data } = await apiRequest('getDefaultPharmacy')
  return data?.id || undefined
}

/** The current pharmacy, or an empty record. In a computed value or a template it follows every switch. */
export const currentPharmacy = () => useRootStore().activeDrugStore

/** An earlier version of the app may have stored only the id. */
export const getCurrentPharmacyId = (): Id =>
  [currentPharmacy().id, storage.get('drugStoreId')].find((id) => firstText(id)) ?? ''

/**
 * As long as the calling page or component lives, it hears of another current pharmacy, wherever that was chosen. A
 * sign-out, which leaves none, is no switch.
 */
export const onPharmacySwitch = (task: () => unknown) =>
  watch(
    () => currentPharmacy().id,
    (id) => id && task(),
  )

/**
 * The one writer: the stored record, the stored id (which requests carry) and the store change together. The user's roles in
 * another pharmacy follow; whoever needs them at once waits for `refreshUserInfoForPharmacy`.
 */
export function setCurrentPharmacy<Pharmacy extends Partial<PharmacyRecord>>(
  pharmacy: Pharmacy | null | undefined,
  source: PharmacySource = 'manual',
) {
  if (!pharmacy?.id) return null
  const changed = !sameId(pharmacy.id, getCurrentPharmacyId())
  storage.set('drugStore', pharmacy)
  storage.set('drugStoreId', pharmacy.id)
  useRootStore().SET_DRUGSTORE(pharmacy)
  if (changed) {
    trace.warn(`已设置 source=${source} id=${pharmacy.id} name=${pharmacy.name ?? ''}`)
    if (hasToken()) void refreshUserInfoForPharmacy(pharmacy)
  }
  return pharmacy
}

/** Among the approved pharmacies, stores the current one, else the default, else the first. */
export function pickApprovedPharmacy(pharmacies: readonly PharmacyRecord[], defaultId?: Id | null) {
  const approved = pharmacies.filter(isApproved)
  const withId = (id: unknown) => approved.find((pharmacy) => sameId(pharmacy.id, id))
  return (
    setCurrentPharmacy(withId(getCurrentPharmacyId()), 'cache') ??
    setCurrentPharmacy(withId(defaultId), 'default') ??
    setCurrentPharmacy(approved[0], 'first-store')
  )
}

/** Commits an answer of `getUserInfo` over the stored user. */
export function mergeUserInfo(answer: UserRecord | null | undefined) {
  const user = { ...storage.get('userinfo'), ...answer }
  // A single role may come bare, and none as null.
  if (answer?.roles !== undefined) user.roles = [answer.roles || []].flat()
  useUserStore().SET_USERINFO(user)
  return user
}

const refreshes = createLatest()
let pending: { id: string; result: Promise<UserRecord | null> } | undefined

async function refreshRoles(id: string) {
  const isLatest = refreshes.begin()
  try {
    const { data } = await apiRequest('getUserInfo', { _requestHeaders: { pharmacyid: id } })
    // A newer refresh has started, so these roles may be those of a pharmacy that the user has left.
    if (!isLatest()) return null

    const user = mergeUserInfo(data)
    trace.warn(`roles已更新 pharmacyId=${id} roles=${JSON.stringify(user.roles)}`)
    return user
  } catch (error) {
    log.warn('refreshUserInfoForPharmacy', error)
    return null
  } finally {
    if (isLatest()) pending = undefined
  }
}

/** Loads the user's roles in a pharmacy, by default the current one. Gives null when that fails or is overtaken. */
export function refreshUserInfoForPharmacy(pharmacy?: Partial<PharmacyRecord> | Id | null): Promise<UserRecord | null> {
  const id = firstText(isRecord(pharmacy) ? pharmacy.id : pharmacy, getCurrentPharmacyId())
  if (!id) return Promise.resolve(null)
  if (pending?.id !== id) pending = { id, result: refreshRoles(id) }
  return pending.result
}

/** Chooses the new account's pharmacy and loads its roles; never rejects. */
export async function refreshUserInfoAfterAccountSwitch(): Promise<UserRecord | null> {
  try {
    const [approved, defaultId] = await Promise.all([fetchApprovedPharmacies(), fetchDefaultPharmacyId().catch(ignore)])
    const pharmacy = pickApprovedPharmacy(approved, defaultId)
    const user = await refreshUserInfoForPharmacy(pharmacy)
    if (user) return user
  } catch (error) {
    log.warn('refreshUserInfoAfterAccountSwitch', error)
  }

  try {
    return mergeUserInfo((await apiRequest('getUserInfo')).data)
  } catch (error) {
    log.warn('refreshUserInfoAfterAccountSwitch fallback', error)
    return null
  }
}
