import { watch } from 'vue'
import type { BridgeHello, BridgeHooks, BridgeLayer, BridgeMessage, BridgeStamp } from '@/api/types/bridge'
import { freshId } from '@/utils/bridge'
import { hasHost, isFramed, sendByChannel, sendDirectly } from './channel'
import { closeTopLayer, hasLayer } from '../layers'
import { exposeHooks, hearParentWindow } from './hooks'

const HELLO_EVERY_MS = 100

/**
 * Opens the page's end of the bridge, once per page. A phone drops what is posted while the page starts,
 * so the page says hello until the host answers and keeps its posts, in order, until then.
 */
export function connectToHost<Message extends BridgeMessage>() {
  const stamp: BridgeStamp = { pageId: freshId() }
  const waiting: (() => void)[] = []
  let listening = false

  function sayHello() {
    if (listening) return
    setTimeout(sayHello, HELLO_EVERY_MS)
    sendByChannel({ type: 'bridgeHello', ...stamp } satisfies BridgeHello)
  }

  function whenBridgeReady(task: () => void) {
    if (listening) task()
    else waiting.push(task)
  }

  function post(message: Message) {
    whenBridgeReady(() => sendByChannel({ ...message, ...stamp }))
  }

  /**
   * Sends by the channel and the global hook at once, as a phone's channel may be slow. The host drops the second copy.
   */
  function postByBothPaths(message: Message, globalHook: string) {
    const stamped = { ...message, ...stamp, onceId: freshId() }
    whenBridgeReady(() => {
      sendByChannel(stamped)
      sendDirectly(globalHook, stamped)
    })
  }

  exposeHooks<BridgeHooks>({
    __bridgeListening() {
      listening = true
      waiting.splice(0).forEach((task) => task())
    },
    __bridgeBack: closeTopLayer,
  })
  watch(hasLayer, (isOpen) =>
    whenBridgeReady(() => sendByChannel({ type: 'bridgeLayer', isOpen, ...stamp } satisfies BridgeLayer)),
  )
  if (isFramed()) hearParentWindow()
  // Say hello in a later task, so that the page has exposed its hooks before the host calls them.
  if (hasHost()) setTimeout(sayHello)

  return { whenBridgeReady, post, postByBothPaths }
}
