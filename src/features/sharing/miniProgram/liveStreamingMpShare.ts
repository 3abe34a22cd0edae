/*
 * Shares a live room through the pharmacy's mini program, either as a code picture or as a WeChat
 * card. Both ways normalise the input first and build the same viewer path. The code needs three
 * requests in order: a scene code for the path, the mini program's ids, then the picture. They
 * differ in how they stop: the code function throws after telling the user, while the card
 * function toasts and returns.
 */
import type { Id } from '@/api/types/common'
import { defaultLiveCoverUrl } from '@/features/sharing/share/defaultPictures'
import { generate } from '@/features/sharing/share/generate'
import { createSceneCode, fetchCodePicture } from '@/features/sharing/share/sceneCodes'
import { toCardCover } from '@/features/sharing/uploads/thumbnail'
import { device } from '@/platform/device'
import { toast } from '@/platform/feedback'
import { ignoreApiError } from '@/utils/failure'
import { firstText } from '@/utils/loose'
import { getLiveStreamingAppInfo, headersFor } from './ids'
import { buildMpLivePlayerPath, fallbackWebUrl } from './paths'
import { missing, reportAs } from './report'

export interface LiveShare {
  bindLiveId?: Id | null
  sharerId?: Id | null
  coverUrl?: string | null
  title?: string | null
}

/** Callers compare the chosen item with these texts. */
export const liveShareMenuItems = [
  'APP直播链接（应用宝）',
  'APP直播链接（市场）',
  '小程序直播链接',
  '小程序直播二维码',
] as const

const CODE_LIFETIME_HOURS = 24
const NO_LIVE = '缺少直播信息'
const NO_SHARER = '请先登录'
const NO_APP_ID = '缺少直播小程序 AppID'

/**
 * Turns ids into trimmed text, so 5 becomes "5" and " 7 " becomes "7". Missing ids come out empty,
 * which callers must check; cover and title have defaults.
 */
export const readLiveShare = (share: LiveShare) => ({
  liveId: firstText(share.bindLiveId),
  sharerId: firstText(share.sharerId),
  cover: firstText(share.coverUrl, defaultLiveCoverUrl),
  title: firstText(share.title, '直播间'),
})

const fetchIds = () => getLiveStreamingAppInfo().catch(reportAs('getLiveStreamingApp', '获取小程序信息失败'))

/** The address of the mini-program code that opens a live room. Every failure is shown and rejects. */
export async function getLiveStreamingMiniProgramQrCode(share: LiveShare) {
  const { liveId, sharerId } = readLiveShare(share)
  if (!liveId) throw missing('bindLiveId', NO_LIVE)
  if (!sharerId) throw missing('sharerId', NO_SHARER)

  const path = buildMpLivePlayerPath(liveId, sharerId)
  const scene = await createSceneCode(path, { is_new: true, expire: CODE_LIFETIME_HOURS }).catch(
    reportAs('QrCodeMap', '链接生成失败'),
  )
  // The request can succeed and still bring no scene, so an empty result is handled apart from a
  // rejection, with the same text for the user.
  if (!scene) throw missing('sceneId', '链接生成失败')

  const { appId } = await fetchIds()
  if (!appId) throw missing('appId', NO_APP_ID)

  // The picture is requested on behalf of the pharmacy's mini program, hence the app id in the
  // headers.
  const picture = await fetchCodePicture(scene, headersFor(appId)).catch(reportAs('getQrCode', '二维码生成失败'))
  if (!picture) throw missing('qr image', '二维码生成失败')
  return picture
}

/** Sends a live room to a WeChat chat as a card. Rejects with WeChat's own failure, which is not shown here. */
export async function shareLiveStreamingMiniProgram(share: LiveShare) {
  const { liveId, sharerId, cover, title } = readLiveShare(share)
  if (!liveId) return toast(NO_LIVE)
  if (!sharerId) return toast(NO_SHARER)

  // A failed fetch has already been toasted by `fetchIds`, so it is dropped here and the empty
  // result just ends the share.
  const ids = await generate(() => fetchIds().catch(ignoreApiError), '加载中...')
  if (!ids) return
  if (!ids.orgId) return toast('缺少微信小程序原始ID')
  // The card itself names only the account id, yet it is not sent without an app id either.
  if (!ids.appId) return toast(NO_APP_ID)

  const path = buildMpLivePlayerPath(liveId, sharerId)
  const imageUrl = toCardCover(cover)
  await device.wechat.shareMiniProgram({ id: ids.orgId, path, webUrl: fallbackWebUrl(path), title, imageUrl })
}
