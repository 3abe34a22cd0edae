import { reactive, ref, toRef } from 'vue'
import type { SmsCodeRequest } from '@/api/types/auth'
import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { toast, toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { ignoreApiError } from '@/utils/failure'
import { useBusy } from './useBusy'
import { useCountdown } from './useCountdown'

const RESEND_SECONDS = 60

interface SmsCodeOptions {
  /** The text of an overlay during the request. */
  loading?: string
  /** Gives the text of a further toast, shown after the standard failure message. */
  describeFailure?: (error: unknown) => string
}

/** Sends SMS codes, a minute apart. `send` resolves with whether one went out. */
export function useSmsCode({ loading, describeFailure }: SmsCodeOptions = {}) {
  const requestId = ref<Id>('')
  const countdown = useCountdown()
  const busy = useBusy()

  async function request(params: SmsCodeRequest) {
    const ask = () => apiRequest('getSmsCode', params)
    try {
      const { data } = await (loading ? withLoading(ask, loading) : ask())
      requestId.value = data?.id ?? ''
      countdown.start(RESEND_SECONDS)
      toastSuccess('验证码已发送')
      return true
    } catch (error) {
      ignoreApiError(error)
      if (describeFailure) toast(describeFailure(error))
      return false
    }
  }

  const send = async (params: SmsCodeRequest) => !countdown.left && Boolean(await busy.run(() => request(params)))

  return reactive({ secondsLeft: toRef(countdown, 'left'), requestId, send })
}
