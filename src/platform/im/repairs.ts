import { ConnectStatus, type ConnectManager, type WKSDK } from 'wukongimjssdk'
import { createLogger } from '@/utils/logger'

// Faults of wukongimjssdk 1.3.5, mended from outside. Check each of them when the library is upgraded.

const log = createLogger('wukongIm')

/** Disconnecting while the library waits to reconnect leaves its lock set, and it would never reconnect again. */
export function disconnect({ connectManager }: WKSDK) {
  connectManager.disconnect()
  connectManager.lockReconnect = false
}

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
 * After four unanswered pings, or a packet that it can't read, the library connects anew and tells nobody. So nobody
 * would ask the server for what was said meanwhile.
 */
function reportSilentDrops({ connectManager }: WKSDK) {
  function reportDrop() {
    if (!connectManager.connected()) return
    connectManager.status = ConnectStatus.Disconnect
    connectManager.notifyConnectStatusListeners(0)
  }

  // The listener also hears of every ping that was answered, which sets the count back to 0.
  connectManager.addConnectDelayListener(() => {
    if (connectManager.pingRetryCount > connectManager.pingMaxRetryCount) reportDrop()
  })
  const reConnect = connectManager.reConnect.bind(connectManager)
  connectManager.reConnect = () => {
    reportDrop()
    reConnect()
  }
}

/** Any member of a room can send a payload that is no JSON. The parser's error would quote it, so it is not logged. */
function dropUnreadableMessages({ chatManager }: WKSDK) {
  const onPacket = chatManager.onPacket.bind(chatManager)
  chatManager.onPacket = (packet) => onPacket(packet).catch(() => log.warn('unreadable message dropped'))
}

export function repair(sdk: WKSDK) {
  ignoreErrorsOfClosedSockets(sdk.connectManager)
  stayOfflineWhenRefused(sdk)
  reportSilentDrops(sdk)
  dropUnreadableMessages(sdk)
}
