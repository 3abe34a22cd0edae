/*
 * Turns a share into a QR code, shown on a poster or handed over as a bare picture. A scene is
 * requested first and then put into a landing link, a login link or the request for an official
 * account's code. The share's channel decides the form: for "other", the member login goes out as
 * a plain link, and the account's code falls back to the bare picture when its poster is not
 * delivered.
 */
import { getEnvHeaderTag } from '@/common/environments'
import { apiRequest } from '@/common/request'
import { appLandingLink, fetchDomain, memberLoginLink } from '@/features/sharing/share/appLinks'
import { generate } from '@/features/sharing/share/generate'
import type { PosterData } from '@/features/sharing/share/poster/description'
import { presentPoster } from '@/features/sharing/share/poster/stage'
import { pictureOf } from '@/features/sharing/share/sceneCodes'
import { systemShareImage } from '@/features/sharing/share/systemShare'
import { tryDownload } from '@/platform/http'
import { writeRefValue } from '@/utils/refValue'
import { withQuery } from '@/utils/url'
import { deliverLink, displayOf, fail, failWith, type Share } from './share'
import { requestScene, scenePath } from './shareScenes'

const NO_LINK = '链接生成失败'

/** Resolves with false when the poster did not open, or was not ready in time for the system's share sheet. */
export const showPoster = (share: Share, poster: Omit<PosterData, 'cover'>, failure = '海报生成失败') =>
  presentPoster({ ...displayOf(share), ...poster }, share.stage, share.channel).catch(failWith(failure))

/** Hands a bare code to the system's share sheet. */
export async function shareCodePicture(address: string, failure: string) {
  // The picture must be on the device before it is handed over, so an address that yields no
  // download ends in the caller's failure text.
  systemShareImage((await generate(() => tryDownload(address))) ?? fail(failure))
}

const landingPage = async (name: 'app_domain' | 'feishu_domain') =>
  (await generate(() => fetchDomain(name))) || fail('openinstall落地页网址未配置', { asModal: true })

export async function shareMarketLinkAsQrCode(share: Share) {
  const scene = (await requestScene(scenePath(share), share).catch(failWith(NO_LINK))) || fail(NO_LINK)
  await showPoster(share, { qrUrl: appLandingLink(await landingPage('app_domain'), scene) })
}

export async function shareOaQrCode(share: Share) {
  const value = withQuery(scenePath(share), { env: getEnvHeaderTag() })
  const scene = (await requestScene(value, share).catch(failWith(NO_LINK))) || fail('生成 scene 失败')
  const request = () => apiRequest('getWechatOaQrcode', { scene, expire: share.hours ?? 0 })
  const answer = await generate(request).catch(failWith('服务号二维码生成失败'))
  // An answer without a data field is itself read as the picture's record, with data blanked out.
  const qrUrl = pictureOf(answer.data ?? { ...answer, data: undefined }) || fail('服务号二维码无效')

  const delivered = await showPoster(share, { qrUrl, qrAsSunCodeImage: true })
  if (delivered || share.channel !== 'other') return
  // The poster is closed before the bare code is downloaded and shared in its place.
  writeRefValue(share.stage.showPoster, false)
  await shareCodePicture(qrUrl, '二维码下载失败')
}

/** Leads a new follower to the server's member login, which binds them to the sharer. */
export async function shareMemberLogin(share: Share) {
  const { sharerId, columnId, period, pharmacyId } = share
  const query = { sharer_id: sharerId, column_id: columnId, period_id: period.id, pharmacy_id: pharmacyId }
  const scene = (await requestScene(withQuery('pages/index/index', query), share)) || fail(NO_LINK)
  const link = memberLoginLink(await landingPage('feishu_domain'), scene)

  // The name labels the plain link, and on a poster it replaces the one from displayOf, since
  // showPoster spreads its own argument last.
  const name = 'APP专属接粉'
  if (share.channel === 'other') deliverLink(share, link, name)
  else await showPoster(share, { name, qrUrl: link })
}
