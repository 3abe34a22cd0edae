import type { WebSocket } from 'ws'
import type { ImChannel } from '@/api/types/im'
import { onReset } from '../core/state'
import type { Cipher } from './cipher'
import type { StoredMessage } from './messages'
import { packet, PacketType, Reason, text, u32, u64, u8 } from './wire'

export interface Connection {
  uid: string
  socket: WebSocket
  cipher: Cipher
}

const RED_DOT = 0b10

/** An account has one connection at most. Every phone signs in with the same device flag, so a second kicks the first. */
export const connections = new Map<string, Connection>()

export function drop(uid: string) {
  connections.get(uid)?.socket.terminate()
  connections.delete(uid)
}

onReset(() => [...connections.keys()].forEach(drop))

export function kick(uid: string) {
  const socket = connections.get(uid)?.socket
  connections.delete(uid)
  socket?.send(packet(PacketType.disconnect, [u8(Reason.kicked), text('login in other device')]))
  socket?.close()
}

/** Hands a message to an account that is online, under the channel by which that account knows it. */
export function deliver(uid: string, { channelID, channelType }: ImChannel, message: StoredMessage) {
  const connection = connections.get(uid)
  if (!connection) return
  const { id, seq, clientMsgNo, fromUid } = message
  const seconds = Math.floor(message.time / 1000)
  const payload = connection.cipher.encrypt(JSON.stringify(message.payload))
  const msgKey = connection.cipher.sign(id, seq, clientMsgNo, seconds, fromUid, channelID, channelType, payload)

  const [setting, expiry] = [u8(0), u32(0)]
  const route = [text(fromUid), text(channelID), u8(channelType)]
  const numbers = [text(clientMsgNo), u64(id), u32(seq), u32(seconds)]
  const fields = [setting, text(msgKey), ...route, expiry, ...numbers, Buffer.from(payload)]
  connection.socket.send(packet(PacketType.recv, fields, RED_DOT))
}
