import assert from 'node:assert'
import { existsSync, readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { withQuery, type Query } from '@/utils/url'

const RELEASE = 'dist/build/h5'

/** The placeholders of `.env`, with which the release is built here. */
export const RELEASE_ORIGIN = 'https://api.qihe.invalid'
export const CONSOLE_ORIGIN = 'https://console.vendor.invalid'

/**
 * Serves the web release to a page from its files, under "/web" alone; whatever server it is set to is answered by the
 * sandbox. Returns the scripts and styles that the page loads, by path.
 */
export async function serveRelease(page: Page, sandboxUrl: string) {
  const loaded = new Map<string, Buffer>()
  await page.route('**/*', async (route) => {
    const { pathname, search } = new URL(route.request().url())
    // The seed's pictures have no origin, so the framework takes them for files of the release.
    const served = /^(?:\/web(?=\/media))?(\/(?:api|media|uploads)\/.*)/.exec(pathname)?.[1]
    if (served) return route.fulfill({ response: await route.fetch({ url: sandboxUrl + served + search }) })

    const path = pathname.replace(/^\/web\/?$/, '/web/index.html').replace(/^\/web/, RELEASE)
    if (!path.startsWith(RELEASE) || !existsSync(path)) return route.fulfill({ status: 404 })
    if (/\.(js|css)$/.test(path)) loaded.set(path, readFileSync(path))
    return route.fulfill({ path })
  })
  return loaded
}

/** Opens a page of the release in the frame of a bare console, which keeps what it is posted in `window.cards`. */
export async function frameRelease(page: Page, path: string, query: Query, consoleOrigin = CONSOLE_ORIGIN) {
  const body = `<script>cards = []; onmessage = ({ data }) => cards.push(data)</script>
    <iframe width="900" height="700" src="${withQuery(RELEASE_ORIGIN + path, query)}"></iframe>`
  await page.route(`${consoleOrigin}/`, (route) => route.fulfill({ contentType: 'text/html', body }))
  await page.goto(consoleOrigin)
}

const HEAVY_MODULE = /node_modules\/(wukongimjssdk|agora-rtc-sdk-ng|mpegts\.js|hls\.js)\//

/** The modules of the IM, RTC and player libraries within these files of the web release. */
export function heavyModulesIn(paths: Iterable<string>) {
  const modules: Record<string, string[]> = JSON.parse(readFileSync(`${RELEASE}.modules.json`, 'utf8'))
  const loaded = [...paths]
  const chunks = Object.entries(modules).filter(([name]) => loaded.some((path) => path.endsWith(name)))
  // A check that finds nothing to look at, or could find nothing anywhere, would always pass.
  assert(
    chunks.length > 0 &&
      Object.values(modules)
        .flat()
        .some((id) => HEAVY_MODULE.test(id)),
  )
  return chunks.flatMap(([, ids]) => ids.filter((id) => HEAVY_MODULE.test(id)))
}
