/*
 * Handles the red-packet account of a team and the test of merchant transfers. A recharge takes
 * two steps: the call stores it as unpaid, and the `payRecharge` control later credits the account
 * and removes it. The test is a single shared state: it becomes `testing` when the callback of the
 * prepared transfer runs, and a second control ends it as passed or failed.
 */
import { randomUUID } from 'node:crypto'
import type { TeamKey } from '@/api/types/backOffice'
import { asNumber, asText } from '@/utils/loose'
import { formatPriceYuan } from '@/utils/money'
import { requireStaffOf } from '../../core/access'
import { notFound, refuse } from '../../core/answers'
import { ask, control, oneOf } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import type { User } from '../../seed/account/users'
import { prepareTransfer } from '../../seed/orders/payments'
import { teams, unpaidRecharges } from '../../seed/pharmacy/teams'
import { teamOf } from './teams'

const FEE_PERCENT = 0.6
const TEST_FEN = 10
const TEST_UNDER_WAY = 401105

/** The merchant account whose transfers can be tested. */
export const MERCHANT_ID = 7001

/**
 * Rounds to whole fen: 10000 leaves 9940, and 100 leaves 99.4, hence 99.
 */
const afterFee = (fen: number) => Math.round(fen * (1 - FEE_PERCENT / 100))
/**
 * Also serves as a guard: `teamOf` checks the staff right and the team, and a team without an
 * account is refused. Two handlers below call it for these checks alone.
 */
const accountOf = (key: TeamKey, user: User) => teamOf(key, user).account ?? refuse('未开通平台账户')

on('getAmountOverview', ({ params, user }) => accountOf(params, user))

on('getRedPacketMchData', ({ params, user }) => {
  accountOf(params, user)
  return { handling_fee_percentage: FEE_PERCENT, amount: afterFee(asNumber(params.amount)) }
})

on('rechargePacketMch', ({ params, user }) => {
  accountOf(params, user)
  const amount = asNumber(params.amount)
  // `isInteger` refuses NaN and fractions of a fen, such as 10.5.
  if (!Number.isInteger(amount) || amount <= 0) refuse('充值金额有误')
  unpaidRecharges().insert({ team_id: asNumber(params.manager_id), amount })
  return params.pay_method === 'yop_wechat_link'
    ? { url: `https://pay.invalid/wechat/${randomUUID()}` }
    : { pre_pay_tn: `alipays://platformapi/startapp?order=${randomUUID()}` }
})

export const payRecharge = control(
  'pharmacy/pay-recharge',
  'Pay a recharge of a red-packet account, which then awaits entry',
  {
    id: oneOf(
      'Recharge',
      () =>
        unpaidRecharges()
          .rows.map(
            ({ id, team_id, amount }) => [id, `${teams().get(team_id).name}: ${formatPriceYuan(amount)}`] as const,
          )
          .reverse(),
      'Start one under "红包账户充值" first.',
    ),
  },
  ({ id = unpaidRecharges().rows.at(-1)?.id }: { id?: number }) => {
    // Without an id, the parameter's default picks the recharge that was stored last.
    const { team_id, amount } = unpaidRecharges().get(id)
    const { account = notFound() } = teams().get(team_id)
    // The fee comes off only here, as the stored recharge holds the full amount: one of 10000 fen
    // adds 9940.
    account.unconfirm_amount += afterFee(amount)
    // Removing the recharge keeps it from being credited twice.
    unpaidRecharges().remove(id)
  },
)

const transferTest = defineState(() => ({ status: 'untested', test_failed_reason: '' }))

/**
 * The pharmacy matters only for the staff right. The state returned is the shared object itself,
 * so a handler changes the test by writing to it.
 */
function testOf({ pharmacy_id, id }: { pharmacy_id: unknown; id: unknown }, user: User) {
  requireStaffOf(user, pharmacy_id)
  return asText(id) === String(MERCHANT_ID) ? transferTest() : notFound('商户不存在')
}

on('testRedPacketMch', ({ params, user }) => {
  const test = testOf(params, user)
  if (test.status === 'testing') refuse('测试进行中', { code: TEST_UNDER_WAY })
  // The status stays `untested` until the callback runs, so a transfer that was prepared but not
  // carried through does not block the next attempt.
  test.status = 'untested'
  return prepareTransfer('商家转账测试', TEST_FEN, () => (test.status = 'testing'))
})

on('getRedPacketMchDetail', ({ params, user }) => testOf(params, user))

export const endTransferTest = control(
  'pharmacy/end-transfer-test',
  'End the test of merchant transfers',
  { reason: ask('Why it fails (empty: it passes)', '') },
  ({ reason = '' }: { reason?: string }) =>
    void Object.assign(transferTest(), { status: reason ? 'failed' : 'passed', test_failed_reason: reason }),
)
