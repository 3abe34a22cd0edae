/*
 * Answers the WuKongIM protocol on `/ws`. Each socket frame is split into packets, and `handle`
 * passes them on by type. A connect packet has to come first, as `accept` sets the connection that
 * the other branches need. From then on `relay` checks messages and posts them to the shared
 * history, and `subscribe` changes the members of a group. The `connections` map holds the current
 * connection of each uid.
 */
import type { WebSocket } from 'ws'
import type { ImPayload } from '@/api/types/im'
import { ChannelType } from '@/utils/imMessage'
import { onSocket } from '../core/web'
import { imUidOf, userOfImToken } from '../seed/account/users'
import { exchangeKeys } from './cipher'
import { connections, kick, type Connection } from './connections'
import './controls'
import { chatBetween, ensureSeeded, groupOf, postToGroup, postToPerson } from './messages'
import { packet, packetsOf, PacketType, Reason, text, u32, u64, u8, type Reader } from './wire'

const PROTOCOL_VERSION = 4
/**
 * A flag in the low bits of the connack's first byte, saying that the body opens with the version.
 */
const HAS_VERSION = 0b1
const NODE_ID = 1
const UNSUBSCRIBE = 1

function accept(socket: WebSocket, body: Reader): Connection | undefined {
  // The elements are read from left to right, in wire order. Unused fields are read as well, to
  // move the reader on.
  const [_version, _deviceFlag, _deviceId] = [body.u8(), body.u8(), body.text()]
  const [uid, token, _clientTime, clientKey] = [body.text(), body.text(), body.take(8), body.text()]
  const user = userOfImToken(token)
  // A valid token is not enough: it must belong to the uid that the client claims.
  const admitted = user && imUidOf(user) === uid
  const cipher = exchangeKeys(clientKey)

  const reason = u8(admitted ? Reason.success : Reason.authFail)
  const fields = [u8(PROTOCOL_VERSION), u64(0), reason, text(cipher.serverKey), text(cipher.salt), u64(NODE_ID)]
  socket.send(packet(PacketType.connack, fields, HAS_VERSION))
  if (!admitted) return void socket.close()

  // Seeded any later, the history would reach this client as news, and an old invite would ring.
  ensureSeeded()
  // `kick` is given only a uid, so it has to run before the new connection is stored under that
  // uid.
  kick(uid)
  const connection = { uid, socket, cipher }
  connections.set(uid, connection)
  return connection
}

function relay({ uid, socket, cipher }: Connection, body: Reader) {
  const [_setting, clientSeq, clientMsgNo] = [body.u8(), body.u32(), body.text()]
  const [channelId, channelType, _expiry] = [body.text(), body.u8(), body.u32()]
  const [msgKey, encrypted] = [body.text(), body.take().toString()]
  const acknowledge = (reason: number, { id = 0, seq = 0 } = {}) =>
    socket.send(packet(PacketType.sendack, [u64(id), u32(clientSeq), u32(seq), u8(reason)]))

  const group = channelType === ChannelType.group ? groupOf(channelId) : undefined
  // The signature covers the sequence number, the target and the encrypted text, so a change to
  // one of them is refused before anything is decrypted or posted.
  if (msgKey !== cipher.sign(clientSeq, clientMsgNo, channelId, channelType, encrypted)) {
    return acknowledge(Reason.msgKeyError)
  }
  if (group && !group.members.has(uid)) return acknowledge(Reason.notSubscriber)

  // After a dropped socket the client sends again whatever was not acknowledged.
  const known = (group?.messages ?? chatBetween(uid, channelId)).find((sent) => sent.clientMsgNo === clientMsgNo)
  const payload: ImPayload = JSON.parse(cipher.decrypt(encrypted))
  const post = group ? postToGroup : postToPerson
  // A message sent again is acknowledged with its first id and seq, and not posted twice. Storing
  // `clientMsgNo` is what lets the next resend be found.
  acknowledge(Reason.success, known ?? post(channelId, payload, { from: uid, clientMsgNo }))
}

function subscribe({ uid, socket }: Connection, body: Reader) {
  const [_setting, subNo, channelId, channelType, action] = [body.u8(), body.text(), body.text(), body.u8(), body.u8()]
  // Members form a set, so repeating a request changes nothing.
  if (channelType === ChannelType.group) groupOf(channelId).members[action === UNSUBSCRIBE ? 'delete' : 'add'](uid)
  socket.send(
    packet(PacketType.suback, [text(subNo), text(channelId), u8(channelType), u8(action), u8(Reason.success)]),
  )
}

onSocket('/ws', (socket) => {
  let connection: Connection | undefined

  function handle(type: number, body: Reader) {
    if (type === PacketType.connect) connection = accept(socket, body)
    else if (!connection) socket.close()
    else if (type === PacketType.ping) socket.send(packet(PacketType.pong))
    else if (type === PacketType.send) relay(connection, body)
    else if (type === PacketType.sub) subscribe(connection, body)
  }

  socket.on('message', (frame: Buffer) => {
    try {
      // Packets are read one at a time, so those ahead of a malformed one have already taken
      // effect.
      for (const { type, body } of packetsOf(frame)) handle(type, body)
    } catch {
      // As on the real server, a client that sends nonsense loses its connection.
      socket.terminate()
    }
  })
  socket.on('error', () => socket.terminate())
  socket.on('close', () => {
    // After a newer sign-in the old socket closes late, when the uid already belongs to the new
    // connection, which must stay.
    if (connection && connections.get(connection.uid) === connection) connections.delete(connection.uid)
  })
})
