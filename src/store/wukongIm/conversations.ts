import { ref, shallowRef } from 'vue'
import type { ConversationRow, ImChannel } from '@/api/types/im'
import { apiRequest, type ApiCallOptions } from '@/common/request'
import { createLatest } from '@/utils/async'
import { ChannelType } from '@/utils/imMessage'
import { SYSTEM_UID } from '@/utils/imUid'
import { asList } from '@/utils/loose'
import { createTimers } from '@/utils/timers'
import type { Connection } from './connection'
import { buildConversationRows, readSession, toConversationRows, type Session } from './conversationRows'
import { log, orWarn } from './log'
import type { Senders } from './senders'

const REFETCH_DELAY_MS = 450

/** The user's chats. The server's session list is the truth; the IM client only tells when to ask again. */
export function createConversations({ sdk }: Connection, senders: Senders) {
  const conversationList = shallowRef<ConversationRow[]>([])
  /** The last fetch failed. */
  const conversationsFailed = ref(false)
  const refetch = createTimers()
  const fetches = createLatest()
  let running: Promise<ConversationRow[]> | undefined

  function SET_CONVERSATION_LIST(rows: ConversationRow[]) {
    conversationList.value = asList(rows)
  }

  function CLEAR_CONVERSATION_UNREAD({ channelID }: { channelID: string }) {
    const isCleared = (row: ConversationRow) => (row.channelId || row.id) === channelID
    if (!conversationList.value.some(isCleared)) return
    SET_CONVERSATION_LIST(conversationList.value.map((row) => (isCleared(row) ? { ...row, unreadCount: 0 } : row)))
  }

  function learn({ peer, ...conversation }: Session) {
    const { column_name, cs_name, ...person } = peer
    senders.fillIn(conversation.channel.channelID, person)
    senders.overwrite(conversation.channel.channelID, { column_name, cs_name })
    orWarn('映射 getWkSession 到 Conversation 失败:', () => sdk.value?.mirrorConversation(conversation))
  }

  function takeSessions(records: unknown[]) {
    const sessions = records.map(readSession).filter(({ channel }) => channel.channelID)
    sessions.forEach(learn)
    SET_CONVERSATION_LIST(buildConversationRows(sessions, ({ channel }) => senders.cache.value[channel.channelID]))
  }

  async function load(options?: ApiCallOptions) {
    const isWanted = fetches.begin()
    conversationsFailed.value = false
    try {
      const { data } = await apiRequest('getWkSession', options)
      if (isWanted()) takeSessions(asList(data?.sessions))
    } catch (error) {
      log.warn('fetchConversations:', error)
      if (isWanted()) conversationsFailed.value = true
    }
    if (isWanted()) running = undefined
    return conversationList.value
  }

  /** Callers share a running fetch. A failure keeps the list as it is. */
  const fetchConversations = (options?: ApiCallOptions) => (running ??= load(options))

  function fetchSoon(options: ApiCallOptions) {
    refetch.clear()
    // A fetch that is still running may predate the change, so wait for it and then fetch again.
    refetch.after(REFETCH_DELAY_MS, () => (running ? fetchSoon(options) : fetchConversations(options)))
  }

  /** The system's channel is no chat, but the heartbeat that the app sends to it is the time to repeat a failed fetch. */
  function scheduleFetch({ channelID, channelType }: ImChannel) {
    if (channelType === ChannelType.group) return
    if (channelID !== SYSTEM_UID) fetchSoon({ noMessageFor: ['dropped', 401] })
    else if (conversationsFailed.value) fetchSoon({ noMessage: true })
  }

  /** Builds the list from what the IM client holds, without asking the server. */
  function refreshConversationList() {
    const cache = senders.cache.value
    try {
      const rows = toConversationRows(
        sdk.value?.conversations() ?? [],
        ({ channel, lastMessage }) => cache[channel.channelID] ?? cache[lastMessage?.fromUID ?? ''],
      )
      SET_CONVERSATION_LIST(rows)
    } catch (error) {
      log.warn('refreshConversationList:', error)
      SET_CONVERSATION_LIST([])
    }
    return conversationList.value
  }

  /** On this phone only: the chat page sends the server its read mark. */
  async function clearConversationUnread(target: { channelID: string; channelType?: number }) {
    const { channelID, channelType = ChannelType.person } = target
    orWarn('clearConversationUnread:', () => sdk.value?.clearUnread({ channelID, channelType }))
    CLEAR_CONVERSATION_UNREAD({ channelID })
  }

  function forgetConversations() {
    refetch.clear()
    fetches.cancel()
    running = undefined
    conversationsFailed.value = false
    SET_CONVERSATION_LIST([])
  }

  return {
    conversationList,
    conversationsFailed,
    SET_CONVERSATION_LIST,
    CLEAR_CONVERSATION_UNREAD,
    fetchConversations,
    refreshConversationList,
    clearConversationUnread,
    scheduleFetch,
    forgetConversations,
  }
}
