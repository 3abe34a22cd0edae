import type { PageHooks } from '@/api/types/bridge'
import { createLogger } from '@/utils/logger'
import { asList, asRecord, asText } from '@/utils/loose'

const log = createLogger('bridge')

/** Lets the host call these functions. They live on the window, where a phone's scripts look for them. */
export function exposeHooks<Hooks extends PageHooks<Hooks>>(hooks: Partial<Hooks>) {
  Object.assign(window, hooks)
}

/** Does nothing without such a hook; a failure inside it stays there. */
export function callHook(name: string, ...args: unknown[]) {
  const hook: unknown = Reflect.get(window, name)
  try {
    if (typeof hook === 'function') hook(...args)
  } catch (error) {
    log.warn(name, error)
  }
}

/** In a browser the host's calls come as messages of the parent window. */
export function hearParentWindow() {
  window.addEventListener('message', ({ source, origin, data }) => {
    if (source !== window.parent || origin !== location.origin) return
    const { hook, args } = asRecord(data)
    callHook(asText(hook), ...asList(args))
  })
}
