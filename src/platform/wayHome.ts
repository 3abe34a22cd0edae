import { onBackPress } from '@dcloudio/uni-app'
import { onScopeDispose, watch, type App, type ComponentPublicInstance } from 'vue'
import { hasPreviousPage, HOME_PATH, ownPage, reLaunch, topPage } from './navigation'

type Page = ComponentPublicInstance & {
  $mpType?: string
  $page: { meta: { isQuit?: boolean; isTabBar?: boolean } }
}

interface BackAnswer {
  page: unknown
  run: () => unknown
}

/** The latest comes last. */
const backAnswers = new Set<BackAnswer>()

/** Many people press everything twice, and the second press would close the page as well as its sheet. */
const SECOND_PRESS_MS = 400
let answeredAt = 0

/**
 * Lets the back key and the title bar's arrow run `answer` in place of leaving the page, as long as `isOpen` holds. Of
 * several, what has opened last answers. An `answer` that does nothing keeps the user where they are.
 */
export function useBackKey(answer: () => unknown, isOpen: () => boolean = () => true) {
  const own = { page: ownPage(), run: answer }
  const forget = () => backAnswers.delete(own)
  watch(isOpen, (open) => (open ? backAnswers.add(own) : forget()), { immediate: true })
  onScopeDispose(forget)
}

/** Tells whether anything on the page on top has answered. */
export function answerBack() {
  const uppermost = [...backAnswers].filter(({ page }) => page === topPage()).pop()
  uppermost?.run()
  return uppermost !== undefined
}

/**
 * A link opens its page alone on the stack. There the web would draw no back arrow, and on a phone the arrow, which
 * `pages.json` asks for, and the back key would close the app. This lets all three lead home.
 */
function leadBack(this: Page) {
  if (this.$mpType !== 'page') return
  const { meta } = this.$page
  // #ifdef H5
  if (!meta.isTabBar) meta.isQuit = false
  // #endif
  onBackPress(({ from }) => {
    if (from === 'backbutton') {
      if (answerBack()) answeredAt = Date.now()
      if (Date.now() - answeredAt < SECOND_PRESS_MS) return true
    }
    if (meta.isTabBar || hasPreviousPage()) return false
    void reLaunch(HOME_PATH)
    return true
  }, this.$)
}

export const wayHome = (app: App) => void app.mixin({ created: leadBack })
