/*
 * Keeps the configuration, status and last error of one IM connection in refs, beside the setters
 * that write them. A status report runs through `SET_CONNECT_STATUS`, which also derives the plain
 * `connected` flag. `connectedClient` reads that flag together with `sdk`, and falls to `refuse`
 * when either is lacking.
 */
import { ref, shallowRef } from 'vue'
import type { ImConnectionConfig } from '@/api/types/im'
import type { ConnectStatus, ImClient } from '@/platform/device/im'

export type Connection = ReturnType<typeof createConnection>

const DEVICE_FLAG = 1

/** The state of the connection, which every other piece of the store reads. */
export function createConnection() {
  const addr = ref('')
  const uid = ref('')
  const token = ref('')
  const deviceFlag = ref(DEVICE_FLAG)
  const connected = ref(false)
  const connectStatus = ref<ConnectStatus>('disconnected')
  const reasonCode = ref<number | null>(null)
  const lastError = shallowRef<unknown>(null)
  /** Absent until the first sign-in has loaded it. */
  const sdk = shallowRef<ImClient>()

  function SET_CONFIG(config: Partial<ImConnectionConfig>) {
    // Only null or undefined keeps the old value, so a partial config leaves the other fields
    // alone while an empty string does overwrite.
    addr.value = config.addr ?? addr.value
    uid.value = config.uid ?? uid.value
    token.value = config.token ?? token.value
    deviceFlag.value = config.deviceFlag ?? deviceFlag.value
  }

  function SET_CONNECTED(flag: boolean) {
    connected.value = flag
  }

  function SET_CONNECT_STATUS(report: { status: ConnectStatus; reasonCode?: number }) {
    connectStatus.value = report.status
    // A report without a code clears the previous one, so an old reason is not taken for the new
    // status.
    reasonCode.value = report.reasonCode ?? null
    SET_CONNECTED(report.status === 'connected')
  }

  function SET_LAST_ERROR(error: unknown) {
    lastError.value = error
  }

  return {
    addr,
    uid,
    token,
    deviceFlag,
    connected,
    connectStatus,
    reasonCode,
    lastError,
    sdk,
    SET_CONFIG,
    SET_CONNECTED,
    SET_CONNECT_STATUS,
    SET_LAST_ERROR,
  }
}

/** Rejects an action, and keeps the reason as `lastError`. */
export function refuse(connection: Connection, message: string): never {
  connection.SET_LAST_ERROR({ message })
  throw new Error(message)
}

export function connectedClient(connection: Connection, refusal: string) {
  // `refuse` never returns, so callers get a client without having to check for undefined.
  return (connection.connected.value && connection.sdk.value) || refuse(connection, refusal)
}
