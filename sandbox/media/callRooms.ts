import { randomBytes } from 'node:crypto'
import type { WebSocket } from 'ws'
import { asRecord, parseJson } from '@/utils/loose'
import { notFound } from '../core/answers'
import { defineState } from '../core/state'
import { onSocket } from '../core/web'
import { RTC_PATH, type RtcSignal } from '../device/rtcSignals'

interface Room {
  hasStandIn: boolean
  /** The user id that each token admits. */
  tokens: Map<unknown, number>
  publishers: Set<WebSocket>
}

const POLICY_VIOLATION = 1008
/** The code of a socket that its own page has closed, which a hang-up does. */
const CLOSED_BY_CLIENT = 1005

const rooms = defineState(() => new Map<unknown, Room>())

/** Returns the channel's name. A room with a stand-in needs no second window. */
export function openCallRoom({ hasStandIn }: Pick<Room, 'hasStandIn'>) {
  const channel = `call-${1001 + rooms().size}`
  rooms().set(channel, { hasStandIn, tokens: new Map(), publishers: new Set() })
  return channel
}

export function issueRtcToken(channel: string, uid: number) {
  const room = rooms().get(channel) ?? notFound('通话房间不存在')
  // Real tokens are Base64, and so hold the characters that a query garbles.
  const token = `007+/${randomBytes(16).toString('base64')}`
  room.tokens.set(token, uid)
  return token
}

/** How many windows are sending sound or picture, in all rooms. */
export const publisherCount = () => [...rooms().values()].reduce((sum, { publishers }) => sum + publishers.size, 0)

onSocket(RTC_PATH, (socket) => {
  let room: Room | undefined
  const send = (signal: RtcSignal, to = socket) => to.send(JSON.stringify(signal))

  function join({ channel, token, uid }: Record<string, unknown>) {
    const wanted = rooms().get(channel)
    // As with the real service, the same digits as text are another user.
    if (typeof uid !== 'number' || wanted?.tokens.get(token) !== uid) return socket.close(POLICY_VIOLATION, '令牌无效')
    room = wanted
    send({ type: 'joined' })
  }

  function publish({ publishers, hasStandIn }: Room) {
    if (hasStandIn) send({ type: 'echo' })
    else if (publishers.size > 0) send({ type: 'peer' })
    publishers.add(socket)
  }

  socket.on('message', (frame) => {
    const signal = asRecord(parseJson(String(frame)))
    if (!room) join(signal)
    else if (signal.type === 'published') publish(room)
    else room.publishers.forEach((peer) => peer !== socket && peer.send(String(frame)))
  })
  socket.on('error', () => socket.terminate())
  socket.on('close', (code) => {
    if (!room?.publishers.delete(socket)) return
    room.publishers.forEach((peer) => send({ type: 'left', hungUp: code === CLOSED_BY_CLIENT }, peer))
  })
})
