import type { AgentConsoleService } from '../device/agentConsole'

const PRESSABLE = ':is([role=button], [role=tab], [role=checkbox], [role=link]):not([tabindex])'

let keyboardEnabled = false
let openAddress: ((address: string) => void) | undefined
let reopen: (() => void) | undefined
let isFromOutside = false
let reopening: ReturnType<typeof setTimeout> | undefined

/** The app's own navigations leave a state, and an address from outside has none. For it the router would keep the open page. */
function holdRouterBack(event: PopStateEvent) {
  isFromOutside = !event.state
  if (!isFromOutside) return
  event.stopImmediatePropagation()
  reopening = setTimeout(() => reopen?.(), 100)
}

/** Follows the event above, unless the address is the one that is open already. */
function hearAddress() {
  clearTimeout(reopening)
  if (isFromOutside) openAddress?.(location.hash.slice(1))
}

function makeFocusable() {
  document.querySelectorAll(PRESSABLE).forEach((control) => control.setAttribute('tabindex', '0'))
}

// Enter and Space press the focused control on key-up, not key-down. The framework's modal confirms on Enter's key-up,
// so an earlier press would confirm the very modal that it opens. Keys that go down while a modal shows are left to it.
function pressWithKeys() {
  let held: HTMLElement | undefined
  addEventListener('keydown', (event) => {
    const target = event.target as HTMLElement
    const modalShows = document.querySelector('uni-modal')?.getClientRects().length
    held = ['Enter', ' '].includes(event.key) && target.matches('[role][tabindex]') && !modalShows ? target : undefined
    if (held) event.preventDefault()
  })
  addEventListener('keyup', () => {
    held?.click()
    held = undefined
  })
}

export const agentConsole: AgentConsoleService = {
  place: () => (parent === window ? 'window' : 'frame'),

  postToParent(message, origin) {
    if (parent !== window) parent.postMessage(message, origin)
  },

  openWindow: (address, features) => Boolean(window.open(address, '_blank', features)),

  onNewAddress(...hearers) {
    ;[openAddress, reopen] = hearers
    // Captured, so that it comes before the router.
    addEventListener('popstate', holdRouterBack, true)
    addEventListener('hashchange', hearAddress)
  },

  enableKeyboard() {
    if (keyboardEnabled) return
    keyboardEnabled = true
    new MutationObserver(makeFocusable).observe(document.body, { childList: true, subtree: true })
    pressWithKeys()
  },
}
