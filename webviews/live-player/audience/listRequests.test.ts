/*
 * Checks how requestUserList fills in missing room ids before asking for a list. One mocked bridge
 * function answers both the room lookup and the list request.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { toastText } from '../../shared/feedback'
import { livePage } from '../page/livePage.fixture'
import { requestUserList } from './listRequests'

const liveAppRequest = vi.hoisted(() => vi.fn())
vi.mock('../bridge', () => ({ hasHost: () => true, liveAppRequest, livePlayerNavigateBack: vi.fn() }))

const firstPage = { kind: 'audience', page: 1, keyword: '' } as const

beforeEach(() => {
  liveAppRequest.mockReset()
  vi.stubGlobal('navigator', { userAgent: '' })
})

it('looks up a pharmacy id that the page was not given', async () => {
  liveAppRequest.mockResolvedValue({ data: { id: 7, pharmacy: { id: 3 } } })
  await requestUserList(livePage().room, firstPage)
  // The list request is the last call, after the lookup, and must carry the looked-up ids 3 and 7
  // as strings.
  expect(liveAppRequest.mock.lastCall).toMatchObject(['liveStreamingRoomUsers', { pharmacy_id: '3', live_id: '7' }])
})

it('asks for no list when the room has no pharmacy', async () => {
  liveAppRequest.mockResolvedValue({ data: { id: 7 } })
  await requestUserList(livePage().room, firstPage)
  // The one call is the room lookup; a list request would have been the second.
  expect(liveAppRequest).toHaveBeenCalledOnce()
  expect(toastText.value).toBe('直播间信息中缺少 pharmacy_id')
})
