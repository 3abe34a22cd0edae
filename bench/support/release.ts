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
