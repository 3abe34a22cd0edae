import type { AgentConsoleService } from '../device/agentConsole'

const PRESSABLE = ':is([role=button], [role=tab], [role=checkbox], [role=link]):not([tabindex])'

let keyboardEnabled = false

function makeFocusable() {
  document.querySelectorAll(PRESSABLE).forEach((control) => control.setAttribute('tabindex', '0'))
}

// The framework's modal confirms when Enter comes up. So a press waits for that too, or it would confirm the modal that
// it opens, and a key that goes down while a modal shows belongs to the modal.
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

  enableKeyboard() {
    if (keyboardEnabled) return
    keyboardEnabled = true
    new MutationObserver(makeFocusable).observe(document.body, { childList: true, subtree: true })
    pressWithKeys()
  },
}
