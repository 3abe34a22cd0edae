/*
 * Turns accounts into IM uids and hands them to the connection and message modules, to cut or kick
 * a socket, post a message or read what an app has sent. The actions wrapped in `control` are
 * built once, as the module loads. State stays in those other modules.
 */
import type { ImPayload } from '@/api/types/im'
import { SYSTEM_UID } from '@/utils/imUid'
import { asRecord, parseJson } from '@/utils/loose'
import { ask, control } from '../core/controls'
import { anAccount, imUidOf, userOf, type Account } from '../seed/account/users'
import { connections, drop, kick } from './connections'
import { chatBetween, postToGroup, postToPerson } from './messages'
import { guest } from './people'

/**
 * Connections are keyed by IM uid, so an account has to pass through its user first.
 */
const uidOfAccount = (account: Account) => imUidOf(userOf(account))

export const isOnline = (account: Account) => connections.has(uidOfAccount(account))

/** The heartbeat and presence records that the account's app has sent, oldest first. */
export const systemSignals = (account: Account) =>
  chatBetween(userOf(account), SYSTEM_UID).map(({ payload }) => asRecord(parseJson(payload.content)))

export const dropIm = control(
  'faults/im-drop',
  "Cut an account's chat connection, as a bad network does",
  { account: anAccount('Account') },
  ({ account }: { account: Account }) => drop(uidOfAccount(account)),
)

export const kickIm = control(
  'faults/im-kick',
  'Kick an account off the chat, as a sign-in on another phone does',
  { account: anAccount('Account') },
  ({ account }: { account: Account }) => kick(uidOfAccount(account)),
)

/**
 * A plain string becomes a text payload. No `clientMsgNo` is given, so the sender gets an echo
 * too.
 */
export const sendChat = control(
  'messaging/im-send',
  'Send a chat message',
  { from: anAccount('From', 'service'), to: anAccount('To'), content: ask('Text', '李阿姨，今天的血压量了吗？') },
  ({ from, to, content }: { from: Account; to: Account; content: string | ImPayload }) =>
    postToPerson(userOf(to), content, { from: userOf(from) }),
)

/** Posts many texts to a group at once, from a crowd of guests. */
export function floodGroup({ group, count, senders = 10 }: { group: string; count: number; senders?: number }) {
  for (let number = 1; number <= count; number++) {
    // With 10 senders, message 1 comes from 观众2, message 10 from 观众1 and message 11 from 观众2
    // again.
    postToGroup(group, `第${number}条留言`, { from: guest(`观众${(number % senders) + 1}`) })
  }
}
