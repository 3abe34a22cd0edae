/*
 * Checks the pure rules of store orders together: the actions offered, the amounts shown, the
 * courier guessed from a tracking number, and the weights and volumes sent for shipping.
 */
import { expect, test } from 'vitest'
import type { MedicineOrderRecord } from '@/api/types/order'
import { storeActions, type OrderEntry } from './actions'
import { storeAmounts } from './amounts'
import { expressCompanyFromNumber, parcelsOf, weightVolumes } from './shipping'

/**
 * `STORE` shows the pharmacy's own buttons; `SALES_LOG` hides them and opens the confirmations
 * instead.
 */
const STORE = { onlyShare: false, handleRegion: true, fromSalesLog: false }
const SALES_LOG = { ...STORE, handleRegion: false, fromSalesLog: true }

// The server allows confirming for the customer in every row, so where that action is absent, the
// entry screen has withheld it. A reviewer gains nothing either unless the order comes from the
// sales log.
test.each<[status: number, delivery: number, OrderEntry, mayReview: boolean, string[]]>([
  [2, 1, STORE, false, ['cancel', 'confirm']],
  [3, 2, STORE, false, ['cancel', 'ship']],
  [3, 1, STORE, false, ['cancel']],
  [3, 4, STORE, false, []],
  [8, 3, STORE, false, []],
  [2, 1, { ...STORE, handleRegion: false }, true, []],
  [2, 1, { ...SALES_LOG, onlyShare: true }, true, ['share']],
  [2, 1, SALES_LOG, false, ['confirmForCustomer']],
  [2, 1, SALES_LOG, true, ['confirmForCustomer', 'confirm']],
])(
  'state %i, delivery %i, from %j, reviewer %j offers %j',
  (order_status, delivery_status, entry, mayReview, actions) => {
    expect(storeActions({ order_status, delivery_status, can_confirm_user_order: true }, entry, mayReview)).toEqual(
      actions,
    )
  },
)

const DEPOSIT = { online_pay_amount: 20, cash_on_delivery: true, cash_on_delivery_amount: 80 }
const CASH = { online_pay_amount: 0, cash_on_delivery: true }

// A deposit of 20 on an order of 100 reads as 20 paid until `pay_status` is 2, when the cash has
// come in and the whole 100 counts. `costs[1]` is the method of payment, as it follows the item
// count.
test.each<[MedicineOrderRecord, string]>([
  [{ online_pay_amount: 100, pay_status: 1 }, '全额预付 应 付：￥100'],
  [{ online_pay_amount: 100, pay_status: 3 }, '全额预付 已 付：￥100 已退款：全部'],
  [{ ...DEPOSIT, pay_status: 1 }, '预付金 + 货到付款 预 付：￥20 货到付款：￥80'],
  [{ ...DEPOSIT, pay_status: 6 }, '预付金 + 货到付款 已 付：￥20'],
  [{ ...DEPOSIT, pay_status: 2 }, '预付金 + 货到付款 已 付：￥100'],
  [{ ...DEPOSIT, pay_status: 4 }, '预付金 + 货到付款 已 付：￥20 已退款：部份'],
  [{ ...CASH, pay_status: 1 }, '货到付款 货到付款：￥100'],
  [{ ...CASH, pay_status: 2 }, '货到付款'],
])('an order of ￥100 with %j reads %j', (order, text) => {
  const { costs, payments } = storeAmounts({ amount: 100, ...order })
  expect([costs[1]?.value, ...payments.map(({ label, value }) => label + value)].join(' ')).toBe(text)
})

// ZTO1 must not be caught by the shorter ZT, and 1Z99 matches nothing because 99 is not at its
// start.
test.each([
  [' sf1402', '顺丰速运'],
  ['ZTO1', '中通快递'],
  ['ZT1', '中铁快运'],
  ['JDKY1', '京东快递'],
  ['7701', '中通国际'],
  ['1Z99', ''],
  ['', ''],
])('the number %j is of %j', (number, company) => expect(expressCompanyFromNumber(number)).toBe(company))

// One line with a package empties the suggested weight of both lines, not just its own.
test('weights start at 1 kg unless there is a package, and are sent in exact grams', () => {
  expect(parcelsOf([{ id: 1 }, { id: 2, is_set: true }]).map(({ weight }) => weight)).toEqual(['', ''])
  const typed = { quote_id: 2, title: '', weight: '1.15', volume: '0.002' }
  expect(weightVolumes([...parcelsOf([{ id: 1 }]), typed])).toEqual([
    { quote_id: 1, weight: 1000, volume: 0 },
    { quote_id: 2, weight: 1150, volume: 2000 },
  ])
})
