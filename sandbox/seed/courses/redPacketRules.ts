import { asNumber } from '@/utils/loose'
import { defineState } from '../../core/state'
import { ENROLLING_PERIOD_ID, periods } from './courses'

/** The amount is in fen. */
const rules = defineState(
  () =>
    new Map([
      [101, { enable: true, amount: 150 }],
      [ENROLLING_PERIOD_ID, { enable: true, amount: 88 }],
    ]),
)

/** What the dealer pays for a quiz passed in this period. */
export function redPacketRuleOf(periodId: unknown) {
  const id = asNumber(periods().get(periodId).id)
  const rule = rules().get(id) ?? { enable: false, amount: 0 }
  rules().set(id, rule)
  return rule
}
