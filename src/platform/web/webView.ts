import type { WebViewService } from '../device/webView'

/** In a browser the framework makes a web view an iframe on the body, which emits no message event. */
export const webView: WebViewService = {
  connect(id, onMessage, expectedOrigin = () => location.origin) {
    const frame = () => document.querySelector<HTMLIFrameElement>(`iframe#${id}`)

    function listen({ source, origin, data }: MessageEvent) {
      if (origin === expectedOrigin() && source && source === frame()?.contentWindow) onMessage(data)
    }
    window.addEventListener('message', listen)

    return {
      callHook: (call) => frame()?.contentWindow?.postMessage(call, location.origin),
      setVisible: (visible) => frame()?.style.setProperty('visibility', visible ? 'visible' : 'hidden'),
      close: () => window.removeEventListener('message', listen),
    }
  },
}
