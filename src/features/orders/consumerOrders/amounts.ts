/*
 * Turns the three amounts of an order into labelled price rows for display.
 */
import type { Amounts } from '@/features/orders/medicineOrders/amounts'
import { formatPriceYuan, type Fen } from '@/utils/money'

export interface MallAmounts {
  goodsAmount: Fen
  couponDiscount: Fen
  payableAmount: Fen
}

/**
 * A coupon of 0 gets no row; a positive one is shown with a minus sign in front.
 */
export const amountRows = ({ goodsAmount, couponDiscount, payableAmount }: MallAmounts): Amounts => ({
  costs: [
    { label: '商品金额', value: formatPriceYuan(goodsAmount) },
    ...(couponDiscount > 0 ? [{ label: '优惠券', value: `-${formatPriceYuan(couponDiscount)}` }] : []),
  ],
  payments: [{ label: '合计', value: formatPriceYuan(payableAmount) }],
})
