import { ConnectStatus, type ConnectManager, type WKSDK } from 'wukongimjssdk'
import { createLogger } from '@/utils/logger'

// Faults of wukongimjssdk 1.3.5, mended from outside. Check each of them when the library is upgraded.

const log = createLogger('wukongIm')

/** The library pings once a minute and takes the connection for dead after four pings, which is long for a chat or a call. */
const PING_EVERY_MS = 20_000
const UNANSWERED_PINGS = 1
const ANSWER_WAIT_MS = 15_000
const PONG_WAIT_MS = 3000
const FIRST_PAUSE_MS = 3000
const LONGEST_PAUSE_MS = 30_000

/** A socket closed while it is still opening reports an error, which the library blames on the next socket. */
function ignoreErrorsOfClosedSockets(manager: ConnectManager) {
  let current: ConnectManager['ws']
  Object.defineProperty(manager, 'ws', {
    get: () => current,
    set(socket: ConnectManager['ws']) {
      current = socket
      if (!socket) return
      const onerror = socket.onerror.bind(socket)
      socket.onerror = (callback) => onerror((error) => socket.destory || callback?.(error))
    },
  })
}

/**
 * The library keeps pinging after a kick. The unanswered pings would make it reconnect and kick the other phone in
 * turn.
 */
function stayOfflineWhenRefused(sdk: WKSDK) {
  sdk.connectManager.addConnectStatusListener((status) => {
    if (status === ConnectStatus.ConnectKick || status === ConnectStatus.ConnectFail) sdk.connectManager.stopHeart()
  })
}

/**
 * The library connects anew after unanswered pings, or a packet that it can't read, and tells nobody. So nobody would
 * ask the server for what was said meanwhile. It also waits for ever for a server that takes the connection and does not
 * answer, and once it has been disconnected during a pause, it never reconnects.
 */
function reconnectUntilRefused({ connectManager: manager, config }: WKSDK) {
  config.heartbeatInterval = PING_EVERY_MS
  manager.pingMaxRetryCount = UNANSWERED_PINGS
  const connect = manager.connect.bind(manager)
  const connectWithAddr = manager.connectWithAddr.bind(manager)
  let pauseMs = FIRST_PAUSE_MS

  function reportDrop() {
    if (manager.status !== ConnectStatus.Connected && manager.status !== ConnectStatus.Connecting) return
    manager.status = ConnectStatus.Disconnect
    manager.notifyConnectStatusListeners(0)
  }

  manager.connect = () => {
    pauseMs = FIRST_PAUSE_MS
    connect()
  }

  manager.connectWithAddr = (addr) => {
    connectWithAddr(addr)
    const { ws } = manager
    const isWaiting = () => manager.ws === ws && manager.status === ConnectStatus.Connecting
    setTimeout(() => isWaiting() && manager.reConnect(), ANSWER_WAIT_MS)
  }

  manager.reConnect = () => {
    reportDrop()
    if (!manager.needReconnect) return
    manager.onlyDisconnect()
    manager.reConnectTimeout = setTimeout(() => manager.onlyConnect(), pauseMs)
    pauseMs = Math.min(pauseMs * 2, LONGEST_PAUSE_MS)
  }

  manager.addConnectStatusListener((status) => {
    if (status === ConnectStatus.Connected) pauseMs = FIRST_PAUSE_MS
  })
  // The listener also hears of every ping that was answered, which sets the count back to 0.
  manager.addConnectDelayListener(() => {
    if (manager.pingRetryCount > manager.pingMaxRetryCount) reportDrop()
  })
}

/** While the phone sleeps, its connection may die without a word. */
export function reconnectUnlessAnswered(manager: ConnectManager) {
  if (!manager.connected()) return
  const { ws } = manager
  manager.sendPing()
  setTimeout(() => {
    if (manager.ws !== ws || !manager.connected() || !manager.pingRetryCount) return
    manager.reConnect()
    manager.stopReconnectTimer()
    manager.connect()
  }, PONG_WAIT_MS)
}

/** Any member of a room can send a payload that is no JSON. The parser's error would quote it, so it is not logged. */
function dropUnreadableMessages({ chatManager }: WKSDK) {
  const onPacket = chatManager.onPacket.bind(chatManager)
  chatManager.onPacket = (packet) => onPacket(packet).catch(() => log.warn('unreadable message dropped'))
}

export function repair(sdk: WKSDK) {
  ignoreErrorsOfClosedSockets(sdk.connectManager)
  stayOfflineWhenRefused(sdk)
  reconnectUntilRefused(sdk)
  dropUnreadableMessages(sdk)
}
