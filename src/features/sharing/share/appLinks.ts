import type { LiveDomains } from '@/api/types/links'
import { getEnvHeaderTag, getEnvSystemId } from '@/common/environments'
import { apiRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { asRecord, firstText } from '@/utils/loose'
import { withQuery } from '@/utils/url'

/** The address of one of the server's landing pages; "" when it has none. */
export async function fetchDomain(name: keyof LiveDomains) {
  const answer = await apiRequest('getLiveDomain')
  return firstText(asRecord(answer.data ?? answer)[name])
}

/** The app market's page, which hands the scene code to the app once that is installed. */
export function appMarketLink(scene: string) {
  const wakeLink = withQuery(`cjapp://a/c/${scene}`, { env_systeam: getEnvSystemId() })
  const page = `https://${settings.appMarketHost}/o/simple.jsp`
  return withQuery(page, { pkgname: settings.androidPackage, android_schema: wakeLink })
}

/** The same through the landing page at `app_domain`. */
export const appLandingLink = (landingPage: string, scene: string) =>
  withQuery(landingPage, { call_code: scene, env_systeam: getEnvSystemId() })

/** The member login of the site at `feishu_domain`, which binds a new customer to the scene's sharer. */
export const memberLoginLink = (site: string, scene: string) =>
  withQuery(`${site.replace(/\/$/, '')}/member-login`, { scene, env: getEnvHeaderTag() })
