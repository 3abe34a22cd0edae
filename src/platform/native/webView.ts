import type { HookCall } from '@/api/types/bridge'
import { ignore } from '@/utils/async'
import type { WebViewPort, WebViewService } from '../device/webView'
import { system } from './system'

/** The framework's types leave out what only its HarmonyOS runtime has. */
type HarmonyUni = Uni & { createWebviewContext(id: string, page: unknown): { evalJS(script: string): void } }

const scriptOf = ({ hook, args }: HookCall) =>
  `try{window[${JSON.stringify(hook)}].apply(null,${JSON.stringify(args)})}catch(e){}`

function connectChild(page: Page.PageInstance | undefined): WebViewPort {
  function child() {
    const [view] = page?.$getAppWebview?.().children() ?? []
    if (!view) throw new Error('the page has no web view')
    return view
  }

  return {
    callHook: (call) => child().evalJS(scriptOf(call)),
    setVisible: (visible) => (visible ? child().show('none') : child().hide('none')),
    close: ignore,
  }
}

/** HarmonyOS draws a web view within its page and hands out a context for it. */
function connectContext(id: string, page: Page.PageInstance | undefined): WebViewPort {
  return {
    callHook: (call) => (uni as HarmonyUni).createWebviewContext(id, page?.$vm).evalJS(scriptOf(call)),
    setVisible: ignore,
    close: ignore,
  }
}

export const webView: WebViewService = {
  connect(id) {
    // Take the page now, while the host is on top. Later the top page may be another, with another web view.
    const page = getCurrentPages().pop()
    return system.os() === 'harmony' ? connectContext(id, page) : connectChild(page)
  },
}
