import { computed, onScopeDispose, reactive, ref } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { findPayment } from '@/features/orders/payment/pay'
import { launchLiveStreamingMiniProgram } from '@/features/sharing/miniProgram/launch'
import { buildMallOrderPayPath } from '@/features/sharing/miniProgram/paths'
import { DeviceError } from '@/platform/device/DeviceError'
import { toast } from '@/platform/feedback'
import { onAppResume } from '@/platform/page'

interface Order {
  id: string
  isPaid: () => Promise<boolean>
  reload: () => Promise<unknown>
}

/** The mini program takes the payment and reports nothing, so the server is asked when the user is back. */
export function useMiniProgramPayment({ id, isPaid, reload }: Order) {
  const launching = ref(false)
  const asking = useBusy()
  const active = computed(() => launching.value || asking.active)
  let handedOff = false

  async function start() {
    if (active.value) return
    launching.value = true
    handedOff = true
    try {
      await launchLiveStreamingMiniProgram(buildMallOrderPayPath(id))
    } catch (error) {
      handedOff = false
      if (DeviceError.from(error).cancelled) toast('取消支付')
    } finally {
      launching.value = false
    }
  }

  async function askServer() {
    await findPayment(isPaid)
    await reload()
  }

  /** The page's show and the app's resume come in either order; the first one asks. */
  function checkReturn() {
    if (!handedOff) return
    handedOff = false
    launching.value = false
    void asking.run(askServer)
  }

  onScopeDispose(onAppResume(checkReturn))
  return reactive({ active, start, checkReturn })
}
