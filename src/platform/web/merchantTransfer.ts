/*
 * Rejects a transfer request with an `unavailable` `DeviceError` that points to the app.
 */
import type { MerchantTransferService } from '../device/merchantTransfer'
import { unavailable } from './unavailable'

export const merchantTransfer: MerchantTransferService = { requestMerchantTransfer: unavailable('微信收款') }
