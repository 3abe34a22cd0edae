import { randomUUID } from 'node:crypto'
import type { ImPayload } from '@/api/types/im'
import { ChannelType, MessageType } from '@/utils/imMessage'
import { SYSTEM_UID } from '@/utils/imUid'
import { defineState } from '../core/state'
import { deliver } from './connections'
import { uidOf, type Party } from './people'

export interface StoredMessage {
  id: number
  /** Counts from 1 within its chat or group; 0 for a transient message. */
  seq: number
  clientMsgNo: string
  fromUid: string
  payload: ImPayload
  /** Milliseconds. */
  time: number
  /** Whether the receiver of a person's message has read it. */
  read: boolean
}

export interface PostOptions {
  /** The server itself when left out. */
  from?: Party
  /** Milliseconds; now when left out. */
  time?: number
  read?: boolean
  /** Reaches whoever is online, and stays out of the history. */
  transient?: boolean
  /** Given by a sender on a socket, who already shows the message and gets no echo. */
  clientMsgNo?: string
}

const seeds: (() => void)[] = []

/** Registers history to start with: `seed` posts it, oldest first, whenever the sandbox is fresh. */
export const seedMessages = (seed: () => void) => void seeds.push(seed)

const state = defineState(() => ({
  seeded: false,
  lastId: 0,
  groups: new Map<string, { members: Set<string>; messages: StoredMessage[] }>(),
  /** By owner, then by peer; both directions share one list. */
  chats: new Map<string, Map<string, StoredMessage[]>>(),
}))

export function ensureSeeded() {
  if (state().seeded) return
  state().seeded = true
  seeds.forEach((seed) => seed())
}

function store() {
  ensureSeeded()
  return state()
}

function entryOf<Value>(map: Map<string, Value>, key: string, create: () => Value) {
  const value = map.get(key) ?? create()
  map.set(key, value)
  return value
}

/** The members and the history, oldest first, of a group. It exists from its first mention. */
export const groupOf = (groupId: string) =>
  entryOf(store().groups, groupId, () => ({ members: new Set<string>(), messages: [] }))

/** Somebody's chats by the peer's uid, each oldest first. */
export const chatsOf = (owner: Party) => entryOf(store().chats, uidOf(owner), () => new Map<string, StoredMessage[]>())

export function chatBetween(a: Party, b: Party) {
  const messages = entryOf(chatsOf(a), uidOf(b), () => [])
  chatsOf(b).set(uidOf(a), messages)
  return messages
}

function append(history: StoredMessage[], content: string | ImPayload, options: PostOptions) {
  const { from = SYSTEM_UID, time = Date.now(), read = false, transient, clientMsgNo = randomUUID() } = options
  const message: StoredMessage = {
    id: ++store().lastId,
    seq: transient ? 0 : history.length + 1,
    clientMsgNo,
    fromUid: uidOf(from),
    payload: typeof content === 'string' ? { type: MessageType.text, content } : content,
    time,
    read,
  }
  if (!transient) history.push(message)
  return message
}

/** Posts a text, or a payload such as `{ type: 1001, sub_type: 'close_live' }`, to every member of a group. */
export function postToGroup(groupId: string, content: string | ImPayload, options: PostOptions = {}) {
  const { members, messages } = groupOf(groupId)
  const message = append(messages, content, options)
  for (const uid of members) {
    const hasIt = options.clientMsgNo && uid === message.fromUid
    if (!hasIt) deliver(uid, { channelID: groupId, channelType: ChannelType.group }, message)
  }
  return message
}

/** Posts to one person, with an echo to the sender. Each sees the chat under the other's uid. */
export function postToPerson(to: Party, content: string | ImPayload, options: PostOptions = {}) {
  const message = append(chatBetween(options.from ?? SYSTEM_UID, to), content, options)
  const channelType = ChannelType.person
  deliver(uidOf(to), { channelID: message.fromUid, channelType }, message)
  if (!options.clientMsgNo) deliver(message.fromUid, { channelID: uidOf(to), channelType }, message)
  return message
}
