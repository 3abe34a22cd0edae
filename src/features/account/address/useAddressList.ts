import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useResource } from '@/composables/useResource'
import { toPath } from '@/platform/navigation'
import { asList } from '@/utils/loose'
import type { Id } from '@/api/types/common'

/** Without an id, the form makes a new address. */
export const openAddressForm = (id?: Id) => toPath('/pages/mine/subPackages/address/edit', { id })

/** The customer's addresses, loaded again whenever one has been saved. */
export function useAddressList({ immediate = true } = {}) {
  const addresses = useResource(async () => asList((await apiRequest('userAddressList')).data), { immediate })
  useAppEvent('updata', addresses.load)
  return addresses
}
