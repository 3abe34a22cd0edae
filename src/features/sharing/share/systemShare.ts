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
  if (!device.shareSheet.isAvailable()) {
    toast('当前环境不支持系统分享')
    return false
  }
  share().catch((error: DeviceError) => {
    if (error.cancelled) return
    log.warn('系统分享调用失败', error)
    toast('系统分享调用失败')
  })
  return true
}

/** Hands a picture to the system's share sheet; false when the phone has none. */
export const systemShareImage = (filePath: string) => openSheet(() => device.shareSheet.shareImage(filePath))

/** Hands a link to the system's share sheet, under its title and description; false when the phone has none. */
export function shareLinkBySystemSheet(content: { title?: string; description?: string; link?: string }) {
  const text = [content.title, content.description || SHARE_INVITATION].filter(Boolean).join('\n')
  return openSheet(() => device.shareSheet.shareText({ text, link: content.link?.trim() || undefined }))
}

/** Sends a link with the usual invitation by either channel. Settles only when WeChat answers, and rejects with it. */
export async function shareLink(channel: ShareChannel, card: { link: string; title: string; imageUrl: string }) {
  if (channel === 'other') shareLinkBySystemSheet(card)
  else {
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
