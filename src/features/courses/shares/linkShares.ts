/*
 * Shares a lesson as an app market link, or as a mini program's short link or code. A scene is
 * created from the share first, and the link or picture is then made from it. For the mini
 * program, the headers that name its app id are fetched before that request.
 */
import dayjs from 'dayjs'
import { apiRequest } from '@/common/request'
import { headersFor, readMiniProgramIds } from '@/features/sharing/miniProgram/ids'
import { appMarketLink } from '@/features/sharing/share/appLinks'
import { generate } from '@/features/sharing/share/generate'
import { fetchCodePicture, fetchShortLink } from '@/features/sharing/share/sceneCodes'
import { chooseAction } from '@/platform/feedback'
import { shareCodePicture, showPoster } from './posterShares'
import { deliverLink, fail, failWith, type Share, type ShareTerms } from './share'
import { createShareScene } from './shareScenes'

export async function shareMarketLink(share: Share) {
  deliverLink(share, appMarketLink(await createShareScene(share)))
}

/** WeChat's link lives to the end of the day after the class; 0 is for good. */
function urlLinkExpiry({ window }: ShareTerms) {
  // An end_time of 2025-03-05T01:30:00+08:00 gives 2025-03-06 23:59:59 on the device's clock, in
  // milliseconds. Cutting out the day as text keeps the device's time zone from shifting it.
  return window ? dayjs(window.end_time.slice(0, 10)).add(1, 'day').endOf('day').millisecond(0).valueOf() : 0
}

async function miniProgramHeaders() {
  const answer = await generate(() => apiRequest('getLiveApp')).catch(failWith('获取小程序信息失败'))
  return headersFor(readMiniProgramIds(answer).appId || fail('缺少小程序 AppID'))
}

async function mpJumperShortLink(share: Share, scene: string) {
  const options = { expire_type: 0, expire_time: urlLinkExpiry(share), ...(await miniProgramHeaders()) }
  const link = await generate(() => fetchShortLink(scene, options)).catch(failWith('生成短链失败'))
  deliverLink(share, link || fail('短链缺失'))
}

async function mpJumperQr(share: Share, scene: string) {
  const headers = await miniProgramHeaders()
  const qrUrl =
    (await generate(() => fetchCodePicture(scene, headers)).catch(failWith('生成失败'))) || fail('二维码生成失败')
  if (share.channel === 'other') await shareCodePicture(qrUrl, '下载太阳码失败')
  else await showPoster(share, { qrUrl, qrAsSunCodeImage: true }, '生成失败')
}

export async function shareMiniProgram(share: Share) {
  const form = await chooseAction(['短链', '二维码'])
  // The scene is created only after a choice, so closing the sheet without one requests nothing.
  if (form) await (form === '短链' ? mpJumperShortLink : mpJumperQr)(share, await createShareScene(share))
}
