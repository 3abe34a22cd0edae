/*
 * Covers the IM side of messaging: joining a group and reading its history, sending to a person,
 * and listing a user's sessions. Stored messages are turned into two shapes, a full history record
 * and a short last message for the session list. People are addressed by IM uid, which toImUid
 * derives from the ids in requests. Joining and sending both insist that the uid given is the
 * user's own.
 */
import type { ImHistoryRecord, ImSessionRecord } from '@/api/types/im'
import { MessageType } from '@/utils/imMessage'
import { SYSTEM_UID, toImUid } from '@/utils/imUid'
import { asNumber, asText } from '@/utils/loose'
import { forbidden } from '../../core/access'
import { notFound } from '../../core/answers'
import { on } from '../../core/rest'
import { chatsOf, groupOf, postToPerson, profileOf, uidOf, userOfImUid, type StoredMessage } from '../../im'
import '../../seed/messaging/chats'
import { courseContactsOf } from '../../seed/messaging/courseContacts'
import { userOf, users, type User } from '../../seed/account/users'

const seconds = ({ time }: StoredMessage) => Math.floor(time / 1000)

/**
 * A text message carries just its text as content; other types carry the whole payload as JSON, so
 * the reader has to look at type before parsing.
 */
function historyRecord(message: StoredMessage): ImHistoryRecord {
  const { payload, fromUid } = message
  return {
    message_seq: message.seq,
    message_id: `${message.id}`,
    from_uid: fromUid,
    type: payload.type,
    content: payload.type === MessageType.text ? asText(payload.content) : JSON.stringify(payload),
    is_block: payload.is_block,
    timestamp: seconds(message),
    ...profileOf(fromUid),
  }
}

function lastMessageRecord({ payload, fromUid }: StoredMessage): ImSessionRecord['last_message'] {
  const isBroadcast = payload.type === MessageType.broadcast
  const content = isBroadcast
    ? { type: payload.type, contentObj: payload }
    : asText(payload.content ?? payload.file_name)
  return { content, from_uid: fromUid }
}

function sessionsOf(user: User) {
  const courses = courseContactsOf(user)
  return [...chatsOf(user)].flatMap(([peerUid, messages]): ImSessionRecord[] => {
    const last = messages.at(-1)
    // Chats without messages have no last message to show, and the system account's chat is not
    // listed as a session.
    if (!last || peerUid === SYSTEM_UID) return []
    const peer = profileOf(peerUid)
    // Course contacts are known by sharer id and sessions by IM uid, so the id is converted before
    // comparing.
    const course = courses.find(({ sharer_id }) => toImUid(sharer_id) === peerUid)
    const session = {
      user_id: peerUid,
      last_msg_time: seconds(last),
      unread_count: messages.filter(({ fromUid, read }) => fromUid === peerUid && !read).length,
      last_message: lastMessageRecord(last),
    }
    // Spreading an undefined peer or course adds nothing, so an ordinary chat simply lacks
    // column_name and cs_name.
    return [{ ...session, ...peer, ...(course && { column_name: course.column_name, cs_name: peer?.nickname }) }]
  })
}

on('wukongMessageJoin', ({ params, user }) => {
  if (params.user_id !== uidOf(user)) forbidden('IM 账号与登录账号不一致')
  groupOf(asText(params.channel_id)).members.add(uidOf(user))
})

// The negative slice takes the newest messages and keeps them in stored order: of 80 messages, a
// limit of 50 returns the 31st to the 80th.
on('getWukongMessageHistory', ({ params }) =>
  groupOf(params.room_id).messages.slice(-asNumber(params.limit, 50)).map(historyRecord),
)

// The addressing fields are taken out here, so the rest of the request becomes the message
// payload.
on('wukongMessageSend', ({ params: { union_id, send_im_uid, type, ...fields }, user }) => {
  if (send_im_uid !== uidOf(user)) forbidden('IM 账号与登录账号不一致')
  const receiver = toImUid(union_id)
  if (!profileOf(receiver)) notFound('对方账号不存在')
  // The type is made a number because the record builders compare it strictly with MessageType.
  postToPerson(receiver, { ...fields, type: asNumber(type) }, { from: user })
  return {}
})

on('getWkSession', ({ user }) => ({ sessions: sessionsOf(user) }))

on('getWkInfo', ({ params }) => profileOf(toImUid(params.user_id)) ?? {})

on('getImlist', ({ viewer }) => courseContactsOf(viewer))

on('getImInfo', ({ params: { sharer_id } }) => {
  // The sharer may be given as a user id or in a form that maps to an IM uid; both are tried, and
  // the service account stands in when neither matches.
  const sharer = users().find(sharer_id) ?? userOfImUid(toImUid(sharer_id))
  const im_uid = uidOf(sharer ?? userOf('service'))
  return { im_uid, ...profileOf(im_uid) }
})
