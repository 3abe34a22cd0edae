import type { ShareCard } from '@/api/types/chat'
import { uploadToOss } from '@/features/sharing/uploads/ossUpload'
import { hideLoading, showLoading, toast } from '@/platform/feedback'
import { getImageInfo, pickImage, type ImageSource } from '@/platform/images'
import { requestAlbumPermission, requestCameraPermission, showAlbumPermissionModal } from '@/platform/permissions'
import { ignore } from '@/utils/async'
import { IMAGE_MARK, MessageType } from '@/utils/imMessage'
import { shareCardText } from '@/utils/shareCard'
import { createLine, type MessageBody } from './chatLine'
import { log } from './log'
import type { Parties } from './parties'
import { sendDirect } from './sendDirect'
import type { Timeline } from './timeline'

async function choosePicture(source: ImageSource) {
  try {
    await (source === 'camera' ? requestCameraPermission() : requestAlbumPermission())
  } catch {
    return undefined
  }
  return pickImage({ sources: [source] }).catch(() => void showAlbumPermissionModal())
}

async function uploadPicture(path: string) {
  showLoading('上传中...')
  try {
    const size = await getImageInfo(path).catch(ignore)
    const { url } = await uploadToOss(path, 'private_chat')
    if (!url) throw new Error('上传未返回地址')
    return { url, width: size?.width ?? 0, height: size?.height ?? 0 }
  } finally {
    hideLoading()
  }
}

/** Each message shows at once as a pending line, which its echo replaces. A failed one stays, and is not sent again. */
export function createSending(parties: Parties, timeline: Timeline) {
  const { self, peer } = parties

  function hasReceiver() {
    if (!peer.unionId) toast('缺少接受者信息，无法发送')
    return Boolean(peer.unionId)
  }

  function showPending(origin: string, body: MessageBody) {
    const fields = { flow: 'out', avatar: self.avatar, time: Date.now(), sending: true } as const
    return timeline.addPending(createLine(origin, body, fields))
  }

  /** Resolves with whether the server took it. */
  async function settle(update: ReturnType<typeof showPending>, sent: Promise<void>, failure: string) {
    try {
      await sent
      update({ sending: false })
      return true
    } catch (error) {
      log.error(failure, error)
      update({ sending: false, failed: true })
      return false
    }
  }

  function sendAsText(origin: string, text: string, failure: string) {
    const type = MessageType.text
    return settle(showPending(origin, { type, text }), sendDirect(parties, { type, content: text }), failure)
  }

  /** Tells whether the text was taken, so that the input can be emptied. */
  function sendText(input: string) {
    const text = input.trim()
    if (!text || !hasReceiver()) return false
    void sendAsText('temp', text, '发送消息失败')
    return true
  }

  async function sendCard(card: ShareCard) {
    if (!peer.unionId) return
    if (!(await sendAsText('share', shareCardText(card), '发送课程分享失败'))) toast('发送失败')
  }

  async function sendPicture(source: ImageSource) {
    const picked = await choosePicture(source)
    if (!picked || !hasReceiver()) return

    const update = showPending('img', { type: MessageType.image, text: '', url: picked.path })
    const sent = uploadPicture(picked.path).then((picture) => {
      // The echo is matched by this address, and may come before the server's answer.
      update({ imageUrl: picture.url })
      return sendDirect(parties, { type: MessageType.image, content: IMAGE_MARK, ...picture })
    })
    if (!(await settle(update, sent, '发送图片失败'))) toast('发送失败')
  }

  return { sendText, sendCard, sendPicture }
}
