/*
 * Counts the viewer's taps and keeps the room's like total. A tap raises the streak and the
 * pending batch, and the batch is posted once the taps pause. The total comes from the answers to
 * those posts and from a poll that runs while the live plays. Both timers sit in slots that hold
 * one timer at a time.
 */
import { reactive, ref } from 'vue'
import type { ApiResult } from '@/api/types/common'
import type { LiveLikeCount } from '@/api/types/liveAudience'
import { ignoreApiError } from '@/utils/failure'
import { asNumber, unwrapRecord } from '@/utils/loose'
import { createTimerSlot } from '../../shared/clock'
import { liveAppRequest } from '../bridge'
import type { LivePlayerPage } from '../page/createLivePlayerPage'

const LIKE_TAP_RESET_MS = 2000
const LIKE_SUBMIT_IDLE_MS = 1500
const LIKE_COUNT_POLL_MS = 10_000
const LONGEST_STREAK = 5

export type Likes = ReturnType<typeof createLikes>

function readLikeCount(answer: ApiResult<LiveLikeCount>) {
  const { like_count, count } = unwrapRecord<LiveLikeCount>(answer.data ?? (answer as LiveLikeCount))
  // -1 stands for a missing number, so that a real 0 still counts as an answer. A total of '40.5'
  // becomes 40.
  const total = asNumber(like_count ?? count, -1)
  return total >= 0 ? Math.floor(total) : undefined
}

/** Taps go out in batches, and the count moves only with the server's answers. */
export function createLikes({ room, clock }: Pick<LivePlayerPage, 'room' | 'clock'>) {
  const likeCount = ref(0)
  const submitTimer = createTimerSlot(clock)
  const poll = createTimerSlot(clock)
  let pendingLikeSubmit = 0
  // The first tap is thus infinitely late and starts a streak at 1.
  let lastLikeTapAt = -Infinity
  let likeTapStreak = 0

  /** Returns how many hearts the tap has earned. */
  function onLikeTap() {
    // Compared before the time of this tap is stored, or the gap would come out as 0.
    if (clock.now() - lastLikeTapAt > LIKE_TAP_RESET_MS) likeTapStreak = 0
    lastLikeTapAt = clock.now()
    likeTapStreak = Math.min(likeTapStreak + 1, LONGEST_STREAK)
    pendingLikeSubmit++
    // Replaces the timer of the tap before, so the batch leaves 1500 ms after the last tap.
    submitTimer.after(LIKE_SUBMIT_IDLE_MS, flushLikeSubmit)
    return likeTapStreak
  }

  async function flushLikeSubmit() {
    const count = pendingLikeSubmit
    // Emptied before the request, so that taps made while it is under way form the next batch and
    // are not sent twice.
    pendingLikeSubmit = 0
    if (!room.liveId) return
    try {
      const answer = await liveAppRequest('postLiveLike', { live_id: room.liveId, count })
      // An answer without a total still means success, so the batch is added to the count shown.
      likeCount.value = readLikeCount(answer) ?? likeCount.value + count
    } catch (error) {
      // Added and not assigned, because new taps may have come in meanwhile. No timer is started
      // here: the batch waits for the next tap.
      pendingLikeSubmit += count
      ignoreApiError(error)
    }
  }

  async function fetchLikeCount() {
    const answer = await liveAppRequest('getLiveLikeCount', { id: room.liveId, noMessage: true }).catch(ignoreApiError)
    if (answer) likeCount.value = readLikeCount(answer) ?? likeCount.value
  }

  function startLikeCountPoll() {
    // Stopping comes before the check, so a call for a room that no longer plays also ends the old
    // poll.
    poll.stop()
    if (!room.liveId || !room.livePlaybackActivated) return
    void fetchLikeCount()
    poll.every(LIKE_COUNT_POLL_MS, fetchLikeCount)
  }

  return reactive({ likeCount, onLikeTap, startLikeCountPoll, stopLikeCountPoll: poll.stop })
}
