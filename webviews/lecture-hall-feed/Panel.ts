import { shallowReactive } from 'vue'
import type { LectureFeedItem } from './source'

const HAVE_CURRENT_DATA = 2
const STATE_EVENTS = [
  'play',
  'playing',
  'pause',
  'ended',
  'loadeddata',
  'waiting',
  'loadedmetadata',
  'emptied',
  'error',
]

interface OlderFullScreen {
  webkitEnterFullscreen?(): void
  webkitRequestFullscreen?(): void
}

/** One of the three reused panels: the item that it shows, and its video element. */
export class Panel {
  readonly state = shallowReactive({
    item: undefined as LectureFeedItem | undefined,
    /** The cover stays until a frame plays, so that the web view's own play placeholder never shows. */
    showsCover: true,
    isStopped: true,
    isLandscape: false,
  })

  private video?: HTMLVideoElement & OlderFullScreen
  private address = ''
  /** A play call made before there is data may be lost, so it is repeated when the data comes. */
  private playsWhenLoaded = false

  attach(video: HTMLVideoElement) {
    this.video = video
    for (const name of STATE_EVENTS) video.addEventListener(name, () => this.sync())
    for (const name of ['loadeddata', 'canplay'])
      video.addEventListener(name, () => this.playsWhenLoaded && this.start())
    video.addEventListener('playing', () => (this.state.showsCover = this.playsWhenLoaded = false))
  }

  /** Shows an item, paused, and starts loading its video. */
  bind(item: LectureFeedItem | undefined) {
    this.pause()
    Object.assign(this.state, { item, showsCover: true })
    this.load()
  }

  /** Brings the element's source in line with the item; without an address it frees the stream. */
  load() {
    const address = this.state.item?.link ?? ''
    if (!this.video || address === this.address) return
    this.address = address
    if (address) this.video.src = address
    else this.video.removeAttribute('src')
    this.video.load()
    this.state.isLandscape = false
  }

  /** Runs at once, as a call made inside the user's gesture is allowed more often. An ended video starts over. */
  play() {
    const { error, currentTime = 0 } = this.video ?? {}
    if (error) this.address = ''
    this.load()
    if (!this.video || !this.address) return
    // The connection may have dropped in the middle of a long lecture.
    if (error) this.video.currentTime = currentTime
    this.playsWhenLoaded = this.video.readyState < HAVE_CURRENT_DATA
    if (this.video.ended) this.video.currentTime = 0
    void this.start()
  }

  pause() {
    this.playsWhenLoaded = false
    this.video?.pause()
    this.sync()
  }

  /** Of the video alone; iPhones know only the older call. */
  async enterFullScreen() {
    const { video } = this
    try {
      await video?.requestFullscreen()
    } catch {
      try {
        ;(video?.webkitEnterFullscreen ?? video?.webkitRequestFullscreen)?.call(video)
      } catch {
        // Full screen was refused; the video goes on playing in the page.
      }
    }
  }

  private async start() {
    try {
      await this.video?.play()
    } catch {
      // Playing was refused; the play button shows, and a tap starts the video.
    }
    this.sync()
  }

  private sync() {
    if (!this.video) return
    const { paused, ended, error, readyState, videoWidth, videoHeight } = this.video
    this.state.isStopped = paused || ended || Boolean(error)
    this.state.isLandscape = videoHeight > 0 && videoWidth > videoHeight
    if (!this.state.isStopped && readyState >= HAVE_CURRENT_DATA) this.state.showsCover = false
  }
}
