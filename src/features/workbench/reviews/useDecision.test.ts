/*
 * Runs a rejection through `useDecision` with a real seat and records each effect in one list, so
 * that their order can be compared. Reload, card and echo come from different fakes that push to
 * the same `steps`.
 */
import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { phone } from '@testing/phone'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { useSeat, type Seat } from '../console/useSeat'
import { useDecision } from './useDecision'

test('an accepted decision reloads, posts its card and then sends its echo', async () => {
  const steps: unknown[] = []
  storage.set('Authorization', 'doctor')
  vi.spyOn(device.agentConsole, 'postToParent').mockImplementation((card) => steps.push(card))
  phone.server = ({ data }) => (steps.push(data), {})

  const seat = effectScope().run(() => useSeat({ customField: '{"id":5,"phone":"139"}' }, { optional: true })) as Seat
  const decision = useDecision(seat, {
    kind: 'archive',
    record: { data: {}, load: () => steps.push('reload') },
    // Stays true after the first verdict, so the record's state is not what stops the second one.
    isOpen: () => true,
    storedWords: () => '',
    send: async (verdict) => steps.push(verdict),
  })
  await decision.decide('rejected')
  await decision.decide('approved')

  // Arrays must match in length here, so these four entries also prove that the later 'approved'
  // had no effect.
  expect(steps).toMatchObject([
    'rejected',
    'reload',
    { title: '建档审核不通过', sub_title: '客服: 139' },
    { session_id: 'create_5', message: '拒绝' },
  ])
})
