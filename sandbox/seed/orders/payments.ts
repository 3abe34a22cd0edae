import { randomUUID } from 'node:crypto'
import type { WechatPayParams } from '@/api/types/payment'
import type { RedPacketWithdrawTicket } from '@/api/types/withdrawal'
import { formatPriceYuan, type Fen } from '@/utils/money'
import { notFound } from '../../core/answers'
import { defineState } from '../../core/state'
import { web } from '../../core/web'
import type { Bill } from '../../device/bills'

/** `settle` runs once, when the user approves in WeChat; it may `refuse`. */
const openBills = defineState(() => new Map<string, { bill: Bill; settle: () => unknown }>())

function openBill(bill: Bill, settle: () => unknown) {
  const token = `wx${randomUUID().replaceAll('-', '')}`
  openBills().set(token, { bill, settle })
  return token
}

export const openPayment = (bill: Bill, onPaid: () => void): WechatPayParams => ({
  appid: 'wxsandbox',
  partnerid: '1900000001',
  prepay_id: openBill(bill, onPaid),
  package: 'Sign=WXPay',
  timestamp: String(Math.floor(Date.now() / 1000)),
  nonce_str: randomUUID(),
  pay_sign: 'SANDBOX',
})

/** What a withdrawal's handler answers; `onConfirmed` runs once the user has accepted the money. */
export function prepareTransfer(subject: string, amount: Fen, onConfirmed: () => unknown): RedPacketWithdrawTicket {
  const bill = { party: '栖禾健康', amount: formatPriceYuan(amount), subject }
  return { mch_id: '1900000109', appid: 'wx5a4d0000000000a1', package_info: openBill(bill, onConfirmed) }
}

// The stand-in for WeChat reads a bill, and reports the user's approval.
web.get('/sandbox/bills/:token', (context) => context.json(openBills().get(context.req.param('token'))?.bill ?? null))

web.post('/sandbox/bills/:token', (context) => {
  const token = context.req.param('token')
  const { settle } = openBills().get(token) ?? notFound('支付单不存在')
  openBills().delete(token)
  settle()
  return context.body(null, 204)
})
