import type { HookCall } from '@/api/types/bridge'

/** The host's hold on one of the app's own web views. It keeps working while another page covers the host. */
export interface WebViewPort {
  callHook(call: HookCall): void
  /** A phone draws a web view above everything else on its page. */
  setVisible(visible: boolean): void
  close(): void
}

export interface WebViewService {
  /**
   * Call it in the set-up of the host page; the web view with this id may come later.
   * `onMessage` gets what does not arrive as a message event of the web view.
   * `expectedOrigin` is for an outside page; otherwise only a page of the app's own origin is heard.
   */
  connect(id: string, onMessage: (message: unknown) => void, expectedOrigin?: () => string): WebViewPort
}
