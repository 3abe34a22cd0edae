import { onScopeDispose, ref } from 'vue'
import type { BridgeMessage, HookCall, PageHooks } from '@/api/types/bridge'
import { device } from '@/platform/device'
import { setGlobalHook } from '@/platform/globalHook'
import { useBackKey } from '@/platform/wayHome'
import { freshId } from '@/utils/bridge'
import { createLogger } from '@/utils/logger'
import { asRecord, asText, type LooseRecord } from '@/utils/loose'

export interface WebViewBridgeOptions<Message extends BridgeMessage> {
  /** By message type. The fields come from another program, so each handler checks its own. */
  handlers: Record<Message['type'], (message: LooseRecord) => unknown>
  /** The page has loaded and its hooks can be called; runs again after each reload. */
  onLoad?: () => void
  /** The name in the app's global data under which the page may also call its host directly. */
  directHook?: string
}

/** What `BridgedWebView` needs of a bridge. */
export interface WebViewLink {
  id: string
  receive(message: unknown): void
  /** The page is gone: calls wait for the next one. */
  disconnect(): void
}

export interface WebViewBridge<Hooks extends PageHooks<Hooks>> extends WebViewLink {
  /** Calls a hook of the page, if it has one of that name. A call made before the page has loaded waits for it. */
  call<Name extends keyof Hooks & string>(hook: Name, ...args: Parameters<Hooks[Name]>): void
  setVisible(visible: boolean): void
}

const log = createLogger('webView')

/** The host's end of the bridge to one of the app's own web pages, which `BridgedWebView` shows. */
export function useWebViewBridge<Message extends BridgeMessage, Hooks extends PageHooks<Hooks>>({
  handlers,
  onLoad,
  directHook,
}: WebViewBridgeOptions<Message>): WebViewBridge<Hooks> {
  const id = `web-view-${freshId()}`
  const port = device.webView.connect(id, receive)
  const handlerOfType = new Map<unknown, (message: LooseRecord) => unknown>(Object.entries(handlers))
  const handledOnce = new Set<unknown>()
  const waiting: HookCall[] = []
  const hasLayer = ref(false)
  const isVisible = ref(true)
  let pageId: string | undefined

  function usePort(action: () => void) {
    try {
      action()
    } catch (error) {
      log.warn('the page cannot be reached', error)
    }
  }

  function send(call: HookCall) {
    if (pageId === undefined) waiting.push(call)
    else usePort(() => port.callHook(call))
  }

  function disconnect() {
    pageId = undefined
    hasLayer.value = false
  }

  function greet(greeterId: string) {
    const isNewPage = greeterId !== pageId
    pageId = greeterId
    send({ hook: '__bridgeListening', args: [] })
    waiting.splice(0).forEach(send)
    if (isNewPage) onLoad?.()
  }

  function receive(value: unknown) {
    const message = asRecord(value)
    if (message.type === 'bridgeHello') return greet(asText(message.pageId))
    if (message.type === 'bridgeLayer') return void (hasLayer.value = message.isOpen === true)
    if (handledOnce.has(message.onceId)) return
    if (message.onceId) handledOnce.add(message.onceId)
    handlerOfType.get(message.type)?.(message)
  }

  /** Any web view can call the global hook, so it accepts only messages that carry our own page's id. */
  function receiveDirectly(message: unknown) {
    if (pageId && asRecord(message).pageId === pageId) receive(message)
  }

  useBackKey(
    () => send({ hook: '__bridgeBack', args: [] }),
    () => hasLayer.value && isVisible.value,
  )
  onScopeDispose(port.close)
  if (directHook) onScopeDispose(setGlobalHook(directHook, receiveDirectly))

  return {
    id,
    receive,
    disconnect,
    call: (hook, ...args) => send({ hook, args }),
    setVisible(visible) {
      isVisible.value = visible
      usePort(() => port.setVisible(visible))
    },
  }
}
