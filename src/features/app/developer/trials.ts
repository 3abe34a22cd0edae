/*
 * Gives a developer one function for each of several device features: launching and sharing a mini
 * program, signing in with WeChat and cropping a picture. Each function starts the call at once
 * and returns its promise, with success and failure both handled, so a caller sees the outcome in
 * the log and not as a rejection. A sample poster is exported beside them as plain data.
 */
import type { ComponentPublicInstance } from 'vue'
import { settings } from '@/common/settings'
import { fallbackWebUrl } from '@/features/sharing/miniProgram/paths'
import { defaultSharePicture } from '@/features/sharing/share/defaultPictures'
import { cropImg } from '@/features/sharing/share/poster/cropImg'
import type { Poster } from '@/features/sharing/share/poster/description'
import { device } from '@/platform/device'
import { ignore } from '@/utils/async'
import { createLogger } from '@/utils/logger'

// What a developer tries on a real phone. The outcomes go to the log.

const log = createLogger('testPage')

const miniProgramAt = (path: string) => ({ id: settings.miniProgramId, path, webUrl: fallbackWebUrl() })

export const tryLaunch = () =>
  device.wechat.launchMiniProgram(miniProgramAt('pages/mine/subPackages/healthRecord/list')).then(
    () => log.info('跳转成功'),
    (error) => log.warn('跳转失败', error),
  )

/** The code itself stays out of the log. */
export const tryLogin = () => device.wechat.authorize().then(() => log.info('微信登录成功 =>'), ignore)

export const tryShare = () =>
  device.wechat
    .shareMiniProgram({ ...miniProgramAt('pages/index/index'), title: '这是分享标题', imageUrl: defaultSharePicture })
    .then(
      () => log.info('分享成功'),
      (error) => log.warn('分享失败', error),
    )

/**
 * The side is passed twice, as width and height, so the crop is square. A failure goes to ignore
 * and leaves no log line.
 */
export const tryCrop = (side: number, owner: ComponentPublicInstance) =>
  cropImg(defaultSharePicture, side, side, owner).then((path) => log.info('裁剪结果', path), ignore)

/**
 * Without "as const", kind would widen to string and the spread lines below would no longer fit
 * the poster's element type.
 */
const line = { kind: 'text', width: 650, size: 56, lineHeight: 80, maxLines: 1 } as const

export const SAMPLE_POSTER: Poster = {
  width: 750,
  height: 1000,
  elements: [
    { ...line, text: '夏日清凉特惠', left: 50, top: 60, color: '#333' },
    { kind: 'qr', text: 'abccc', left: 150, top: 260, width: 450, height: 450 },
    { ...line, text: '立即抢购', left: 263, top: 820, color: '#ff6a00' },
  ],
}
