/*
 * Checks the like counter and the pinned comment against a mocked bridge and a fake clock. `pass`
 * moves the time on and lets pending promises settle, so a test can stop just before or after a
 * timer. The request mock is shared by the tests, so it is reset before each one and then answers
 * with null data until a test sets something else.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { ApiError } from '@/utils/failure'
import { livePage } from '../page/livePage.fixture'
import { deferred } from '../../../tests/unit/scope'
import { modalQueue } from '../../shared/feedback'
import { createLikes } from './likes'
import { createPin } from './pin'

/**
 * `vi.mock` is hoisted above the imports, so the function it hands out has to exist by then, which
 * `vi.hoisted` ensures.
 */
const liveAppRequest = vi.hoisted(() => vi.fn())
vi.mock('../bridge', () => ({ liveAppRequest, livePlayerNavigateBack: vi.fn() }))

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  liveAppRequest.mockReset().mockResolvedValue({ data: null })
})

describe('likes', () => {
  it('earns more hearts along a streak, and sends the taps once they stop', async () => {
    const likes = createLikes(livePage())
    const hearts = []
    // Taps fall at 0, 500, 1000, 1500, 2000, 2500 and 5000 ms. The sixth stays at the limit of 5,
    // and the seventh starts over because 2500 ms is more than the 2000 allowed. The first six
    // leave together at 4000 ms; the seventh is still waiting at the end.
    for (const pause of [500, 500, 500, 500, 500, 2500, 0]) {
      hearts.push(likes.onLikeTap())
      await pass(pause)
    }
    expect(hearts).toEqual([1, 2, 3, 4, 5, 5, 1])
    expect(liveAppRequest.mock.calls).toEqual([['postLiveLike', { live_id: '1', count: 6 }]])
    expect(likes.likeCount).toBe(6)
  })

  it('sends a failed batch along with the next tap', async () => {
    const likes = createLikes(livePage())
    liveAppRequest.mockRejectedValueOnce(new ApiError('')).mockResolvedValue({ data: { data: { count: '40.5' } } })
    likes.onLikeTap()
    // A minute brings no retry: the failed tap goes back to the pending ones and leaves with the
    // next, as a batch of 2.
    await pass(60_000)
    likes.onLikeTap()
    await pass(1500)
    expect(liveAppRequest.mock.calls.map(([, { count }]) => count)).toEqual([1, 2])
    expect(likes.likeCount).toBe(40)
  })

  it('runs one poll, and none in a waiting room', async () => {
    const likes = createLikes(livePage())
    createLikes(livePage({ status: 'draft' })).startLikeCountPoll()
    likes.startLikeCountPoll()
    likes.startLikeCountPoll()
    await pass(10_000)
    likes.stopLikeCountPoll()
    await pass(60_000)
    // Both starts ask at once, but only the second one's timer is left to ask again at 10 s.
    expect(liveAppRequest).toHaveBeenCalledTimes(3)
  })
})

describe('the pinned comment', () => {
  it('shows a signal at once, and stays gone when an older answer follows the unpin', async () => {
    const pin = createPin(livePage())
    const answer = deferred()
    liveAppRequest.mockReturnValue(answer.promise)
    pin.handleImRow({ id: '1', livePinCommentPin: { msgKey: '1', payload: { text: ' 好 ' } } })
    expect(pin.pinnedComment).toEqual({ nickname: '观众', content: '好' })

    pin.handleImRow({ id: '2', livePinCommentUnpin: { msgKey: '2', payload: {} } })
    answer.resolve({ data: { content: '好' } })
    await pass(0)
    expect(pin.pinnedComment).toBeUndefined()
  })

  it("pins a manager's own line in the room's name, and never a system line", async () => {
    const pin = createPin(livePage({ viewer_full_manage: 1 }))
    await pin.pinRow({ id: '1', nick: '系统消息', text: '开播' })
    void pin.pinRow({ id: '2', nick: '我', mine: true, text: '欢迎' })
    // The system line returned before it could ask, so the first question in the queue belongs to
    // the second row.
    modalQueue[0]?.answer(true)
    await pass(0)
    expect(liveAppRequest.mock.calls[0]).toEqual([
      'postLivePinComment',
      { id: '1', nickname: '直播间', content: '欢迎' },
    ])
  })
})
