/*
 * Joins the connection, messages, senders, sending, presence and conversations into one Pinia
 * store. The pieces are created in the order in which they need each other, and all share the same
 * `connection`. `createSession` is given the handlers defined here: status changes drive the
 * heartbeat, messages go to call signals and the channel, and conversation events schedule a
 * fetch. Functions taken out of a piece by destructuring, such as `receive` and `switchTo`, serve
 * this wiring and are not exposed.
 */
import { defineStore } from 'pinia'
import { computed } from 'vue'
import type { ImMessage } from '@/api/types/im'
import type { ConnectStatus } from '@/platform/device/im'
import { alert } from '@/platform/feedback'
import { currentRoute, isTabPath, switchTab } from '@/platform/navigation'
import { isHeartbeatMessage } from '@/utils/imMessage'
import { mayLeadAway } from '../leadAway'
import { routeCallSignal } from './callSignals'
import { createChannel } from './channel'
import { createConnection } from './connection'
import { createConversations } from './conversations'
import { log } from './log'
import { createMessageList } from './messageList'
import { createPresence } from './presence'
import { createSenders } from './senders'
import { createSending } from './sending'
import { createSession } from './session'

const SIGNED_IN_ELSEWHERE = 12
const MESSAGE_PATH = '/pages/message/index'
const CHAT_PATH = '/pages/message/conversation'

/** The message tab can connect again. Any other page than these may hold what the user has typed, and stays. */
async function announceKick() {
  await alert({ content: 'IM账号在其他设备上登录，当前连接被踢下线' })
  // Read after the alert has closed, so the page that is open by then decides. The slash makes the
  // route comparable with the path constants.
  const page = `/${currentRoute()}`
  if ((isTabPath(page) || page === CHAT_PATH) && (await mayLeadAway())) await switchTab(MESSAGE_PATH)
}

/** The app's one IM connection, with the current channel's messages and the user's conversations. */
export const useWukongImStore = defineStore('wukongIm', () => {
  const connection = createConnection()
  const messages = createMessageList()
  const senders = createSenders(messages)
  const sending = createSending(connection)
  const { receive, switchTo, ...channel } = createChannel(connection, messages, senders)
  const { resumeHeartbeat, pauseHeartbeat, cancelHeartbeat, ...presence } = createPresence(connection, sending)
  const { scheduleFetch, forgetConversations, ...conversations } = createConversations(connection, senders)

  function onStatus(status: ConnectStatus, reasonCode?: number) {
    if (status === 'connected') {
      log.info('连接成功')
      return resumeHeartbeat()
    }
    // Every status but 'connected' pauses the heartbeat, whether or not it has a reason code.
    pauseHeartbeat()
    log.info('连接失败', reasonCode)
    if (reasonCode === SIGNED_IN_ELSEWHERE) void announceKick()
  }

  // Catches its own failure, because `onMessage` does not wait for the promise and a rejection
  // would go unhandled.
  const handleVoiceCallSignal = (message: ImMessage) =>
    routeCallSignal(message, connection.uid.value).catch((error: unknown) => log.warn('handleVoiceCallSignal', error))

  function onMessage(message: ImMessage) {
    log.info('消息监听')
    if (isHeartbeatMessage(message)) return
    // Neither call is awaited: handling a signal may last until the call page has opened, and the
    // message should not wait for that.
    void handleVoiceCallSignal(message)
    void receive(message)
  }

  // The status report has no reason code, so it resets `reasonCode` as well as `connected`.
  // `forgetConversations` also cancels a running fetch, whose late answer would otherwise refill
  // the emptied list.
  function DESTROY() {
    cancelHeartbeat()
    connection.SET_CONNECT_STATUS({ status: 'disconnected' })
    connection.SET_LAST_ERROR(null)
    switchTo(null)
    forgetConversations()
    senders.clear()
  }

  return {
    ...connection,
    ...createSession(connection, { status: onStatus, message: onMessage, conversation: scheduleFetch }, DESTROY),
    ...messages,
    ...channel,
    ...sending,
    ...presence,
    ...conversations,
    _userInfoCache: senders.cache,
    wukongImConnected: computed(() => connection.connected.value),
    isConnected: computed(() => connection.connected.value),
    currentUid: computed(() => connection.uid.value),
    ensureUserInfo: senders.ensureUserInfo,
    findSender: senders.findSender,
    clearMessages: messages.CLEAR_MESSAGES,
    handleVoiceCallSignal,
    DESTROY,
  }
})
