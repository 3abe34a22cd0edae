import { computed, getCurrentInstance, getCurrentScope, onScopeDispose, reactive } from 'vue'
import { videoHandle, type VideoHandle } from '@/platform/video'
import { pollUntil } from '@/utils/async'
import { roundSeconds } from '@/utils/watchSeconds'
import { log } from './log'

export const VIDEO_ID = 'qhvideo'

/** A video counts as watched to its end a little before it, since the last position that is sampled falls short. */
const END_SHARE = 0.995

/** A room starts at second 1 and the player's events come late, so a whole video gives a little less watch time. */
const UNCOUNTED_SECONDS = 3

/** While a video plays, its time is counted every few seconds. */
const LONGEST_GAP_MS = 15_000

export type Video = ReturnType<typeof useVideo>

/** The player's controls, and what the room knows of the video and of how long it has been watched. In seconds. */
export function useVideo() {
  const owner = getCurrentInstance()?.proxy
  const scope = getCurrentScope()
  let handle: VideoHandle | undefined
  /** Playing time since this instant has not been added to `watched` yet. */
  let uncountedSince: number | undefined

  const state = reactive({
    /** Sampled, so up to a second behind. */
    position: 0,
    length: 0,
    rate: 1,
    /** Wall-clock time of playing; what the reports carry. */
    watched: 0,
    /** The watch gate counts from this: `watched` as it was at the resume, or at the backup timer's last tick. */
    credited: 0,
    /**
     * What the player is doing. "untimed" means that it plays but sends no time updates, so that the clock counts for it;
     * "resting", that the rest reminder has paused it.
     */
    doing: 'paused' as 'paused' | 'playing' | 'untimed' | 'resting' | 'ended',
    isPlaying: computed((): boolean => ['playing', 'untimed'].includes(state.doing)),
    /** The video has been started over since the room opened. */
    isRepeat: false,
    /** The player has stopped over an error, such as a dropped connection, and only another one can play. */
    hasFailed: false,
    /** Counts the players: another one takes the place of one that has failed. */
    player: 0,
  })

  function findHandle() {
    try {
      handle = videoHandle(VIDEO_ID, owner)
    } catch (error) {
      log.warn('no player yet', error)
    }
    return typeof handle?.play === 'function'
  }

  async function connect() {
    const isFound = await pollUntil(findHandle, { tries: 48, everyMs: 100 })
    if (!isFound) log.error('获取播放器上下文超时')
    return isFound && scope?.active !== false
  }

  function command(action: (player: VideoHandle) => void) {
    try {
      if (handle) action(handle)
    } catch (error) {
      log.warn('the player refused', error)
    }
  }

  function disconnect() {
    state.doing = 'paused'
    handle = undefined
  }

  /** Adds the time played since the last count, and returns it. */
  function count() {
    if (uncountedSince === undefined) return 0
    const gap = Math.max(Date.now() - uncountedSince, 0)
    // The clock goes on while the system has frozen the app in the background, but nobody watches.
    const elapsed = gap > LONGEST_GAP_MS ? 0 : roundSeconds(gap / 1000)
    state.watched = roundSeconds(state.watched + elapsed)
    uncountedSince = Date.now()
    return elapsed
  }

  onScopeDispose(disconnect)

  return Object.assign(state, {
    connect,
    disconnect,
    play: () => command((player) => player.play()),
    pause: () => command((player) => player.pause()),
    seek: (seconds: number) => command((player) => player.seek(seconds)),
    applyRate: () => command((player) => player.playbackRate(state.rate)),
    exitFullScreen: () => command((player) => player.exitFullScreen()),

    /** The position from which the video counts as watched to its end. */
    end: () => state.length * END_SHARE,
    /** It has ended, and the viewer has not dragged it there. */
    isWatchedOut: () => state.doing === 'ended' && state.watched >= state.length - UNCOUNTED_SECONDS,
    count,
    /** With `afresh`, time that has not been counted yet is dropped. */
    startCounting({ afresh = false } = {}) {
      if (afresh || uncountedSince === undefined) uncountedSince = Date.now()
    },
    stopCounting() {
      count()
      uncountedSince = undefined
    },
  })
}
