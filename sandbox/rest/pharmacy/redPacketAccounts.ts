import { randomUUID } from 'node:crypto'
import type { TeamKey } from '@/api/types/backOffice'
import { asNumber, asText } from '@/utils/loose'
import { notFound, refuse } from '../../core/answers'
import { control } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import type { User } from '../../seed/account/users'
import { prepareTransfer } from '../orders/transfers'
import { requireStaffOf } from '../trainees/access'
import { teamOf } from './teams'

const FEE_PERCENT = 0.6
const TEST_UNDER_WAY = 401105

/** The merchant account whose transfers can be tested. */
export const MERCHANT_ID = 7001

const afterFee = (fen: number) => Math.round(fen * (1 - FEE_PERCENT / 100))
const accountOf = (key: TeamKey, user: User) => teamOf(key, user).account ?? refuse('未开通平台账户')

/** Each books its recharge once that is paid. */
const unpaid = defineState((): (() => void)[] => [])

on('getAmountOverview', ({ params, user }) => accountOf(params, user))

on('getRedPacketMchData', ({ params, user }) => {
  accountOf(params, user)
  return { handling_fee_percentage: FEE_PERCENT, amount: afterFee(asNumber(params.amount)) }
})

on('rechargePacketMch', ({ params, user }) => {
  const account = accountOf(params, user)
  const amount = asNumber(params.amount)
  if (!Number.isInteger(amount) || amount <= 0) refuse('充值金额有误')
  unpaid().push(() => (account.unconfirm_amount += afterFee(amount)))
  return params.pay_method === 'yop_wechat_link'
    ? { url: `https://pay.invalid/wechat/${randomUUID()}` }
    : { pre_pay_tn: `alipays://platformapi/startapp?order=${randomUUID()}` }
})

export const payRecharge = control(
  'pay-recharge',
  'Pay the newest recharge of a red-packet account, which then awaits entry',
  {},
  () => {
    const book = unpaid().pop()
    book?.()
    return Boolean(book)
  },
)

const transferTest = defineState(() => ({ status: 'untested', test_failed_reason: '' }))

function testOf({ pharmacy_id, id }: { pharmacy_id: unknown; id: unknown }, user: User) {
  requireStaffOf(user, pharmacy_id)
  return asText(id) === String(MERCHANT_ID) ? transferTest() : notFound('商户不存在')
}

on('testRedPacketMch', ({ params, user }) => {
  const test = testOf(params, user)
  if (test.status === 'testing') refuse('测试进行中', { code: TEST_UNDER_WAY })
  test.status = 'untested'
  return prepareTransfer(() => (test.status = 'testing'))
})

on('getRedPacketMchDetail', ({ params, user }) => testOf(params, user))

export const endTransferTest = control(
  'end-transfer-test',
  'End the test of merchant transfers: it passes, or with a reason it fails',
  { reason: '' },
  ({ reason = '' }: { reason?: string }) =>
    void Object.assign(transferTest(), { status: reason ? 'failed' : 'passed', test_failed_reason: reason }),
)
