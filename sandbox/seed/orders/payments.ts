import { randomUUID } from 'node:crypto'
import type { WechatPayParams } from '@/api/types/payment'
import { notFound } from '../../core/answers'
import { control } from '../../core/controls'
import { defineState } from '../../core/state'

const openPayments = defineState(() => new Map<string, () => void>())

/**
 * Registers a payment with the stand-in for WeChat and gives the `wechat` record for the app: the app order info for
 * the method "app_wechat", else the in-page set. `onPaid` runs once when the user approves; it may `refuse`.
 */
export function openPayment(method: string, onPaid: () => void): WechatPayParams {
  const prepayId = `wx${randomUUID().replaceAll('-', '')}`
  openPayments().set(prepayId, onPaid)

  const signed = { timestamp: String(Math.floor(Date.now() / 1000)), nonce_str: randomUUID(), pay_sign: 'SANDBOX' }
  return method === 'app_wechat'
    ? { ...signed, appid: 'wxsandbox', partnerid: '1900000001', prepay_id: prepayId, package: 'Sign=WXPay' }
    : { ...signed, package: `prepay_id=${prepayId}`, sign_type: 'RSA' }
}

control(
  'settle-payment',
  'Report a WeChat payment as made (the payment sheet does this)',
  { prepayId: 'wx…' },
  ({ prepayId }: { prepayId: string }) => {
    const onPaid = openPayments().get(prepayId) ?? notFound('支付单不存在')
    openPayments().delete(prepayId)
    onPaid()
  },
)
