/*
 * Watches the page's finished requests and, when one has asked for an SMS code, fetches that code
 * from the sandbox and shows it in a passing banner.
 */
import { apiCatalog } from '@/api/catalog'
import { ignore } from '@/utils/async'
import { element } from './sheet'

const SHOWN_MS = 20_000
/**
 * Without `pointer-events: none` the banner would swallow taps on the page beneath it.
 */
const LOOK = `position: fixed; inset: 8px 8px auto; z-index: 2000; padding: 10px 14px; border-radius: 14px;
  background: #2b2620; color: #fff; font-size: 15px; pointer-events: none`

async function showCodeSentTo(phone: string | null) {
  const code = await (await fetch(`/sandbox/sms/${phone}`)).text()
  const banner = element('aside', { ariaLabel: '模拟手机：短信' }, `模拟短信：【栖禾健康】您的动态码是 ${code}`)
  banner.style.cssText = LOOK
  document.body.append(banner)
  setTimeout(() => banner.remove(), SHOWN_MS)
}

// The app knows nothing of the SMS itself, so this phone watches for the request that causes one.
new PerformanceObserver((entries) => {
  for (const entry of entries.getEntries() as PerformanceResourceTiming[]) {
    const { pathname, searchParams } = new URL(entry.name)
    // The status matters too: a refused request causes no banner.
    const sent = pathname === apiCatalog.getSmsCode.url && entry.responseStatus === 200
    if (sent) showCodeSentTo(searchParams.get('phone')).catch(ignore)
  }
}).observe({ type: 'resource' })
