import type { Page } from '@playwright/test'
import type { Query } from '@/utils/url'
import { meter } from './measure'

/** Keeps the ids of the running timers in `window.runningTimers`. */
function trackTimers() {
  const { setTimeout, setInterval, clearTimeout } = window
  const running = new Set<number>()
  const clear = (id: number) => running.delete(id) && clearTimeout(id)
  const keep = (id: number) => running.add(id) && id

  Object.assign(window, {
    runningTimers: running,
    clearTimeout: clear,
    clearInterval: clear,
    setInterval: (task: () => void, ms: number) => keep(setInterval(task, ms)),
    setTimeout(task: () => void, ms: number) {
      const id: number = keep(setTimeout(() => running.delete(id) && task(), ms))
      return id
    },
  })
}

/** Long enough for toasts, debounces and animations to run out. */
const SETTLE_MS = 3000
/** The framework's time-out for a page's code holds that page's first instance for a minute, which would hide a leak. */
const FIRST_SETTLE_MS = 61_000

/** Call it before the app opens; the returned function counts what the app holds on to. */
export async function watchResources(page: Page) {
  await page.addInitScript(trackTimers)

  let settleMs = FIRST_SETTLE_MS

  return async function count() {
    await page.waitForTimeout(settleMs)
    settleMs = SETTLE_MS
    const { heapMb, listeners } = await meter(page)
    const timers = await page.evaluate((): number => Reflect.get(window, 'runningTimers').size)
    return { heap: await heapMb(), listeners: await listeners(), timers }
  }
}

/** Opens a page on top as `uni.navigateTo` does, which the bundle keeps to itself. */
export function pushPage(page: Page, path: string, query: Query = {}) {
  return page.evaluate(
    async (route) => {
      const { $router } = Reflect.get(document.querySelector('#app') as Element, '__vue_app__').config.globalProperties
      await $router.push({ ...route, state: { __id__: Date.now(), __type__: 'navigateTo' } })
    },
    { path, query },
  )
}
