/*
 * Starts, stops and restarts one native video, and keeps a status with its text for the page. A
 * start sets or expects "loading", and the handlers onPlay, onPause and onError move it on from
 * there. The video is also paused when useSilenced says so, and stopped before the component goes.
 */
import { computed, getCurrentInstance, onBeforeUnmount, onMounted, reactive, ref, watch } from 'vue'
import { usePageTimer } from '@/composables/usePageTimer'
import { useSilenced } from '@/composables/useSilenced'
import { toast } from '@/platform/feedback'
import { videoHandle } from '@/platform/video'
import { createLogger } from '@/utils/logger'

export const VIDEO_ID = 'livePlayer'

const AUTOPLAY_DELAY_MS = 300
const RETRY_DELAY_MS = 100
const STATUS_TEXTS = { loading: '加载中...', playing: '', paused: '已暂停', error: '播放失败，请检查网络' }

const log = createLogger('livePlayer')

/** Drives the native video of the component that calls it. */
export function usePlayback(liveUrl: string) {
  // Vue gives the current instance only during setup, so it is taken here and kept for the later
  // calls of video().
  const owner = getCurrentInstance()?.proxy
  const video = () => videoHandle(VIDEO_ID, owner)
  const timers = usePageTimer()
  const status = ref<keyof typeof STATUS_TEXTS>('loading')
  const statusText = computed(() => STATUS_TEXTS[status.value])

  // The caller says what a refusal means. One asked for by the viewer ends as "error", while the
  // automatic one on mount ends as "paused", without a complaint.
  function start(statusIfRefused: typeof status.value) {
    try {
      video().play()
    } catch (error) {
      log.warn('play', error)
      status.value = statusIfRefused
    }
  }

  function play() {
    if (!liveUrl) return toast('直播流地址无效')
    status.value = 'loading'
    start('error')
  }

  function stop() {
    video().pause()
    video().seek(0)
  }

  function retry() {
    status.value = 'loading'
    stop()
    // The pause in stop() may be reported meanwhile and set "paused"; play() sets "loading" once
    // more when the delay is over.
    timers.after(RETRY_DELAY_MS, play)
  }

  function onError() {
    log.warn('播放失败')
    status.value = 'error'
    toast('播放失败', { duration: 2000 })
  }

  // Not every phone honours the video's own autoplay.
  onMounted(() => liveUrl && timers.after(AUTOPLAY_DELAY_MS, () => status.value === 'loading' && start('paused')))
  watch(useSilenced(), (silenced) => silenced && video().pause())
  // Without an address nothing was started, so there is nothing to stop.
  onBeforeUnmount(() => liveUrl && stop())

  return reactive({
    status,
    statusText,
    play,
    retry,
    onError,
    onPlay: () => (status.value = 'playing'),
    onPause: () => (status.value = 'paused'),
  })
}
