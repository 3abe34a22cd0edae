/*
 * Serves one-to-one chat history and marks messages as read. History is paged back from the newest
 * message, and reading sends the other side a receipt.
 */
import type { ChatHistoryRecord } from '@/api/types/chat'
import { MessageType } from '@/utils/imMessage'
import { asNumber, asText } from '@/utils/loose'
import { pageOf } from '../../core/answers'
import { on } from '../../core/rest'
import { chatBetween, postToPerson, profileOf, uidOf, type StoredMessage } from '../../im'
import '../../seed/messaging/traineeChat'

function chatRecord({ payload, fromUid, time, read }: StoredMessage, receiverUid: string): ChatHistoryRecord {
  const [sender, receiver] = [profileOf(fromUid), profileOf(receiverUid)]
  // The payload is spread first so that the fields set below win over any of the same name.
  return {
    ...payload,
    content: payload.type === MessageType.broadcast ? { contentObj: payload } : asText(payload.content),
    from_uid: fromUid,
    is_read: read,
    timestamp: Math.floor(time / 1000),
    avatar: sender?.avatar,
    nickname: sender?.nickname,
    receiver_avatar: receiver?.avatar,
    receiver_nickname: receiver?.nickname,
  }
}

on('wukongMessageChat', ({ params, user }) => {
  const peerUid = params.im_uid
  const messages = chatBetween(user, peerUid)
  // Pages count from the newest message, yet each is returned oldest first. Of messages 1 to 5
  // with a page size of 2, page 1 is 4, 5 and page 2 is 2, 3. The copy keeps the stored order
  // intact.
  const page = pageOf([...messages].reverse(), params).reverse()
  return {
    messages: page.map((message) => chatRecord(message, message.fromUid === peerUid ? uidOf(user) : peerUid)),
    has_more: asNumber(params.page) * asNumber(params.page_size) < messages.length,
  }
})

on('wukongMessageRead', ({ params: { target_im_uid: peerUid }, user }) => {
  const unread = chatBetween(user, peerUid).filter(({ fromUid, read }) => fromUid === peerUid && !read)
  for (const message of unread) message.read = true
  // No receipt goes out when nothing was unread, so repeated read requests stay silent.
  if (unread.length) postToPerson(peerUid, { type: MessageType.readReceipt }, { from: user, transient: true })
})
