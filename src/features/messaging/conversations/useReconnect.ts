import { waitForIm } from '@/common/imSession'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { toast, toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { asRecord, firstText } from '@/utils/loose'

const WAITING = '连接中...'

async function awaitConnection() {
  if (await withLoading(waitForIm, WAITING)) toastSuccess('连接成功')
  else toast('连接超时，请重试')
}

/** Asks for fresh IM credentials, with which the request function signs in, and tells the user how that ends. */
export function useReconnect() {
  const reconnecting = useBusy()

  const reconnect = () =>
    reconnecting.run(async () => {
      try {
        await withLoading(() => apiRequest('wukongRefreshToken'), WAITING)
        void awaitConnection()
      } catch (error) {
        toast(firstText(asRecord(error).message, '连接失败，请重试'))
      }
    })

  return { reconnecting, reconnect }
}
