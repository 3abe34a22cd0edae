import { phone } from '@testing/phone'
import { deferred, inPage } from '@testing/scope'
import { expect, it, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { asNumber, asRecord } from '@/utils/loose'
import { splitAddress } from '@/utils/url'
import { firstDecision } from './decisions'
import { useApplications } from './useApplications'

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, at) => from + at)

async function openReview() {
  const server = { pending: range(1, 45), gate: Promise.resolve() }
  storage.set('Authorization', 'token')
  phone.server = async ({ url, data }) => {
    const { path, query } = splitAddress(url)
    const decided = asNumber(path.split('/').pop())
    server.pending = server.pending.filter((id) => id !== decided)
    if (!decided) await server.gate
    const end = asNumber(query.page ?? asRecord(data).page) * 20
    return { body: { code: 200, data: server.pending.slice(end - 20, end).map((id) => ({ id })) } }
  }
  const { list, decide } = inPage(useApplications).result
  await vi.waitFor(() => expect(list.rows).toHaveLength(20))

  async function approve(id: number) {
    const done = decide({ id }, firstDecision({ id }, 'approved'))
    phone.modals.pop()?.close(true)
    await done
  }

  async function allIds() {
    while (!list.finished) await list.loadMore()
    return list.rows.map(({ id }) => id)
  }

  return { server, list, approve, allIds }
}

it('fills a tab that decisions empty, and neither skips nor repeats an application', async () => {
  const { list, approve, allIds } = await openReview()
  for (const id of range(1, 20)) await approve(id)
  expect(list.rows[0]?.id).toBe(21)
  expect(await allIds()).toEqual(range(21, 45))
})

it('asks again for a page that a decision has crossed', async () => {
  const { server, list, approve, allIds } = await openReview()
  const gate = deferred<void>()
  server.gate = gate.promise
  const loading = list.loadMore()
  await approve(1)
  gate.resolve()
  await loading
  expect(await allIds()).toEqual(range(2, 45))
})

it('goes on past a page of known rows, which new applications have pushed down', async () => {
  const { server, allIds } = await openReview()
  server.pending.unshift(...range(101, 120))
  expect(await allIds()).toEqual(range(1, 45))
})
