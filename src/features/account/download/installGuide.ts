/*
 * Shares the installation video of a store, either as a WeChat web page card or, for other
 * targets, as a text with the link.
 */
import { settings } from '@/common/settings'
import { shareLinkOrCopy, type ShareChannel } from '@/features/sharing/share/systemShare'
import { toCardCover } from '@/features/sharing/uploads/thumbnail'
import { device } from '@/platform/device'
import type { DeviceError } from '@/platform/device/DeviceError'
import { toast } from '@/platform/feedback'
import type { DownloadChannel } from './channels'

export async function shareInstallGuide({ name, video_url: link, video_cover }: DownloadChannel, target: ShareChannel) {
  const description = `为您分享${settings.appName}在「${name}」的下载安装指引，请按视频步骤操作。`
  if (target === 'other') return shareLinkOrCopy({ text: description, link })

  // A user who cancels gets no message; another failure shows a toast, and the promise still
  // resolves.
  await device.wechat
    .shareWebPage({ link, title: `${name} · 安装指引`, description, imageUrl: toCardCover(video_cover) })
    .catch((error: DeviceError) => error.cancelled || toast('分享失败'))
}
