/*
 * Runs the applications list against a fake server that holds 45 pending applications and drops
 * each one decided. It checks that the tab refills to a full page and that a double tap decides
 * only once.
 */
import { phone } from '@testing/phone'
import { inPage } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { asNumber, asRecord } from '@/utils/loose'
import { splitAddress } from '@/utils/url'
import { firstDecision } from './decisions'
import { useApplications } from './useApplications'

it('keeps a tab filled while its applications are decided, each of them once', async () => {
  let pending = Array.from({ length: 45 }, (_, at) => at + 1)
  const decided: number[] = []
  storage.set('Authorization', 'token')
  phone.server = ({ url, data }) => {
    const { path, query } = splitAddress(url)
    const id = asNumber(path.split('/').pop())
    // Only an address that ends in an id counts as a decision; list requests pass through.
    if (id) decided.push(id)
    pending = pending.filter((other) => other !== id)
    // Page 1 gives slice(0, 20), page 2 slice(20, 40).
    const end = asNumber(query.page ?? asRecord(data).page) * 20
    return { body: { code: 200, data: pending.slice(end - 20, end).map((id) => ({ id })) } }
  }
  const { list, decide } = inPage(useApplications).result
  await vi.waitFor(() => expect(list.rows).toHaveLength(20))

  for (const id of [3, 1]) {
    const taps = [1, 2].map(() => decide({ id }, firstDecision({ id }, 'approved')))
    phone.modals.pop()?.close(true)
    await Promise.all(taps)
  }
  // Without 1 and 3, the first twenty left are 2 and 4 to 22.
  await vi.waitFor(() => expect(list.rows.at(-1)?.id).toBe(22))
  expect(decided).toEqual([3, 1])
})
