/*
 * Checks that followSelfNotices applies live notices and rejoin answers to the viewer, and ignores
 * replayed or overtaken ones. The page is a fixture with a spied blacklistViewer, and the bridge
 * is mocked.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { LiveSelfApplyKind } from '@/api/types/liveChat'
import { deferred } from '../../../tests/unit/scope'
import { livePage } from '../page/livePage.fixture'
import { followSelfNotices } from './selfNotices'

const liveAppRequest = vi.hoisted(() => vi.fn())
vi.mock('../bridge', () => ({ liveAppRequest, livePlayerNavigateBack: vi.fn() }))

function enter(query = {}) {
  const page = { ...livePage({ pharmacy_id: 3, ...query }), blacklistViewer: vi.fn() }
  followSelfNotices(page)
  // Emits a chat row that carries a notice; replace set to true makes it part of a history.
  const notice = (kind: LiveSelfApplyKind, replace = false) =>
    page.events.emit('chatRow', { id: kind, liveSelfApply: { kind, msgKey: kind } }, replace)
  return { page, notice }
}

beforeEach(() => void liveAppRequest.mockReset())

it('asks a viewer who was away whether they are banned, and no manager', async () => {
  liveAppRequest.mockResolvedValue({ data: { is_talk_black: false, is_black: true } })
  // The viewer starts out muted, so the false expected below can only come from the answer.
  const { page } = enter({ is_talk_black: 1 })
  page.events.emit('rejoined')
  await vi.waitFor(() => expect(page.blacklistViewer).toHaveBeenCalled())
  expect(page.room.viewerIsTalkBlack).toBe(false)

  // The mock still counts the first viewer's request, so a total of one proves that the manager
  // sent none.
  enter({ viewer_full_manage: 1 }).page.events.emit('rejoined')
  expect(liveAppRequest).toHaveBeenCalledOnce()
})

it('believes neither the history nor an answer that a notice has overtaken', async () => {
  const answer = deferred()
  liveAppRequest.mockReturnValue(answer.promise)
  const { page, notice } = enter()
  notice('im_muted', true)
  expect(page.room.viewerIsTalkBlack).toBe(false)

  page.events.emit('rejoined')
  notice('im_muted')
  answer.resolve({ data: { is_talk_black: false } })
  await answer.promise
  // The awaits let the late answer pass through the catch and reach checkOwnBans; asserting sooner
  // would pass before it had been considered.
  await Promise.resolve()
  expect(page.room.viewerIsTalkBlack).toBe(true)
})
