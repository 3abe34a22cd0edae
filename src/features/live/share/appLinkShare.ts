import { settings } from '@/common/settings'
import { LIVE_VIEWER_PATH } from '@/features/live/room/paths'
import { appLandingLink, appMarketLink, fetchDomain } from '@/features/sharing/share/appLinks'
import { defaultLiveCoverUrl } from '@/features/sharing/share/defaultPictures'
import { generate } from '@/features/sharing/share/generate'
import { createSceneCode, JUMPER_PAGE } from '@/features/sharing/share/sceneCodes'
import { shareLink, type ShareChannel } from '@/features/sharing/share/systemShare'
import { alert, toast } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { withQuery } from '@/utils/url'

export interface LiveAppLinkShare {
  /** "link" leads through the app market, "link2" through the landing page. */
  kind: 'link' | 'link2'
  channel: ShareChannel
  bindLiveId: string
  sharerId: string
  campPeriod?: string
  title: string
  coverUrl: string
}

const FOR_A_DAY = { is_new: true, expire: 24 }
const NO_LINK = '链接生成失败'

const mapToCode = (value: string) => generate(() => createSceneCode(value, FOR_A_DAY))

/** The link's scene code leads to the jumper, which records the sharer and then opens the room by a second code. */
async function createLinkCode({ bindLiveId, sharerId, campPeriod }: LiveAppLinkShare) {
  const query = { live_id: bindLiveId, sharer_id: sharerId, campPeriod: campPeriod || undefined }
  const scene = await mapToCode(withQuery(LIVE_VIEWER_PATH.slice(1), query))
  return scene && mapToCode(withQuery(JUMPER_PAGE, { scene }))
}

const marketLink = (code: string) => (settings.appMarketHost ? appMarketLink(code) : void toast(NO_LINK))

async function landingLink(code: string) {
  const landingPage = await whileHere(fetchDomain('app_domain'))
  if (landingPage) return appLandingLink(landingPage, code)
  await alert({ content: 'openinstall落地页网址未配置' })
  return undefined
}

/** Shares a link that opens the room in the app. Rejects when a request or WeChat fails, or once the user has left. */
export async function shareLiveAppLink(share: LiveAppLinkShare) {
  const code = await createLinkCode(share)
  if (!code) return toast(NO_LINK)
  const link = share.kind === 'link' ? marketLink(code) : await landingLink(code)
  if (!link) return

  await shareLink(share.channel, { link, title: share.title, imageUrl: share.coverUrl || defaultLiveCoverUrl })
}
