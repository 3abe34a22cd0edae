import { ignore } from '@/utils/async'

/** What is needed of the web runtime's router. */
export interface Router {
  beforeResolve(guard: (to: { path: string }) => Promise<void>): unknown
}

/** A script that fails to load is the runtime's to report, on the page that needed it. */
const loadScriptOf = (url: string) => new Promise((resolve) => uni.preloadPage({ url, complete: resolve }))

/**
 * The runtime enters a page into the history at once, but into its page stack only when the page's script has arrived.
 * A step back in between would unload the page beneath, so every navigation first waits for the script.
 */
export function waitForPageScripts(router: Router) {
  router.beforeResolve((to) => loadScriptOf(to.path).then(ignore))

  // `redirectTo` removes the current page before it consults the router, so the guard above comes too late for it.
  uni.addInterceptor('redirectTo', {
    async invoke(options: { url: string }) {
      const from = getCurrentPages().pop()
      await loadScriptOf(options.url)
      return getCurrentPages().pop() === from && options
    },
  })
}
