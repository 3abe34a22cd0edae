import { DeviceError } from '@/platform/device/DeviceError'
import type { MerchantTransferService } from '@/platform/device/merchantTransfer'
import { handOver } from './sheet'

/** Session storage "sandbox-no-transfer" poses as a package without the plugin. */
export const merchantTransfer: MerchantTransferService = {
  async requestMerchantTransfer(order) {
    if (sessionStorage.getItem('sandbox-no-transfer')) throw new DeviceError('no plugin', 'unavailable')
    await handOver('merchantTransfer.request', '微信确认收款', order)
    await fetch('/sandbox/confirm-transfer', { method: 'POST', body: JSON.stringify({ package: order.package }) })
  },
}
