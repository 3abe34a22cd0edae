import { ignore } from '@/utils/async'
import { splitAddress } from '@/utils/url'
import { paymentInWords, readBill } from './bills'
import { owner } from './owner'
import { handOver } from './sheet'

export const isOrderPage = (address: string) => splitAddress(address).path.endsWith('pages/order/civilianOrderDetail')

async function payOrder(id = '') {
  const bill = await readBill(`mall-bills/${id}`)
  await handOver('miniProgram.pay', { id, ...bill }, { title: '小程序支付', says: paymentInWords(bill) })
  await fetch(`/sandbox/mall-bills/${id}`, { method: 'POST' })
}

/** The mini program's order page takes the payment while the app is in the background, and tells the app nothing. */
export function runMiniProgram(address: string) {
  if (!isOrderPage(address)) return
  owner.leaveApp()
  void payOrder(splitAddress(address).query.id).catch(ignore).finally(owner.returnToApp)
}
