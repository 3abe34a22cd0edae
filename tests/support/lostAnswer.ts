import { apiCatalog, type ApiName } from '@/api/catalog'
import type { App } from './App'

/** The server carries out the next request to this entry, but its answer gets lost. */
export async function loseAnswer({ page }: App, name: ApiName) {
  const { method, url } = apiCatalog[name]
  let isLost = false
  await page.route(new RegExp(`${url.replace(/:\w+/g, '[^/]+')}$`), async (route) => {
    if (isLost || route.request().method() !== method.toUpperCase()) return route.fallback()
    isLost = true
    await route.fetch()
    await route.abort()
  })
}
