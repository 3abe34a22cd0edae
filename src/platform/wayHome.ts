import { onBackPress } from '@dcloudio/uni-app'
import type { App, ComponentPublicInstance } from 'vue'
import { hasPreviousPage, HOME_PATH, reLaunch } from './navigation'

type Page = ComponentPublicInstance & {
  $mpType?: string
  $page: { meta: { isQuit?: boolean; isTabBar?: boolean } }
}

/**
 * A link opens its page alone on the stack. There the web would draw no back arrow, and on a phone the arrow, which
 * `pages.json` asks for, and the back key would close the app. This lets all three lead home.
 */
function leadHome(this: Page) {
  if (this.$mpType !== 'page' || this.$page.meta.isTabBar) return
  // #ifdef H5
  this.$page.meta.isQuit = false
  // #endif
  // A page that answers the back key itself has registered that in its set-up, which ran before this.
  if ('onBackPress' in this.$) return
  onBackPress(() => {
    if (hasPreviousPage()) return false
    void reLaunch(HOME_PATH)
    return true
  }, this.$)
}

export const wayHome = (app: App) => void app.mixin({ created: leadHome })
