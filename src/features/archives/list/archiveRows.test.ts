/*
 * Pins down which buttons an archive offers, how its review time reads and how a payment splits.
 * Each archive in the table goes through both `staffActions` and `doctorActions`, and the labels
 * are compared as one string, so their order counts too.
 */
import { expect, it } from 'vitest'
import type { ArchiveRecord } from '@/api/types/archive'
import { doctorActions, paymentParts, reviewTimeText, staffActions, type RowAction } from './archiveRows'

const quotes = [{ quote_id: 1, num: 1 }]
/**
 * Puts a disabled button in parentheses, as in "(下单) 修改 复制". `main` is not compared.
 */
const labels = (actions: RowAction[]) => actions.map(({ label, inert }) => (inert ? `(${label})` : label)).join(' ')

it.each<[Partial<ArchiveRecord>, string, string]>([
  [{ status: 'approved', quotes }, '下单 详情 修改 复制', '详情'],
  [{ status: 'approved', quotes, send_customer_time: '2025-03-01' }, '下单 详情 复制', '详情'],
  [{ status: 'approved', quotes: null, send_customer_time: '2025-03-01' }, '(下单) 详情 复制', '详情'],
  [{ status: 'pending', quotes }, '(下单) 修改 复制', '审核'],
  [{ status: 'rejected', send_customer_time: '2025-03-01' }, '修改 删除', '再次审核 删除'],
  [{ status: 'draft' }, '修改 删除', '详情 删除'],
])('offers its actions for %j', (fields, forStaff, forDoctors) => {
  const archive = { id: 1, ...fields }
  expect([labels(staffActions(archive)), labels(doctorActions(archive))]).toEqual([forStaff, forDoctors])
})

it.each([
  ['2025-03-01T20:30:05Z', '2025.03.02 04.30.05'],
  ['2025-03-01T15:59:59Z', '2025.03.01 23.59.59'],
  ['0001-01-01T00:00:00Z', ''],
  ['', ''],
])('shows the review time "%s" in Beijing time', (review_time, text) => {
  expect(reviewTimeText({ id: 1, review_time })).toBe(text)
})

// Plain `128.8 - 20` gives 108.80000000000001 in floating point, which `toEqual` would reject.
it('works out the rest after a deposit exactly', () => {
  expect(paymentParts({ id: 1, pay_method: 'intention_deposit', price: 128.8, deposit: 20 })).toEqual([
    ['意向金', 20],
    [' + 货到付款', 108.8],
  ])
})
