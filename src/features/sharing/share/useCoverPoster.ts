/*
 * Runs the making of a cover poster for a component and keeps the resulting path in a ref. Each
 * run takes a token from `latest` and checks it after every wait, so a run that has been overtaken
 * or cancelled changes nothing and calls no hook. A failure with a cover leads to one more run
 * without it, and only a failure without a cover reaches `onFailed`.
 */
import { nextTick, ref } from 'vue'
import { useGlobal } from '@/composables/useGlobal'
import { useLatest } from '@/composables/useLatest'
import { toast, toastSuccess } from '@/platform/feedback'
import { sleep } from '@/utils/async'
import { createLogger } from '@/utils/logger'
import { CANVAS_WAIT_MS, composePoster } from './poster/compose'
import { describeCoverPoster, type PosterData } from './poster/description'

export const COVER_POSTER_CANVAS = 'coverPoster'

const log = createLogger('qrModal')

/** Composes the poster of a component that holds its canvas. */
export function useCoverPoster(hooks: { onReady(path: string): void; onFailed(error: unknown): void }) {
  const target = { canvasId: COVER_POSTER_CANVAS, owner: useGlobal() }
  const posterImageUrl = ref('')
  const latest = useLatest()

  async function compose(data: PosterData, entrance: string) {
    const isLatest = latest.begin()
    // Cleared at once, so that nobody polling the ref takes the previous poster for the new one.
    posterImageUrl.value = ''
    await nextTick()
    await sleep(CANVAS_WAIT_MS)
    if (!isLatest()) return

    try {
      const path = await composePoster(describeCoverPoster(data, entrance), target)
      if (!isLatest()) return
      posterImageUrl.value = path
      hooks.onReady(path)
      toastSuccess('海报生成成功')
    } catch (error) {
      log.error('generatePoster.error', error)
      // Checked before the retry, which would otherwise begin a run of its own and displace the
      // newer one.
      if (!isLatest()) return
      // The cover is the likeliest part to fail, and the poster still serves without it.
      if (data.cover) return compose({ ...data, cover: undefined }, entrance)
      toast('海报生成失败，已使用默认样式')
      hooks.onFailed(error)
    }
  }

  return { posterImageUrl, compose, cancel: latest.cancel }
}
