import { toCardCover } from '@/features/sharing/uploads/thumbnail'
import { copyAndSay } from '@/platform/clipboard'
import { device } from '@/platform/device'
import type { DeviceError } from '@/platform/device/DeviceError'
import { toast } from '@/platform/feedback'
import { createLogger } from '@/utils/logger'

/** "other" is the system's share sheet. */
export type ShareChannel = 'wechat' | 'other'

export const SHARE_INVITATION = '分享给您精彩内容，快来一起看看吧！'

const log = createLogger('systemShare')

function openSheet(share: () => Promise<void>) {
  if (!device.shareSheet.isAvailable()) return toast('当前环境不支持系统分享')
  share().catch((error: DeviceError) => {
    if (error.cancelled) return
    log.warn('系统分享调用失败', error)
    toast('系统分享调用失败')
  })
}

/** Hands a picture to the system's share sheet. */
export const systemShareImage = (filePath: string) => openSheet(() => device.shareSheet.shareImage(filePath))

/** Sends a link with the usual invitation by either channel. Settles only when WeChat answers, and rejects with it. */
export async function shareLink(channel: ShareChannel, card: { link: string; title: string; imageUrl: string }) {
  if (channel === 'other') {
    const text = [card.title, SHARE_INVITATION].filter(Boolean).join('\n')
    openSheet(() => device.shareSheet.shareText({ text, link: card.link }))
  } else {
    const imageUrl = toCardCover(card.imageUrl)
    await device.wechat.shareWebPage({ ...card, imageUrl, description: SHARE_INVITATION })
  }
}

const copyLink = (link: string) => copyAndSay(link, '链接已复制', 'success')

/** Hands a link to the system's share sheet, and copies it where that does not work. */
export async function shareLinkOrCopy(content: { text: string; link: string }) {
  if (!device.shareSheet.isAvailable()) return copyLink(content.link)
  await device.shareSheet.shareText(content).catch(() => copyLink(content.link))
}
