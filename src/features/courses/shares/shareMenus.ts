import { shareEnrolmentFullChain, shareLessonFullChain } from './documentShares'
import { shareMarketLink, shareMiniProgram } from './linkShares'
import { shareMarketLinkAsQrCode, shareMemberLogin, shareOaQrCode } from './posterShares'
import type { Share } from './share'

/** The kinds of share that the pharmacy has switched on. */
export interface ShareFlags {
  document?: boolean
  miniProgram?: boolean
  serviceAccount?: boolean
}

/** "both" asks for the validity as well as the class window. */
export type DialogMode = 'both' | 'class_start_only'

export interface ShareItem {
  text: string
  run(share: Share): Promise<unknown>
  needs?: keyof ShareFlags
  dialog?: DialogMode
  /** The send check also asks whether the lesson's red packets are funded. */
  checksRedPacket?: boolean
  /** The entry is highlighted, under this heading. */
  heading?: string
  /** Shown for a tap that comes while a share is being made. */
  busyText?: string
}

const heading = '蔓汀直播链接'

const LESSON_MENU: ShareItem[] = [
  { text: '【分享全流程链接】', run: shareLessonFullChain, needs: 'document', dialog: 'class_start_only', heading },
  { text: '小程序看课链接', run: shareMiniProgram, needs: 'miniProgram', dialog: 'both', checksRedPacket: true },
  { text: '服务号看课分享', run: shareOaQrCode, needs: 'serviceAccount', dialog: 'both' },
  { text: 'APP看课链接（应用宝）', run: shareMarketLink, dialog: 'both' },
  { text: 'APP看课二维码（市场）', run: shareMarketLinkAsQrCode, dialog: 'both' },
  { text: 'APP专属接粉二维码', run: shareMemberLogin },
]

const ENROLMENT_MENU: ShareItem[] = [
  { text: '【全链路招生链接】', run: shareEnrolmentFullChain, heading, busyText: '生成中，请稍候' },
  { text: '小程序招生链接', run: shareMiniProgram, needs: 'miniProgram' },
  { text: '服务号招生分享', run: shareOaQrCode, needs: 'serviceAccount' },
  { text: 'APP招生链接（应用宝）', run: shareMarketLink },
  { text: 'APP招生二维码（市场）', run: shareMarketLinkAsQrCode },
]

export const shareMenu = (kind: 'live' | 'enroll', flags: ShareFlags) =>
  (kind === 'live' ? LESSON_MENU : ENROLMENT_MENU).filter(({ needs }) => !needs || flags[needs])
