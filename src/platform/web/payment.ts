import type { PaymentService } from '../device/payment'
import { unavailable } from './unavailable'

export const payment: PaymentService = { request: unavailable('微信支付') }
