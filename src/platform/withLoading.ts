import type { App, ComponentPublicInstance } from 'vue'
import { coverPage, restoreCover } from './feedback'
import { topPage } from './navigation'

/**
 * Covers the page until the task has ended, whatever is answered meanwhile: nobody can change what is being sent. A page
 * that opens on top is free.
 */
export async function withLoading<T>(task: () => Promise<T>, title = '', { mask = true } = {}) {
  const page = topPage()
  const uncover = coverPage({ title, mask, isPageOnTop: () => topPage() === page })
  try {
    return await task()
  } finally {
    uncover()
  }
}

/** Lets a cover go when another page opens, and come back with its own page. */
export const pageCovers = (app: App) =>
  void app.mixin({
    onShow(this: ComponentPublicInstance & { $mpType?: string }) {
      if (this.$mpType === 'page') restoreCover()
    },
  })
