/*
 * Compares amount rows as one string, labels and values run together and rows parted by a bar, so
 * that wording, figures and order are checked at once.
 */
import { expect, it } from 'vitest'
import type { MedicineOrderRecord } from '@/api/types/order'
import { orderAmounts, previewAmounts, type AmountRow } from './amounts'

const text = (rows: AmountRow[]) => rows.map(({ label, value }) => label + value).join('|')
/**
 * 20 online and 80 on delivery make up the 100; the cases below override single fields.
 */
const order = { total_price: 100, amount: 100, online_pay_amount: 20, cash_on_delivery_amount: 80 }

// Plain addition of 0.1 and 0.2 gives 0.30000000000000004, so ￥0.3 proves exact arithmetic. A
// preview without a shipping charge shows ￥0, not free shipping.
it('adds the discount back exactly, and words free shipping by page', () => {
  const tiny = { total_price: 0.1, premium_reduce_price: 0.2, shipping_charges: 0, total_num: 2 }
  expect(text(previewAmounts(tiny).costs)).toBe('商品总数2件|销售价￥0.3|运 费：免运费|优 惠：- 0.2|总 额：￥0.1')
  expect(text(previewAmounts({ total_price: 5 }).costs)).toBe('商品总数0件|销售价￥5|运 费：￥0|优 惠：无|总 额：￥5')
  expect(text(orderAmounts(tiny).costs)).toContain('运 费：包邮')
})

// 94 counts as fully online because it equals `amount`, although the total is still 100.
it.each([
  [{ online_pay_amount: 100 }, '应 付：￥100'],
  [{ online_pay_amount: 94, amount: 94 }, '应 付：￥94'],
  [{}, '预 付：￥20|货到付款：￥80'],
  [{ online_pay_amount: undefined }, '货到付款：￥80'],
])('previews %j as %s', (fields, rows) => expect(text(previewAmounts({ ...order, ...fields }).payments)).toBe(rows))

// With a deposit, status 2 shows the whole 100 as prepaid and status 6 only the 20.
it.each<[MedicineOrderRecord['pay_method'], number, string]>([
  ['online', 1, '应 付：￥20'],
  ['online', 2, '已 付：￥20'],
  ['online', 3, '已 付：￥20|已退款：全部'],
  ['deposit', 1, '预 付：￥20|货到付款：￥80'],
  ['deposit', 6, '已预付：￥20|货到付款：￥80'],
  ['deposit', 2, '已预付：￥100|货到付款：￥80'],
  ['intention_deposit', 5, '意向金：￥20|货到付款：￥80'],
  ['intention_deposit', 6, '已付意向金：￥20|货到付款：￥80'],
  ['cod', 1, '货到付款：80'],
  ['cod', 4, '已退款：部份'],
])('shows %s with pay status %i as %s', (pay_method, pay_status, rows) => {
  expect(text(orderAmounts({ ...order, pay_method, pay_status }).payments)).toBe(rows)
})
