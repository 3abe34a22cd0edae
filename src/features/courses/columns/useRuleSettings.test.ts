/*
 * Checks how typed yuan become fen, and that the rule dialog saves to the period it was opened
 * for.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { expect, it } from 'vitest'
import { reactive } from 'vue'
import type { PeriodRedPacketRule } from '@/api/types/course'
import { useResource } from '@/composables/useResource'
import { storage } from '@/platform/storage'
import { typedFen, useRuleSettings } from './useRuleSettings'

it.each([
  ['1.5', 150],
  ['1.005', 101],
  ['', 0],
  ['-0.001', undefined],
  ['一元', undefined],
  ['1e308', undefined],
])('reads the amount "%s" as %s fen', (text, fen) => expect(typedFen(text)).toBe(fen))

it('stores the amount for the period that the dialog was opened for, whatever has loaded beneath it', async () => {
  storage.set('Authorization', 'bearer')
  const params = { pharmacy_id: 1, column_id: 1, id: 102 }
  const { result } = inPage(() => {
    const period = reactive({
      params,
      name: '第 9 期',
      rule: useResource<PeriodRedPacketRule>(async () => ({ manager_id: 4 }), { immediate: false }),
    })
    return { period, settings: useRuleSettings(period) }
  })

  await result.settings.open()
  result.settings.text = '1.5'
  // Another period takes over between open and save; the request must still carry 102.
  result.period.params = { ...params, id: 101 }
  await result.settings.save()
  expect(phone.requests).toMatchObject([{ url: expect.stringContaining('/1/102/'), data: { amount: 150 } }])
})
