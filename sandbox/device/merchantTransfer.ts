/*
 * Plays a merchant transfer: the bill is looked up by the order's token and put into words on a
 * sheet.
 */
import { DeviceError } from '@/platform/device/DeviceError'
import type { MerchantTransferService } from '@/platform/device/merchantTransfer'
import { readBill, settleBill } from './bills'
import { handOver } from './sheet'

/** Session storage "sandbox-no-transfer" poses as a package without the plugin. */
export const merchantTransfer: MerchantTransferService = {
  async requestMerchantTransfer(order) {
    if (sessionStorage.getItem('sandbox-no-transfer')) throw new DeviceError('no plugin', 'unavailable')
    const token = order.package || 'none'
    const bill = await readBill(`bills/${token}`)
    const says = bill ? `${bill.party}转给您 ${bill.amount}，存入微信零钱\n${bill.subject}` : '微信查不到这笔转账。'
    await handOver('merchantTransfer.request', order, { title: '微信确认收款', says })
    // Failure and cancel make `handOver` throw, so this line is reached, and the bill settled,
    // only after “成功”.
    await settleBill(token)
  },
}
