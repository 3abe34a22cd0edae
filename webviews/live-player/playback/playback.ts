import { readonly, shallowReactive } from 'vue'
import { createLatest, sleep } from '@/utils/async'
import { createTimerSlot, type Clock } from '../../shared/clock'
import { log } from '../log'
import type { RoomState } from '../room/state'
import type { WatchTime } from '../watch/watchTime'
import { isLiveAutoplayRefused, isPlayRefused, setMuted } from './autoplay'
import { createBufferingWatch } from './bufferingWatch'
import type { OpenStream, StreamPlayer } from './streamPlayers'
import { isFlvUrl } from './streamUrl'

const STREAM_ATTACH_AUTO_RETRY_MAX = 1
const STREAM_ATTACH_AUTO_RETRY_MS = 600
/** At random up to twice as long, or all viewers of a broken stream would come back in the same second. */
const LATER_RETRY_MS = 10_000
const END_CHECK_WAIT_MS = 3000
const LONGEST_LAG_S = 3
/** A pause of some minutes fills the FLV player's buffer, and it never loads again. */
const LONGEST_FLV_PAUSE_S = 60

export type PlaybackStatus = 'hidden' | 'loading' | 'failed' | 'unsupported'

export const offersRetry = (status: PlaybackStatus) => status === 'failed' || status === 'unsupported'

interface PlaybackParts {
  room: RoomState
  clock: Clock
  video: HTMLVideoElement
  watchTime: Pick<WatchTime, 'onLiveStreamReceiving' | 'onStreamLost' | 'onVideoPlaying' | 'onVideoPaused'>
  openStream: OpenStream
  toast(text: string): void
  /** Asks the server whether the live has ended, and if so tells the viewer. */
  checkEnded(): Promise<boolean>
}

export type Playback = ReturnType<typeof createPlayback>

/** Plays the room's stream in `video`, and says what must show over it. */
export function createPlayback({ room, clock, video, watchTime, openStream, toast, checkEnded }: PlaybackParts) {
  const masks = shallowReactive({ status: 'hidden' as PlaybackStatus, bigPlay: false })
  const attaches = createLatest()
  const endChecks = createLatest()
  const silentRetry = createTimerSlot(clock)
  const bufferingWatch = createBufferingWatch(clock, { onLongStall: checkEnded, onDeadStream })
  let player: StreamPlayer | undefined
  let isCalling = false
  let wasMuted = false
  let streamAutoRetryCount = 0

  function setStatus(status: PlaybackStatus) {
    masks.status = status
    if (offersRetry(status)) masks.bigPlay = false
  }

  /** Also empties the video element, since reloading a failed source does not bring it back. */
  function release() {
    attaches.cancel()
    endChecks.cancel()
    silentRetry.stop()
    video.pause()
    if (!player) return
    watchTime.onStreamLost()
    try {
      player.destroy()
    } catch (error) {
      log.warn('player destroy', error)
    }
    player = undefined
    video.removeAttribute('src')
    video.load()
  }

  function handleStreamPlaybackFailure() {
    watchTime.onStreamLost()
    bufferingWatch.stop()
    if (streamAutoRetryCount >= STREAM_ATTACH_AUTO_RETRY_MAX) {
      // The anchor or the viewer may only have been out of reach, and not everybody taps the button again.
      const pause = LATER_RETRY_MS * (1 + Math.random())
      silentRetry.after(pause, () => masks.status === 'failed' && reattachLiveStream())
      return void giveUp()
    }
    streamAutoRetryCount++
    setStatus('loading')
    silentRetry.after(STREAM_ATTACH_AUTO_RETRY_MS, reattachLiveStream)
  }

  /**
   * A phone that was out of reach can keep a connection through which nothing comes any more, not even an error. That
   * looks like an anchor who is away for a while, so no button shows, and the picture comes back by itself.
   */
  function onDeadStream() {
    if (masks.status === 'loading' && !video.paused) reattachLiveStream()
  }

  /** The stream of a live that has ended fails too, and the notice of the end may have been missed. */
  async function giveUp() {
    const isCurrent = endChecks.begin()
    setStatus('loading')
    const hasEnded = await Promise.race([checkEnded(), sleep(END_CHECK_WAIT_MS)])
    if (isCurrent()) setStatus(hasEnded ? 'hidden' : 'failed')
  }

  async function startPlaying(isCurrent: () => boolean) {
    const isRefused = await (room.isLiveSession && !isCalling ? isLiveAutoplayRefused(video) : isPlayRefused(video))
    if (!isRefused || !isCurrent() || offersRetry(masks.status)) return
    setStatus('hidden')
    masks.bigPlay = true
  }

  function reattachLiveStream() {
    if (!room.liveStreamUrl) return
    release()
    const isCurrent = attaches.begin()
    setStatus('loading')
    masks.bigPlay = false

    try {
      player = openStream(room.liveStreamUrl, video, {
        onReceiving: () => isCurrent() && watchTime.onLiveStreamReceiving(),
        onError: () => isCurrent() && handleStreamPlaybackFailure(),
        // If the stream of a running live ends, treat it as a failure, or the picture would freeze with no way to
        // retry.
        onEnd: () => isCurrent() && room.isLiveSession && handleStreamPlaybackFailure(),
        onAttachedLate: () => isCurrent() && startPlaying(isCurrent),
      })
    } catch (error) {
      log.warn('flv init', error)
      return handleStreamPlaybackFailure()
    }
    if (!player) {
      toast('当前 WebView 不支持 FLV（可换 HLS 或原生直播页）')
      return setStatus('unsupported')
    }
    startPlaying(isCurrent)
    watchTime.onLiveStreamReceiving()
  }

  /** A call or the system may have paused the video for minutes, while the live went on. A recording has no present. */
  function catchUp() {
    const position = (video.duration === Infinity && player?.livePosition()) || 0
    const lag = position - video.currentTime
    if (lag > LONGEST_FLV_PAUSE_S && isFlvUrl(room.liveStreamUrl)) reattachLiveStream()
    else if (lag > LONGEST_LAG_S) video.currentTime = position
  }

  function clearMasks() {
    setStatus('hidden')
    masks.bigPlay = false
    watchTime.onVideoPlaying()
  }

  const videoListeners = Object.entries({
    // "play" fires even on a dead stream. Only "playing" may reset the retry count, or the retries would never end.
    play() {
      clearMasks()
      catchUp()
    },
    playing() {
      endChecks.cancel()
      bufferingWatch.stop()
      streamAutoRetryCount = 0
      clearMasks()
    },
    timeupdate() {
      if (!video.paused && !video.ended) watchTime.onVideoPlaying()
    },
    pause() {
      watchTime.onVideoPaused()
      masks.bigPlay = player !== undefined && !video.ended && !offersRetry(masks.status)
    },
    ended() {
      // The FLV player reports an end itself. Any other stream, if attached again, would only replay its last seconds.
      if (room.isLiveSession && !isFlvUrl(room.liveStreamUrl)) void giveUp()
    },
    waiting() {
      // A failed stream fires "waiting" when its buffer runs dry, which must not replace the retry button with a
      // spinner.
      if (!offersRetry(masks.status)) setStatus('loading')
      bufferingWatch.start()
    },
  })

  video.playsInline = true
  for (const [name, listener] of videoListeners) video.addEventListener(name, listener)

  function stop() {
    release()
    watchTime.onVideoPaused()
    bufferingWatch.stop()
    setStatus('hidden')
  }

  return {
    video,
    masks: readonly(masks),
    reattachLiveStream,
    stopWaitingBindLivePoll: bufferingWatch.stop,
    stop,

    retry() {
      streamAutoRetryCount = 0
      reattachLiveStream()
    },

    async playWithSound() {
      setMuted(video, false)
      if (await isPlayRefused(video)) setStatus('failed')
    },

    unmute: () => isCalling || setMuted(video, false),

    setCalling(next: boolean) {
      if (next === isCalling) return
      if (next) wasMuted = video.muted
      isCalling = next
      setMuted(video, isCalling || wasMuted)
    },

    dispose() {
      for (const [name, listener] of videoListeners) video.removeEventListener(name, listener)
      stop()
    },
  }
}
