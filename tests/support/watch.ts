import type { BrowserContext } from '@playwright/test'
import { originNamed, OTHER_NAMES } from '../../sandbox/core/origins'

declare global {
  interface Window {
    shownToasts: string[]
  }
}

/**
 * A toast is gone after 1.5 seconds, which a busy machine can miss, so each is written down as it appears, a web view's too.
 * The framework's toast and a web view's lie directly in the body: a search of the whole page would slow down long lists.
 */
const RECORD_TOASTS = `
  window.shownToasts = []
  let last = ''
  new MutationObserver(() => {
    const layers = [...(document.body?.children ?? [])]
    const text = layers.find((layer) => layer.matches('#u-a-t, .page-toast'))?.textContent.trim() ?? ''
    if (text && text !== last) top.shownToasts.push(text)
    last = text
  }).observe(document, { childList: true, subtree: true, characterData: true })
`

/** The app's own log lines begin with their tag; a refused request or socket is the browser's to report. */
export const EXPECTED_ERROR = /^\[[\w-]+\] |^Failed to load resource|^WebSocket connection to/

/** Collects into `faults` what must never happen: uncaught errors, 501 answers and requests to another host. */
export async function watchForFaults(context: BrowserContext, origin: string, faults: string[]) {
  const origins = [origin, ...OTHER_NAMES.map((name) => originNamed(name, origin))]
  await context.addInitScript(RECORD_TOASTS)
  context.on('weberror', (error) => faults.push(`uncaught: ${error.error().stack || error.error().message}`))
  // Vue catches what a hook or a handler throws, and only logs it.
  context.on('console', (message) => {
    if (message.type() === 'error' && !EXPECTED_ERROR.test(message.text())) faults.push(`logged: ${message.text()}`)
  })
  context.on('response', (response) => {
    if (response.status() === 501) faults.push(`no sandbox handler: ${response.request().method()} ${response.url()}`)
  })
  context.on('request', (request) => {
    const url = request.url()
    if (/^https?:/.test(url) && !origins.some((own) => url.startsWith(own))) faults.push(`another host: ${url}`)
  })
}
