/*
 * Loads the pharmacy's switches from two requests and maps them to the flags by which `shareMenu`
 * filters its entries.
 */
import type { Id } from '@/api/types/common'
import { tryRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import type { ShareFlags } from './shareMenus'

/** A flag that fails to load is off. */
export function useShareFlags(pharmacyId: () => Id | undefined) {
  async function fetchFlags(): Promise<ShareFlags> {
    const pharmacy_id = pharmacyId() ?? ''
    // The requests run side by side. When one yields nothing, its flags become undefined, which
    // `shareMenu` treats as switched off, while the other's still count.
    const [document, setting] = await Promise.all([
      tryRequest('liveDocumentEnabled', { pharmacy_id }),
      tryRequest('getLiveShareSetting', { pharmacy_id }),
    ])
    const { official_account: serviceAccount, mp_send_live: miniProgram } = setting?.data ?? {}
    return { document: document?.data?.enabled, serviceAccount, miniProgram }
  }
  return useResourceOnce(fetchFlags, { immediate: false })
}
