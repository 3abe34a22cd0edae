import type { ImConnectionConfig } from '@/api/types/im'
import { device } from '@/platform/device'
import type { ConnectStatus, ImClient, ImListeners } from '@/platform/device/im'
import { createLatest, sleep } from '@/utils/async'
import { loadCallStore } from './callSignals'
import { refuse, type Connection } from './connection'
import { log, orWarn } from './log'

const SETTLE_MS = 100
const NO_CREDENTIALS = { addr: '', uid: '', token: '' }

const superseded = () => new Error('IM login superseded')

/** Signing in to IM and out of it. `forget` empties whatever the rest of the store holds of the account. */
export function createSession(connection: Connection, listeners: ImListeners, forget: () => void) {
  const { addr, uid, token, deviceFlag, connectStatus, sdk } = connection
  // Signing in starts two IM logins in a row. The newer one wins, and the older must then leave the client alone.
  const logins = createLatest()
  const setups = createLatest()
  let waiting: { settle(status: ConnectStatus, reasonCode?: number): void; abandon(): void } | undefined
  let stopListening: (() => void) | undefined

  function abandonLogin() {
    logins.cancel()
    waiting?.abandon()
    waiting = undefined
  }

  function onStatus(status: ConnectStatus, reasonCode?: number) {
    connection.SET_CONNECT_STATUS({ status, reasonCode })
    connection.SET_LAST_ERROR(null)
    listeners.status(status, reasonCode)
    waiting?.settle(status, reasonCode)
    waiting = undefined
  }

  async function init(config?: ImConnectionConfig) {
    close()
    connection.SET_CONFIG(config ?? {})
    const isWanted = setups.begin()
    const client = await device.im.loadClient()
    if (!isWanted()) return
    client.configure({ addr: addr.value, uid: uid.value, token: token.value, deviceFlag: deviceFlag.value })
    stopListening = client.listen({ ...listeners, status: onStatus })
    sdk.value = client
  }

  function connect(client: ImClient) {
    return new Promise<ImClient>((resolve, reject) => {
      waiting = {
        abandon: () => reject(superseded()),
        settle(status, reasonCode) {
          if (status === 'connected') return resolve(client)
          // Without a network the client goes on trying.
          if (status !== 'disconnected') client.disconnect()
          reject(new Error(`连接失败 reasonCode: ${reasonCode}`))
        },
      }
      client.connect()
    })
  }

  /** Resolves once connected. With unchanged credentials it keeps the connection and its channel. */
  async function login({ deviceFlag: _, ...config }: ImConnectionConfig) {
    if (!config.addr || !config.uid || !config.token) refuse(connection, 'addr、uid、token 为必填')
    const unchanged = config.addr === addr.value && config.uid === uid.value && config.token === token.value

    abandonLogin()
    const setup = unchanged && stopListening ? undefined : init(config)
    const isNewest = logins.begin()
    const ownClient = () => {
      if (!isNewest() || !sdk.value) throw superseded()
      return sdk.value
    }

    await setup
    const client = ownClient()
    if (connectStatus.value === 'connected') return client
    if (connectStatus.value !== 'disconnected') {
      orWarn('断开连接时出错:', () => client.disconnect())
      await sleep(SETTLE_MS)
    }
    return connect(ownClient())
  }

  async function disconnect() {
    abandonLogin()
    sdk.value?.disconnect()
    connection.SET_CONNECT_STATUS({ status: 'disconnected' })
  }

  function close() {
    abandonLogin()
    setups.cancel()
    stopListening?.()
    stopListening = undefined

    const client = sdk.value
    if (client) {
      orWarn('destroy 清空 SDK 会话失败:', () => {
        client.clearConversations()
        log.info('说已经清空了悟空IM的会话列表')
      })
      orWarn('disconnect on destroy:', () => client.disconnect())
    }
    forget()
  }

  /**
   * Closes the connection, which ends an open call, but keeps the credentials. Callers need not await it: the connection
   * closes at once.
   */
  async function destroy() {
    close()
    await loadCallStore().then(
      (call) => call.resetOnLogout(),
      (error: unknown) => log.warn('resetOnLogout:', error),
    )
  }

  /** Like `destroy`, and also removes the credentials from the store and the client. */
  function signOut() {
    const destroyed = destroy()
    connection.SET_CONFIG(NO_CREDENTIALS)
    sdk.value?.configure({ ...NO_CREDENTIALS, deviceFlag: deviceFlag.value })
    return destroyed
  }

  return { init, login, disconnect, destroy, signOut }
}
