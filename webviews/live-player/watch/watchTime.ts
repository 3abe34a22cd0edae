/*
 * Combines playback events with the state of the room and of the video element to decide whether
 * the viewer is watching. Each start arms the baseline, opens a stretch in the counter and sets
 * two ticks going: one adds up elapsed time, the other reports the total. A pause or teardown
 * stops both ticks but keeps the total. The host can supply the total instead, and then the page
 * only counts on from it.
 */
import { readWatchSeconds, WATCH_REPORT_INTERVAL_MS } from '@/utils/watchSeconds'
import { createTimerSlot, type Clock } from '../../shared/clock'
import type { LivePlayerEntry } from '../page/entry'
import type { RoomServer } from '../page/server'
import type { RoomState } from '../room/state'
import { createWatchBaseline } from './baseline'
import { createWatchCounter } from './counter'
import { createWatchReporter } from './reporter'

const ACCUMULATION_TICK_MS = 1000
/**
 * The media element's `readyState` from which a frame for the current position is available.
 */
const HAVE_CURRENT_DATA = 2

interface WatchTimeParts {
  entry: LivePlayerEntry
  room: RoomState
  clock: Clock
  server: Pick<RoomServer, 'isReachable' | 'fetchWatchTime' | 'reportWatchTime'>
  video: Pick<HTMLVideoElement, 'paused' | 'ended' | 'readyState'>
  onRefused(reason: string): void
}

export type WatchTime = ReturnType<typeof createWatchTime>

/** Decides when the viewer counts as watching, counts that time, and reports it unless the host does. */
export function createWatchTime({ entry, room, clock, server, video, onRefused }: WatchTimeParts) {
  // What the page's events have told so far. `userPaused` outweighs the other signs of playback.
  const marks = { streamAttached: false, playing: false, userPaused: false }
  const accumulationTick = createTimerSlot(clock)
  const reportTick = createTimerSlot(clock)

  // The video's end is checked separately, because an attached stream alone would still count as
  // watching.
  const counter = createWatchCounter(clock, () => isAudienceWatching() && !video.ended)
  // When the base figure is known, the start function runs again and calls `arm` once more, so
  // `arm` has to bear repeated calls.
  const baseline = createWatchBaseline({
    counter,
    clock,
    initialWatchTime: entry.initialWatchTime,
    fetchWatchTime: server.fetchWatchTime,
    onKnown: startAudienceWatchIntervals,
  })
  const periodicdLiveReport = createWatchReporter({
    counter,
    clock,
    isReporter: shouldReportAudienceWatchViaH5,
    send: server.reportWatchTime,
    // The ticks stop before the page hears of the refusal, so they send nothing further meanwhile.
    onRefused(reason) {
      clearAudienceWatchIntervals()
      onRefused(reason)
    },
  })

  function shouldTrackAudienceWatch() {
    return room.liveId !== '' && !room.viewerIsBlack && room.isLiveSession && entry.viewerUnionId !== ''
  }

  function shouldReportAudienceWatchViaH5() {
    return !entry.hostReportsWatch && server.isReachable() && shouldTrackAudienceWatch()
  }

  function isAudienceWatching() {
    if (!shouldTrackAudienceWatch() || marks.userPaused) return false
    const isRolling = !video.paused && !video.ended
    // One sign is enough, since the element and the events may disagree for a while.
    return marks.streamAttached || marks.playing || isRolling || video.readyState >= HAVE_CURRENT_DATA
  }

  function startAudienceWatchIntervals() {
    if (!shouldTrackAudienceWatch()) return
    baseline.arm()
    if (isAudienceWatching()) counter.begin()
    // A running tick is left alone, since `every` would begin its interval anew: calls 900 ms
    // apart would keep a tick of 1000 ms from ever firing.
    if (!accumulationTick.isRunning()) accumulationTick.every(ACCUMULATION_TICK_MS, counter.flush)
    if (reportTick.isRunning() || !shouldReportAudienceWatchViaH5()) return
    reportTick.every(WATCH_REPORT_INTERVAL_MS, () => isAudienceWatching() && periodicdLiveReport())
    // Reached only when the report tick has just been started, so repeated calls do not send extra
    // reports.
    periodicdLiveReport({ force: true })
  }

  function clearAudienceWatchIntervals() {
    accumulationTick.stop()
    reportTick.stop()
  }

  function onVideoPlaying() {
    marks.playing = true
    marks.userPaused = false
    startAudienceWatchIntervals()
  }

  return {
    // Untracked viewers read 0 even if the counter still holds seconds, for instance once the room
    // has ended.
    getCurrentWatchSeconds: () => (shouldTrackAudienceWatch() ? counter.total() : 0),
    flushWatchTimeAccumulation: counter.flush,
    startAudienceWatchIntervals,
    onVideoPlaying,

    /** The first call asks for the baseline, whose arrival starts the count; later calls only restart the ticks. */
    bootstrapWatchProgressOnEnter() {
      if (baseline.isArmed()) startAudienceWatchIntervals()
      else if (shouldTrackAudienceWatch()) baseline.arm()
    },

    discardWaitingTime: counter.restart,

    onLiveStreamReceiving() {
      if (!room.isLiveSession) return
      // Noted during a pause too, although only playing ends the pause.
      marks.streamAttached = true
      // Data keeps arriving while the user has paused, and that must not count as watching.
      if (!marks.userPaused) onVideoPlaying()
    },

    onStreamLost() {
      marks.streamAttached = false
    },

    onVideoPaused() {
      // Must come before `userPaused` is set: after that the counter's condition is false, and the
      // time since the last tick would not count as watched.
      counter.flush()
      counter.interrupt()
      marks.playing = false
      marks.userPaused = true
      clearAudienceWatchIntervals()
      periodicdLiveReport({ force: true })
    },

    // Replaces the base with the host's figure and restarts the stretch, so time before the call
    // is not added on top. An unreadable total or a missing viewer id changes nothing.
    syncWithHost(totalSeconds: unknown) {
      const total = readWatchSeconds(totalSeconds)
      if (total === undefined || !entry.viewerUnionId) return
      counter.watchServerBase = total
      counter.restart()
    },

    /** The count survives, and `resume` continues it. */
    teardownAudienceWatchOnLeave({ forceReport = true, resetStreamState = false } = {}) {
      if (forceReport) periodicdLiveReport({ force: true })
      clearAudienceWatchIntervals()
      baseline.stopWaiting()
      // By default the marks stay, so `resume` still finds the viewer watching. After a reset it
      // waits for a new sign of playback.
      if (!resetStreamState) return
      marks.streamAttached = false
      marks.playing = false
      counter.interrupt()
    },

    // Does nothing after a pause by the user, who has to press play first.
    resume() {
      if (isAudienceWatching()) startAudienceWatchIntervals()
    },
  }
}
