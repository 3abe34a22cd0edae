import { settings } from '@/common/settings'
import { writeKouling } from '@/features/app/links/shareCode'
import { LIVE_VIEWER_PATH } from '@/features/live/room/paths'
import { appLandingLink, appMarketLink, fetchDomain } from '@/features/sharing/share/appLinks'
import { defaultLiveCoverUrl } from '@/features/sharing/share/defaultPictures'
import { generate } from '@/features/sharing/share/generate'
import { createSceneCode, JUMPER_PAGE } from '@/features/sharing/share/sceneCodes'
import { shareLink, type ShareChannel } from '@/features/sharing/share/systemShare'
import { copyAndSay } from '@/platform/clipboard'
import { alert, confirm, toast } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { withQuery } from '@/utils/url'

/** Which live, and through whom the customer comes to it. */
export interface LiveInvitation {
  bindLiveId: string
  sharerId: string
  campPeriod?: string
}

export interface LiveAppLinkShare extends LiveInvitation {
  /** "link" leads through the app market, "link2" through the landing page. */
  kind: 'link' | 'link2'
  channel: ShareChannel
  title: string
  coverUrl: string
}

export const USUAL_HOURS = 24
const NO_LINK = '链接生成失败'

const mapToCode = (value: string, expire = USUAL_HOURS) =>
  generate(() => createSceneCode(value, { is_new: true, expire }))

function createRoomCode({ bindLiveId, sharerId, campPeriod }: LiveInvitation, hours?: number) {
  const query = { live_id: bindLiveId, sharer_id: sharerId, campPeriod: campPeriod || undefined }
  return mapToCode(withQuery(LIVE_VIEWER_PATH.slice(1), query), hours)
}

/** The link's scene code leads to the jumper, which records the sharer and then opens the room by a second code. */
async function createLinkCode(live: LiveInvitation) {
  const scene = await createRoomCode(live)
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

/** Shows a text for copying, by which the app on another phone opens the room. */
export async function offerShareCode(live: LiveInvitation, hours: number) {
  const code = await createRoomCode(live, hours)
  if (!code) return toast('口令生成失败')
  const content = writeKouling(code)
  const wanted = await confirm({ title: 'APP看课口令生成成功', content, confirmText: '复制' })
  if (wanted) await copyAndSay(content, '已复制到粘贴板', 'success')
}
