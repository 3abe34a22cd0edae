import { reactive } from 'vue'
import type { Id } from '@/api/types/common'
import { tryRequest } from '@/common/request'
import { useLatest } from '@/composables/useLatest'
import type { ShareFlags } from './shareMenus'

/** A flag that fails to load is off. */
export function useShareFlags() {
  const flags = reactive<ShareFlags>({})
  const latest = useLatest()
  let loadingFor: Id | undefined

  async function load(pharmacy_id: Id) {
    if (loadingFor === pharmacy_id) return
    loadingFor = pharmacy_id
    const isLatest = latest.begin()
    const [document, setting] = await Promise.all([
      tryRequest('liveDocumentEnabled', { pharmacy_id }),
      tryRequest('getLiveShareSetting', { pharmacy_id }),
    ])
    if (!isLatest()) return
    loadingFor = undefined
    flags.document = document?.data?.enabled
    flags.serviceAccount = setting?.data?.official_account
    flags.miniProgram = setting?.data?.mp_send_live
  }

  function clear() {
    latest.cancel()
    loadingFor = undefined
    flags.document = flags.serviceAccount = flags.miniProgram = false
  }

  return { flags, load, clear }
}
