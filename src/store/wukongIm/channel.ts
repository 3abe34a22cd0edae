/*
 * Joins and leaves IM channels and sorts incoming messages into the list of the current one. A
 * join makes its channel current and empties the list before it waits for anything; a group then
 * goes through the server's join, the subscription and the history, while a one-to-one chat stops
 * after creating its conversation. The current channel lives in the message list's state, which
 * the code here compares with its own channel after waiting. A result that comes too late is
 * dropped in this way.
 */
import type { ImChannel, ImMessage } from '@/api/types/im'
import { apiRequest } from '@/common/request'
import { ChannelType, isSameChannel, toImMessage } from '@/utils/imMessage'
import { SYSTEM_UID, unionIdOfChannel } from '@/utils/imUid'
import { asRecord, firstText } from '@/utils/loose'
import { connectedClient, type Connection } from './connection'
import { log, orWarn } from './log'
import type { MessageList } from './messageList'
import type { Senders } from './senders'

const HISTORY_LIMIT = 50

export interface JoinOptions {
  channelID: string
  channelType?: number
  syncHistory?: boolean
}

/**
 * Passes a failure on after logging it, so the join that needs this history fails as well.
 */
async function fetchHistory(room_id: string) {
  try {
    const { data } = await apiRequest('getWukongMessageHistory', {
      room_id,
      start_message_seq: 0,
      limit: HISTORY_LIMIT,
      noMessage: true,
    })
    log.info('历史消息回调syncMessagesCallback')
    return data ?? []
  } catch (error) {
    log.warn('syncMessagesCallback:', error)
    throw error
  }
}

/** Following one channel at a time. Another may become current during any wait, so each wait is followed by a check. */
export function createChannel(connection: Connection, messages: MessageList, senders: Senders) {
  const isCurrent = (channel?: ImChannel) => isSameChannel(channel, messages.currentChannel.value)
  // Keyed by union id, so 'im:union-5' and 'channel:union-5' share one count.
  const deliveries = new Map<string, number>()

  /** How many messages a channel has received, current or not. By this a chat can tell whether it has missed one. */
  const deliveryCount = (channelID: string) => deliveries.get(unionIdOfChannel(channelID)) ?? 0

  function switchTo(channel: ImChannel | null) {
    messages.SET_CURRENT_CHANNEL(channel)
    messages.CLEAR_MESSAGES()
  }

  // The caller gets the error in either case. It becomes the shared last error only while the
  // channel is current, so a refusal that arrives after a switch or a sign-out does not show up in
  // the wrong place.
  async function joinGroup(channel: ImChannel) {
    const { channelID, channelType } = channel
    try {
      const user_id = connection.uid.value
      await apiRequest('wukongMessageJoin', {
        channel_id: channelID,
        user_id,
        channel_type: channelType,
        noMessage: true,
      })
    } catch (error) {
      log.warn('message/join:', error)
      const { msg, message } = asRecord(error)
      if (isCurrent(channel)) connection.SET_LAST_ERROR({ message: firstText(msg, message, '加入频道失败') })
      throw error
    }
  }

  function addHistory(history: ImMessage[]) {
    // Oldest first; a message without a sequence number counts as 0 and goes to the front. The
    // steps below deal with what was really added, not with the whole history.
    const added = messages.PREPEND_MESSAGES(history.sort((a, b) => (a.messageSeq ?? 0) - (b.messageSeq ?? 0)))
    for (const { fromUID, nick_name, avatar } of added) {
      if (fromUID && (nick_name || avatar)) senders.fillIn(fromUID, { nick_name, avatar })
    }
    // Not awaited: the history is in the list at once, and missing sender details may follow. The
    // names that the history itself brings were handed over before the first of these lookups.
    for (const message of added) void senders.ensureUserInfo(message)
  }

  // The fetch stands outside the try, so its failure rejects the join. A failure while adding the
  // records is recorded as the last error and the join still succeeds.
  async function loadHistory(channel: ImChannel) {
    log.info('同步前设置历史消息回调')
    const records = await fetchHistory(channel.channelID)
    try {
      if (isCurrent(channel)) addHistory(records.map((record) => ({ ...toImMessage(record), channel })))
    } catch (error) {
      log.warn('syncMessages:', error)
      connection.SET_LAST_ERROR(error)
    }
  }

  /** Empties the list, also when the channel is current already. Only a group brings its history, and fails without it. */
  async function joinChannel({ channelID, channelType = ChannelType.group, syncHistory = true }: JoinOptions) {
    // Comes before the switch, so that a join refused for want of a connection leaves the current
    // channel and its messages alone.
    const client = connectedClient(connection, '请先连接后再进入频道')
    const channel: ImChannel = { channelID, channelType }
    // Done before the first wait, so messages delivered during the join already find their channel
    // current. A join that fails later does not undo it.
    switchTo(channel)

    if (channelType !== ChannelType.group) {
      log.info('单聊频道，跳过 wukongMessageJoin 和订阅')
      orWarn('createEmptyConversation:', () => client.createEmptyConversation(channel))
      return channel
    }

    await joinGroup(channel)
    // Another channel has been opened meanwhile. Without this check the old one would still be
    // subscribed.
    if (!isCurrent(channel)) return channel
    client.subscribe(channel, (reasonCode) => log.info(`订阅结果 reasonCode: ${reasonCode}`))
    if (syncHistory) await loadHistory(channel)
    return channel
  }

  async function leaveChannel() {
    const channel = messages.currentChannel.value
    if (channel) orWarn('unsubscribe:', () => connection.sdk.value?.unsubscribe(channel))
    switchTo(null)
  }

  /** Keeps a delivered message when it belongs to the current channel. */
  async function receive(message: ImMessage) {
    const { channel } = message
    if (!channel || channel.channelID === SYSTEM_UID) return
    // Counted before the check for the current channel, so chats that are not open are counted
    // too.
    deliveries.set(unionIdOfChannel(channel.channelID), deliveryCount(channel.channelID) + 1)
    if (!isCurrent(channel)) return
    const named = channel.channelType === ChannelType.person ? message : await senders.ensureUserInfo(message)
    // The sender lookup may have taken a while. Without a second check, a room's message could
    // land in a chat opened in the meantime.
    if (!isCurrent(channel)) return
    log.info('更新后的消息')
    messages.PUSH_MESSAGE(named)
  }

  return { joinChannel, leaveChannel, deliveryCount, receive, switchTo }
}
