import { waitForIm } from '@/common/imSession'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { hideLoading, showLoading, toast, toastSuccess } from '@/platform/feedback'
import { asRecord, firstText } from '@/utils/loose'

function endWith(show: typeof toast, text: string) {
  hideLoading()
  show(text)
}

async function awaitConnection() {
  if (await waitForIm()) endWith(toastSuccess, '连接成功')
  else endWith(toast, '连接超时，请重试')
}

/** Asks for fresh IM credentials, with which the request function signs in, and tells the user how that ends. */
export function useReconnect() {
  const reconnecting = useBusy()

  const reconnect = () =>
    reconnecting.run(async () => {
      showLoading('连接中...')
      try {
        await apiRequest('wukongRefreshToken')
        void awaitConnection()
      } catch (error) {
        endWith(toast, firstText(asRecord(error).message, '连接失败，请重试'))
      }
    })

  return { reconnecting, reconnect }
}
