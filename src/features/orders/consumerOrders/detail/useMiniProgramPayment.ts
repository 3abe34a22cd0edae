/*
 * Opens the mini program on an order's payment page and hands a WeChat task what it needs
 * afterwards: a lookup that asks the server whether the order is settled, and the order's reload.
 * Both callbacks belong to the caller, so no order data is kept here.
 */
import { reactive, toRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { useWechatTask } from '@/features/orders/wechatTask/useWechatTask'
import { findPayment } from '@/features/orders/payment/pay'
import { launchLiveStreamingMiniProgram } from '@/features/sharing/miniProgram/launch'
import { buildMallOrderPayPath } from '@/features/sharing/miniProgram/paths'
import { DeviceError } from '@/platform/device/DeviceError'
import { toast } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'

interface Order {
  id: string
  /** Whether the server asks for no payment any more. */
  isSettled: () => Promise<boolean>
  reload: () => Promise<unknown>
}

/** The mini program takes the payment and reports nothing, so only the server knows of it. */
export function useMiniProgramPayment({ id, isSettled, reload }: Order) {
  const busy = useBusy()
  const wechatTask = useWechatTask(() => findPayment(isSettled), reload)

  async function payMallOrder() {
    // After an earlier launch the payment may have gone through unseen, so a lookup comes first; a
    // settled order is reloaded instead of opening the mini program again.
    if (wechatTask.state !== 'none' && (await whileHere(findPayment(isSettled, 1)))) return reload()
    // Set before the launch, and not taken back in the catch, so that the next tap starts with the
    // lookup above.
    wechatTask.become('open')
    try {
      await launchLiveStreamingMiniProgram(buildMallOrderPayPath(id))
    } catch (error) {
      if (DeviceError.from(error).cancelled) toast('取消支付')
    }
  }

  return reactive({ active: toRef(busy, 'active'), start: () => busy.run(payMallOrder) })
}
