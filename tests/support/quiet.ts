import type { Page, Request } from '@playwright/test'
import { sleep } from '@/utils/async'

const QUIET_MS = 200

/** Returns a function that waits until the page has stopped loading code and, unless told otherwise, data. */
export function watchTraffic(page: Page) {
  const open = new Set<Request>()
  let lastActivity = Date.now()

  function started(request: Request) {
    // A stream never ends, so media is not waited for.
    if (request.url().includes('/media/')) return
    open.add(request)
    lastActivity = Date.now()
  }

  function ended(request: Request) {
    if (open.delete(request)) lastActivity = Date.now()
  }

  page.on('request', started).on('requestfinished', ended).on('requestfailed', ended)
  page.on('domcontentloaded', () => open.clear())

  return async function quiet({ waitForAnswers = true } = {}) {
    const isAwaited = (request: Request) => waitForAnswers || request.resourceType() !== 'xhr'
    // A page that polls is never quiet; it gets five seconds.
    const deadline = Date.now() + 5000
    lastActivity = Date.now()
    while (Date.now() < deadline && ([...open].some(isAwaited) || Date.now() - lastActivity < QUIET_MS)) await sleep(25)
  }
}
