import type { App, ComponentInternalInstance, ComponentPublicInstance } from 'vue'
// #ifdef H5
import { waitForPageScripts, type Router } from './web/lazyPages'
import { acceptRefusedPlayback } from './web/refusedPlayback'
import { markHiddenLoading } from './web/stuckLoading'
// #endif

type Page = ComponentPublicInstance & { $mpType?: string; $page: { statusBarStyle: 'dark' | 'light' } }

/** Vue's mark on a node that is to be put aside instead of unmounted. */
const SHOULD_KEEP_ALIVE = 1 << 8

/**
 * The page's query arrives as attributes, and Vue would put them on the page's root element: a link ending in
 * "?onclick=…" could then run script. Pages read their query with `usePageQuery` and inherit nothing.
 */
function keepQueryOutOfMarkup(this: Page) {
  if (this.$mpType === 'page') Object.assign(this.$, { inheritAttrs: false })
}

/**
 * A page that the user has come back to and that is then replaced is kept alive instead of unmounted, so its timers and
 * listeners would run on, even after a sign-out. The runtime clears the keep-alive flag on a stale copy of the page's
 * node; this clears it on the real one.
 */
function unmountWhenUnloaded(this: Page) {
  for (let owner: ComponentInternalInstance | null = this.$; owner; owner = owner.parent) {
    owner.vnode.shapeFlag &= ~SHOULD_KEEP_ALIVE
  }
}

// #ifdef APP-PLUS
/**
 * The runtime colours the status bar when a page is opened. That page's script runs only after that, so the colour is
 * still that of the page below.
 */
function colourStatusBar(this: Page) {
  if (this.$mpType === 'page') plus.navigator.setStatusBarStyle(this.$page.statusBarStyle)
}
// #endif

/** Mends faults of the framework's runtimes. The first two repairs find nothing to do on a phone. */
export function repairRuntime(app: App) {
  app.mixin({ beforeCreate: keepQueryOutOfMarkup, onUnload: unmountWhenUnloaded })
  // #ifdef APP-PLUS
  app.mixin({ onShow: colourStatusBar })
  // #endif
  // #ifdef H5
  acceptRefusedPlayback()
  markHiddenLoading()
  app.mixin({
    beforeCreate(this: Page & { $router: Router }) {
      if (this.$mpType === 'app') waitForPageScripts(this.$router)
    },
  })
  // #endif
}
