import assert from 'node:assert'
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'

const RELEASE = 'dist/build/h5'

/**
 * Serves the web release to a page from its files; whatever server it is set to is answered by the sandbox.
 * Returns the scripts and styles that the page loads, by path.
 */
export async function serveRelease(page: Page, sandboxUrl: string) {
  const loaded = new Map<string, Buffer>()
  await page.route('**/*', async (route) => {
    const { pathname, search } = new URL(route.request().url())
    if (/^\/(api|media)\//.test(pathname)) {
      return route.fulfill({ response: await route.fetch({ url: sandboxUrl + pathname + search }) })
    }
    const path = RELEASE + (pathname === '/' ? '/index.html' : pathname)
    if (/\.(js|css)$/.test(path)) loaded.set(path, readFileSync(path))
    return route.fulfill({ path })
  })
  return loaded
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
