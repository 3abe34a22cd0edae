import { ignore } from '@/utils/async'
import { splitAddress } from '@/utils/url'
import { owner } from './owner'
import { handOver } from './sheet'

const ORDER_PAGE = 'pages/order/civilianOrderDetail'

async function payOrder(id = '') {
  const bill: object = await (await fetch(`/sandbox/mall-bills/${id}`)).json()
  await handOver('miniProgram.pay', '小程序支付', bill)
  await fetch('/sandbox/pay-mall-order', { method: 'POST', body: JSON.stringify({ id }) })
}

/** The mini program's order page takes the payment while the app is in the background, and tells the app nothing. */
export function runMiniProgram(address: string) {
  const { path, query } = splitAddress(address)
  if (!path.endsWith(ORDER_PAGE)) return
  owner.leaveApp()
  void payOrder(query.id).catch(ignore).finally(owner.returnToApp)
}
