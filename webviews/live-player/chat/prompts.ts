/*
 * Runs two prompts that live chat rows can open: a timed check-in for viewers and a warning for
 * managers. Neither opens from a replayed history, and both close when the viewer is blocked. The
 * check-in counts down in a timer slot, which confirm pauses while its request is under way.
 */
import { reactive, ref } from 'vue'
import type { LiveRowSignals } from '@/api/types/liveChat'
import { ignoreApiError } from '@/utils/failure'
import { asNumber } from '@/utils/loose'
import { createTimerSlot } from '../../shared/clock'
import { toast } from '../../shared/feedback'
import { liveAppRequest } from '../bridge'
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { holdsOrToast, requireHostOrToast } from '../page/operations'

const DEFAULT_CHECKIN_SECONDS = 60
const DEFAULT_WARNINGS_BEFORE_OFFLINE = 3
const TICK_MS = 1000

type PromptContext = Pick<LivePlayerPage, 'room' | 'clock' | 'events' | 'checkIsLiveManager'>
type Signal<Name extends keyof LiveRowSignals> = Partial<NonNullable<LiveRowSignals[Name]>>

export type Checkin = ReturnType<typeof createCheckin>
export type StreamerWarning = ReturnType<typeof createStreamerWarning>

/**
 * Gives a whole number of at least 1. Zero and non-numbers take the fallback, 90.9 becomes 90, and
 * 0.5 or -5 becomes 1.
 */
const countOr = (value: unknown, fallback: number) => Math.max(1, Math.floor(asNumber(value) || fallback))

/** Asks a viewer, against a countdown, whether they are still watching. */
export function createCheckin({ room, clock, events, checkIsLiveManager }: PromptContext) {
  /** The modal shows while this is above zero. */
  const secondsLeft = ref(0)
  const sending = ref(false)
  const countdown = createTimerSlot(clock)

  function openLiveWatchConfirmModal({ duration }: Signal<'checkinModal'>) {
    if (checkIsLiveManager() || room.viewerIsBlack) return
    secondsLeft.value = countOr(duration, DEFAULT_CHECKIN_SECONDS)
    // The slot holds one timer, so a new question restarts the count instead of ticking alongside
    // the old one.
    countdown.every(TICK_MS, tick)
  }

  function closeLiveWatchConfirmModal() {
    countdown.stop()
    secondsLeft.value = 0
  }

  function tick() {
    // The count drops before the test, so a question of 3 seconds lapses on its third tick.
    if (--secondsLeft.value > 0) return
    closeLiveWatchConfirmModal()
    toast('未在规定时间内确认，将视为未观看')
  }

  async function confirm() {
    // A second tap during the request does nothing, so one question is not confirmed twice at
    // once.
    if (sending.value) return
    // Stopped before the request, so that a slow answer cannot let the question lapse meanwhile.
    countdown.stop()
    if (!holdsOrToast(room.liveId, '缺少直播信息，无法打卡') || !requireHostOrToast())
      return closeLiveWatchConfirmModal()

    sending.value = true
    const answer = await liveAppRequest('postCheckinUserLive', { id: room.liveId }).catch(ignoreApiError)
    sending.value = false
    // By now a newer question may be counting, or the viewer has been blocked.
    if (countdown.isRunning() || !secondsLeft.value) return
    // A failed request leaves the question open and resumes from the seconds that were left, so
    // the viewer can try again.
    if (answer) closeLiveWatchConfirmModal()
    else countdown.every(TICK_MS, tick)
  }

  events.on('chatRow', (row, replace) => !replace && row.checkinModal && openLiveWatchConfirmModal(row.checkinModal))
  // Setting the seconds to zero also tells a confirm still waiting for its answer not to restart
  // the countdown.
  events.on('viewerBlocked', closeLiveWatchConfirmModal)

  return reactive({ secondsLeft, sending, confirm })
}

/** Tells the room's managers that the platform has warned the streamer. */
export function createStreamerWarning({ events, checkIsLiveManager }: PromptContext) {
  // Undefined while no warning is showing. A later warning overwrites the one on display.
  const shown = ref<{ count: number; limit: number }>()

  function openLiveStreamerWarnModal({ warningCount, maxBeforeOffline }: Signal<'streamerWarnModal'>) {
    // Checked when the warning arrives, so someone made a manager afterwards does not see an
    // earlier one.
    if (!checkIsLiveManager()) return
    // A warning without a usable count is shown as the first, and a missing limit becomes 3.
    shown.value = { count: countOr(warningCount, 1), limit: countOr(maxBeforeOffline, DEFAULT_WARNINGS_BEFORE_OFFLINE) }
  }

  function closeLiveStreamerWarnModal() {
    shown.value = undefined
  }

  events.on('chatRow', ({ streamerWarnModal }, replace) => {
    if (!replace && streamerWarnModal) openLiveStreamerWarnModal(streamerWarnModal)
  })
  events.on('viewerBlocked', closeLiveStreamerWarnModal)

  return reactive({ shown, closeLiveStreamerWarnModal })
}
