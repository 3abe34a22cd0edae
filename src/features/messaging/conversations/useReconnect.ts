import { waitForIm } from '@/common/imSession'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { toast, toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { asRecord, firstText } from '@/utils/loose'

/** Asks for fresh IM credentials, with which the request function signs in, and tells the user how that ends. */
export function useReconnect() {
  const reconnecting = useBusy()

  async function reconnect() {
    try {
      await apiRequest('wukongRefreshToken')
      if (await waitForIm()) toastSuccess('连接成功')
      else toast('连接超时，请重试')
    } catch (error) {
      toast(firstText(asRecord(error).message, '连接失败，请重试'))
    }
  }

  return { reconnecting, reconnect: () => reconnecting.run(() => withLoading(reconnect, '连接中...')) }
}
