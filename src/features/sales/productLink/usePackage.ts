import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { useSignInFirst } from '@/features/account/session/useSignInFirst'
import { ApiError } from '@/utils/failure'

/** The package of a product link's page; without an id nothing is asked for. */
export function usePackage(id: Id | undefined, medicine_set_id?: Id) {
  const goods = useResource(
    async () => {
      const found = id ? (await apiRequest('comboDetail', { id, medicine_set_id })).data : undefined
      if (id && !found?.id) throw new ApiError('套餐缺少编号')
      return found
    },
    { immediate: false },
  )
  // A visitor signs in first, and must not read meanwhile that there is nothing.
  goods.loading = true
  return { goods, ...useSignInFirst(goods.load) }
}
