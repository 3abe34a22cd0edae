import type { ShareCard } from '@/api/types/chat'
import { signedOutError } from '@/common/request/report'
import { forceLogout, watchSession } from '@/common/session'
import { hasSession, isSignedIn } from '@/common/signIn'
import { useUserInput } from '@/composables/useUserInput'
import { uploadToOss, type OssFolder } from '@/features/sharing/uploads/ossUpload'
import { toast } from '@/platform/feedback'
import { getImageInfo, pickImage, type ImageSource } from '@/platform/images'
import { requestAlbumPermission, requestCameraPermission, showAlbumPermissionModal } from '@/platform/permissions'
import { withLoading } from '@/platform/withLoading'
import { ignore, pollUntil } from '@/utils/async'
import { IMAGE_MARK, MessageType } from '@/utils/imMessage'
import { shareCardText } from '@/utils/shareCard'
import { createLine, type MessageBody } from './chatLine'
import { log } from './log'
import type { Parties } from './parties'
import { sendDirect, type Outgoing } from './sendDirect'
import type { Timeline } from './timeline'

/** Where messages go: to the peer of a chat, or to the many recipients of a mass message. */
export interface Outlet {
  /** The sender's. */
  avatar(): string
  hasReceiver: boolean
  noReceiverText: string
  pictureFolder: OssFolder
  /** A failed picture or card always gives a toast; a failed text only with this. */
  toastsFailedText?: boolean
  /** Resolves with `false` when nobody can tell whether the message has arrived. */
  send(message: Outgoing): Promise<boolean | void>
}

export const outletToPeer = (parties: Parties): Outlet => ({
  avatar: () => parties.self.avatar,
  hasReceiver: Boolean(parties.peer.unionId),
  noReceiverText: '缺少接受者信息，无法发送',
  pictureFolder: 'private_chat',
  send: (message) => sendDirect(parties, message),
})

async function choosePicture(source: ImageSource) {
  try {
    await (source === 'camera' ? requestCameraPermission() : requestAlbumPermission())
    return await pickImage({ sources: [source] })
  } catch {
    return void showAlbumPermissionModal()
  }
}

async function uploadPicture(path: string, folder: OssFolder) {
  const size = await getImageInfo(path).catch(ignore)
  const { url } = await uploadToOss(path, folder)
  if (!url) throw new Error('上传未返回地址')
  return { url, width: size?.width ?? 0, height: size?.height ?? 0 }
}

/** Each message shows at once as a pending line, which its echo replaces. A failed one stays, and is not sent again. */
export function createSending(outlet: Outlet, timeline: Timeline) {
  let lastSend: Promise<unknown> = Promise.resolve()
  /** Back from the login page, the user finds the chat with what waits in it, and not the home page. */
  const noteWaiting = useUserInput(() => !isSignedIn())

  /** What the server refuses because the session has ended goes out once the user has signed in again. */
  async function sendSignedIn(message: Outgoing, accountHasLeft: () => boolean): Promise<boolean | void> {
    if (accountHasLeft()) throw signedOutError()
    try {
      return await outlet.send(message)
    } catch (error) {
      if (isSignedIn()) throw error
      noteWaiting()
      await pollUntil(() => isSignedIn() || accountHasLeft(), { tries: Infinity, everyMs: 500 })
      return sendSignedIn(message, accountHasLeft)
    }
  }

  /** Sends one message after the other, because two requests may overtake each other on the way. */
  function send(message: Outgoing) {
    const accountHasLeft = watchSession()
    const sent = lastSend.then(() => sendSignedIn(message, accountHasLeft))
    lastSend = sent.catch(ignore)
    return sent
  }

  function hasReceiver() {
    if (!outlet.hasReceiver) toast(outlet.noReceiverText)
    return outlet.hasReceiver
  }

  function showPending(origin: string, body: MessageBody) {
    const fields = { flow: 'out', avatar: outlet.avatar(), time: Date.now(), sending: true } as const
    return timeline.addPending(createLine(origin, body, fields))
  }

  /** Resolves with whether the server took it, as far as anybody can tell. */
  async function settle(update: ReturnType<typeof showPending>, sent: Promise<boolean | void>, failure: string) {
    try {
      const unconfirmed = (await sent) === false
      update({ sending: false, unconfirmed })
      return true
    } catch (error) {
      log.error(failure, error)
      update({ sending: false, failed: true })
      return false
    }
  }

  function sendAsText(origin: string, text: string, failure: string) {
    const type = MessageType.text
    return settle(showPending(origin, { type, text }), send({ type, content: text }), failure)
  }

  /** Tells whether the text was taken, so that the input can be emptied. */
  function sendText(input: string) {
    const text = input.trim()
    if (!text || !hasReceiver()) return false
    // The text waits in the input while the user signs in.
    if (!hasSession()) forceLogout()
    if (!isSignedIn()) return false
    void sendAsText('temp', text, '发送消息失败').then((sent) => !sent && outlet.toastsFailedText && toast('发送失败'))
    return true
  }

  async function sendCard(card: ShareCard) {
    if (!outlet.hasReceiver) return
    if (!(await sendAsText('share', shareCardText(card), '发送课程分享失败'))) toast('发送失败')
  }

  async function sendPicture(source: ImageSource) {
    const picked = await choosePicture(source)
    if (!picked || !hasReceiver()) return

    const update = showPending('img', { type: MessageType.image, text: '', url: picked.path })
    const upload = withLoading(() => uploadPicture(picked.path, outlet.pictureFolder), '上传中...')
    const sent = upload.then((picture) => {
      // The echo is matched by this address, and may come before the server's answer.
      update({ imageUrl: picture.url })
      return send({ type: MessageType.image, content: IMAGE_MARK, ...picture })
    })
    if (!(await settle(update, sent, '发送图片失败'))) toast('发送失败')
  }

  return { sendText, sendCard, sendPicture }
}
