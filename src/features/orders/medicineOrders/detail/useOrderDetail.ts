import { onMounted, ref } from 'vue'
import { apiRequest } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { useAppEvent } from '@/composables/useAppEvent'
import { useResource } from '@/composables/useResource'
import { emit } from '@/platform/events'

/** The order that a detail page shows, by its id or else its code, kept up with what other pages do to it. */
export function useOrderDetail({ id, code }: { id?: string; code?: string }) {
  const needsSignIn = ref(!isSignedIn())
  const resource = useResource(
    async () => {
      if (id) return (await apiRequest('getOrderDetail', { id })).data
      if (code) return (await apiRequest('getOrderDetailByCode', { code })).data
    },
    { immediate: false },
  )

  function start() {
    needsSignIn.value = !isSignedIn()
    if (!needsSignIn.value) void resource.load()
  }

  useAppEvent('loginUpdata', start)
  useAppEvent('refreshData', () => {
    const orderId = resource.data?.order_id
    if (!orderId) return
    void resource.load()
    emit('modifyOrder', orderId, 'updateOrder')
  })
  onMounted(start)

  return { resource, needsSignIn }
}
