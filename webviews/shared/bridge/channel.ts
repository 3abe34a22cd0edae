import library from '@dcloudio/uni-webview-js'
import { encodeValue } from '@/utils/url'

// How a message physically leaves the page: to the parent window in a browser, by the framework's library on a phone.

interface NativeView {
  id: string
  opener(): NativeView | null
  parent(): NativeView | null
  children(): NativeView[]
  evalJS(script: string): void
}

interface PhoneWindow {
  plus?: { webview: { currentWebview(): NativeView; all(): NativeView[] } }
  /** The framework's newer runtimes have one of these two channels, which its published library does not know yet. */
  __uniapp_x_postMessage?(message: { data: object }): void
  __uniapp_x_?: { postMessage(json: string): void }
}

const phone = window as PhoneWindow

export const isFramed = () => window.parent !== window

/** False when the page was opened by itself, outside the app. */
export const hasHost = () =>
  isFramed() ||
  Boolean(phone.__uniapp_x_postMessage ?? phone.__uniapp_x_) ||
  /uni-app|Html5Plus/i.test(navigator.userAgent)

export function sendByChannel(message: object) {
  // Through JSON, as on a phone: a reactive object cannot be cloned into another window.
  const data: object = JSON.parse(JSON.stringify(message))
  if (isFramed()) window.parent.postMessage(data, location.origin)
  else if (phone.__uniapp_x_postMessage) phone.__uniapp_x_postMessage({ data })
  else if (phone.__uniapp_x_) phone.__uniapp_x_.postMessage(JSON.stringify({ data }))
  else library.webView.postMessage({ data })
}

/** On some phones a web view has no opener. */
function resolveLiveShellOpenerWebview() {
  const views = phone.plus?.webview
  if (!views) return undefined
  const own = views.currentWebview()
  const holdsOwn = (view: NativeView) => view.id !== own.id && view.children().some(({ id }) => id === own.id)
  return own.opener() ?? own.parent() ?? views.all().reverse().find(holdsOwn)
}

/** Calls a function in the app's global data, where the phone allows that. */
export function sendDirectly(globalHook: string, message: object) {
  const literal = encodeValue(JSON.stringify(message)).replace(/'/g, '%27')
  const call = `getApp().globalData.${globalHook}(JSON.parse(decodeURIComponent('${literal}')))`
  try {
    resolveLiveShellOpenerWebview()?.evalJS(`try{${call}}catch(e){}`)
  } catch {
    // Harmless: the message is also sent through the channel.
  }
}
