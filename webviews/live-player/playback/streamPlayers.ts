import type Hls from 'hls.js'
import mpegts from 'mpegts.js'
import { log } from '../log'
import { loadHls } from './hlsLibrary'
import { isFlvUrl, isHlsUrl } from './streamUrl'

export interface StreamListeners {
  onReceiving(): void
  onError(): void
  /** The server has closed the stream in good order. */
  onEnd(): void
  /** The element got its source only now, which cancelled the earlier request to play. */
  onAttachedLate(): void
}

/** Feeds one stream into the video element. */
export interface StreamPlayer {
  /** Where the present of the live lies in the video's time; undefined until something has loaded. */
  livePosition(): number | undefined
  destroy(): void
}

/** Gives nothing when this web view cannot play such a stream. */
export type OpenStream = (url: string, video: HTMLVideoElement, listeners: StreamListeners) => StreamPlayer | undefined

/** Left in the buffer after a seek to the stream's end, or the picture would stop at once. */
const FLV_RESERVE_S = 1

const endOf = (ranges: TimeRanges) => (ranges.length ? ranges.end(ranges.length - 1) : undefined)

// The library would write stream addresses, with their signatures, to the console.
mpegts.LoggingControl.enableAll = false

const openFlv: OpenStream = (url, video, { onReceiving, onError, onEnd }) => {
  if (!mpegts.isSupported()) return undefined
  const player = mpegts.createPlayer(
    { type: 'flv', url, isLive: true, hasAudio: true, hasVideo: true },
    { enableWorker: false, enableStashBuffer: true, stashInitialSize: 128, autoCleanupSourceBuffer: true },
  )
  player.on(mpegts.Events.MEDIA_INFO, onReceiving)
  player.on(mpegts.Events.STATISTICS_INFO, onReceiving)
  player.on(mpegts.Events.LOADING_COMPLETE, onEnd)
  player.on(mpegts.Events.ERROR, (type: string, detail: string) => {
    log.warn('flv error', type, detail)
    onError()
  })
  player.attachMediaElement(video)
  player.load()
  return {
    livePosition: () => (endOf(video.buffered) ?? 0) - FLV_RESERVE_S,
    destroy: () => player.destroy(),
  }
}

const openNatively: OpenStream = (url, video, { onError }) => {
  video.addEventListener('error', onError)
  video.src = url
  video.load()
  return { livePosition: () => endOf(video.seekable), destroy: () => video.removeEventListener('error', onError) }
}

function attachHls(Library: typeof Hls, ...[url, video, { onReceiving, onError }]: Parameters<OpenStream>) {
  const player = new Library({ enableWorker: false, backBufferLength: 30, liveDurationInfinity: true })
  player.on(Library.Events.FRAG_BUFFERED, onReceiving)
  player.on(Library.Events.ERROR, (_event, { fatal, type, details }) => {
    if (!fatal) return
    log.warn('hls error', type, details)
    onError()
  })
  player.attachMedia(video)
  player.loadSource(url)
  return { livePosition: () => player.liveSyncPosition ?? undefined, destroy: () => player.destroy() }
}

const openHls: OpenStream = (url, video, listeners) => {
  let player: StreamPlayer | undefined
  let destroyed = false

  loadHls()
    .then((Library) => {
      if (destroyed) return
      player = Library.isSupported() ? attachHls(Library, url, video, listeners) : openNatively(url, video, listeners)
      listeners.onAttachedLate()
    })
    .catch((error: unknown) => {
      log.warn('hls init', error)
      listeners.onError()
    })

  return {
    livePosition: () => player?.livePosition(),
    destroy() {
      destroyed = true
      player?.destroy()
    },
  }
}

export const openStream: OpenStream = (url, video, listeners) => {
  if (isFlvUrl(url)) return openFlv(url, video, listeners)
  const needsHlsPlayer = isHlsUrl(url) && !video.canPlayType('application/vnd.apple.mpegurl')
  return (needsHlsPlayer ? openHls : openNatively)(url, video, listeners)
}
