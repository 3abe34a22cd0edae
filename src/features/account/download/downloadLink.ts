/*
 * Makes the link through which someone else gets the app on the signed-in user's invitation. A
 * scene code is created first, since every kind of link carries it, and the store then decides
 * which link is built around it. Each step that cannot go on tells the user and gives undefined,
 * which the next one passes up.
 */
import type { LiveDomains } from '@/api/types/links'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { appLandingLink, appMarketLink, fetchDomain, memberLoginLink } from '@/features/sharing/share/appLinks'
import { createSceneCode, PERMANENT } from '@/features/sharing/share/sceneCodes'
import { alert, toast } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { firstText } from '@/utils/loose'
import { withQuery } from '@/utils/url'
import type { DownloadChannel } from './channels'

/** A new scene code of the home page, with the signed-in user as its sharer. */
async function createInvitation() {
  const sharer_id = firstText(useUserStore().userId)
  // `void` turns the toast's result into undefined, so that a caller cannot take it for a scene
  // code.
  if (!sharer_id) return void toast('请先登录')
  const page = withQuery('pages/index/index', { sharer_id, pharmacy_id: getCurrentPharmacyId() })
  return (await createSceneCode(page, PERMANENT)) || void toast('生成映射失败')
}

async function throughLandingPage(domain: keyof LiveDomains, toLink: (page: string) => string) {
  const page = await withLoading(() => fetchDomain(domain), '生成中...')
  return page ? toLink(page) : void alert({ content: '落地页网址未配置' })
}

/** Without a link, the user has been told why. Rejects when a request fails. */
export async function createDownloadLink({ configKey, shareKind }: DownloadChannel) {
  const scene = await createInvitation()
  if (!scene) return undefined
  // `shareKind` matters only for iOS; the other stores share the member login page.
  if (configKey !== 'ios') return throughLandingPage('feishu_domain', (site) => memberLoginLink(site, scene))
  // This link needs no configured domain, so nothing is fetched for it.
  if (shareKind === 'yyb') return appMarketLink(scene)
  return throughLandingPage('app_domain', (page) => appLandingLink(page, scene))
}
