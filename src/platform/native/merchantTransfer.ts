import { asRecord, asText } from '@/utils/loose'
import { DeviceError } from '../device/DeviceError'
import type { MerchantTransferService, TransferOrder } from '../device/merchantTransfer'

declare global {
  /** The plugin adds its one call to the framework's object. */
  interface Uni {
    requestMerchantTransfer(options: TransferOrder & { success(): void; fail(failure: unknown): void }): void
  }
}

function toError(failure: unknown) {
  const { result, errMsg } = asRecord(failure)
  return new DeviceError(result === 'cancel' ? 'cancel' : asText(errMsg))
}

export const merchantTransfer: MerchantTransferService = {
  requestMerchantTransfer: (order) =>
    new Promise((resolve, reject) => {
      try {
        // The compiler wires the plugin up only where the call is written out like this, never through an alias.
        uni.requestMerchantTransfer({ ...order, success: resolve, fail: (failure) => reject(toError(failure)) })
      } catch (error) {
        reject(new DeviceError(DeviceError.from(error).message, 'unavailable'))
      }
    }),
}
