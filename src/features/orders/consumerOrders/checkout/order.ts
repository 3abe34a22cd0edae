/*
 * Holds the rules of the checkout as pure functions over a draft and the customer's form: what the
 * order costs, why it cannot be sent yet, and what is sent. As any field of the draft may be
 * missing, values are read through helpers with defaults, and pricing, checking and request share
 * these helpers so that they agree. The request names no amounts. Call orderRefusal before
 * orderRequest, which checks nothing itself.
 */
import type { AddressRecord } from '@/api/types/address'
import type { MallCoupon, MallOrderRequest } from '@/api/types/mallOrder'
import type { CivilianOrderDraft } from '@/api/types/mallProduct'
import { asNumber, firstText, isPresent } from '@/utils/loose'
import type { Fen } from '@/utils/money'
import { validationRules } from '@/utils/validationRules'
import type { MallAmounts } from '../amounts'

/** It comes from storage, where an older version may have left it. */
export type Draft = Partial<CivilianOrderDraft>

/** What the customer chooses and types on the page. */
export interface OrderForm {
  address?: AddressRecord
  pickupContact: { name: string; phone: string }
  coupon?: MallCoupon
  remark: string
}

/**
 * Exported because the checkout compares a refusal with it to decide whether to open the address
 * sheet.
 */
export const NO_ADDRESS = '请选择收货地址'

export const deliveryOf = (draft: Draft) => draft.delivery_by || 'dropshipping'

/**
 * Missing, unreadable or 0 becomes 1. A negative number is kept, so that draftRefusal can refuse
 * it.
 */
const quantityOf = (draft: Draft) => asNumber(draft.quantity) || 1

export function orderAmounts(draft: Draft, coupon?: MallCoupon): MallAmounts {
  // Both factors are held at 0 or above, or a negative price and a negative quantity would
  // multiply to a positive amount.
  const goodsAmount: Fen = Math.max(asNumber(draft.sale_price), 0) * Math.max(quantityOf(draft), 0)
  // Kept between 0 and the goods amount, so the payable amount cannot fall below 0: goods of 398
  // with a coupon of 500 give a discount of 398.
  const couponDiscount: Fen = Math.min(Math.max(asNumber(coupon?.discount_amount), 0), goodsAmount)
  return { goodsAmount, couponDiscount, payableAmount: goodsAmount - couponDiscount }
}

function contactRefusal({ name, phone }: OrderForm['pickupContact']) {
  if (!name.trim()) return '请输入收货人姓名'
  if (!phone.trim()) return '请输入收货人手机号'
  if (!validationRules.phone.validate(phone.trim())) return '请输入有效的11位手机号码'
}

function draftRefusal(draft: Draft) {
  if (asNumber(draft.product_id) <= 0) return '商品信息异常'
  // Null stands for a product without spec groups, where there is nothing to choose.
  if (draft.spec_detail_id !== null && asNumber(draft.spec_detail_id) <= 0) return '请选择商品规格'
  if (quantityOf(draft) <= 0) return '购买数量异常'
}

/**
 * Returns the first reason against sending, or undefined. Where and to whom comes before the draft
 * itself, so a missing address is reported even if the product is invalid too.
 */
export function orderRefusal(draft: Draft, form: OrderForm) {
  const delivery = deliveryOf(draft)
  if (delivery === 'dropshipping' && !form.address?.id) return NO_ADDRESS
  return (delivery === 'self_pickup' && contactRefusal(form.pickupContact)) || draftRefusal(draft)
}

export function orderRequest(
  draft: Draft,
  { address: chosen, pickupContact, coupon, remark }: OrderForm,
): MallOrderRequest {
  const delivery_by = deliveryOf(draft)
  // The defaults keep the fields strings when no address is chosen, as with a pickup, where they
  // are not used.
  const { name = '', phone = '', region = '', address = '' } = chosen ?? {}
  const item = {
    product_id: asNumber(draft.product_id),
    spec_detail_id: asNumber(draft.spec_detail_id) || undefined,
    quantity: quantityOf(draft),
  }
  return {
    pay_method: 'online_pay',
    delivery_by,
    ...(delivery_by === 'self_pickup' ? pickupContact : { name, phone, region, address }),
    comment: remark.trim(),
    items: [item],
    user_coupon_id: isPresent(coupon?.user_coupon_id) ? Number(coupon.user_coupon_id) : undefined,
    live_id: firstText(draft.live_id) || undefined,
  }
}
