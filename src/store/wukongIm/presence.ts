/*
 * Reports presence by sending small JSON texts to the system account over the IM socket: a
 * repeating one while the app is in front, a single one when it leaves, and one on entering or
 * leaving a live room. Starting and stopping set a shared flag, which a resume reads to choose
 * between beating again and reporting the background once. Failed sends end in the log.
 */
import type { Id } from '@/api/types/common'
import { MessageType } from '@/utils/imMessage'
import { SYSTEM_UID } from '@/utils/imUid'
import { firstText } from '@/utils/loose'
import { createTimers } from '@/utils/timers'
import type { Connection } from './connection'
import { log } from './log'
import type { Sending } from './sending'

const HEARTBEAT_MS = 60_000

const SIGNALS = {
  heartbeat: { type: MessageType.present, warning: '心跳发送失败' },
  background: { type: MessageType.away, warning: '心跳停止发送失败' },
  in_heartbeat: { type: MessageType.present, warning: '直播间 presence 信令发送失败' },
  out_heartbeat: { type: MessageType.away, warning: '直播间 presence 信令发送失败' },
}

/** Tells the server whether the app is in front, and which live room the user is in. None of it ever rejects. */
export function createPresence({ connected }: Connection, { sendText }: Sending) {
  const heartbeat = createTimers()
  /** The user has left the app to push. */
  let isAway = false

  async function signal(content: keyof typeof SIGNALS, live_id?: string) {
    const { type, warning } = SIGNALS[content]
    // `JSON.stringify` leaves out an undefined `live_id`, so heartbeat texts carry no such key.
    const text = JSON.stringify({ type, content, channelID: SYSTEM_UID, live_id })
    await sendText({ channelID: SYSTEM_UID, text }).catch((error: unknown) => log.warn(warning, error))
  }

  /** Follows each connection, which may also come back in the background. */
  function resumeHeartbeat() {
    // Cleared before any return, so repeated calls do not stack timers and a lost connection
    // leaves none running.
    heartbeat.clear()
    if (!connected.value) return
    if (isAway) return void signal('background')
    void signal('heartbeat')
    heartbeat.every(HEARTBEAT_MS, () => connected.value && signal('heartbeat'))
  }

  function startHeartbeat() {
    // Must precede the resume, which would otherwise report the background again.
    isAway = false
    resumeHeartbeat()
  }

  // Leaves `isAway` as it is, so after a mere pause the next resume beats again.
  function pauseHeartbeat() {
    log.info('停止心跳')
    void signal('background')
    heartbeat.clear()
  }

  function stopHeartbeat() {
    isAway = true
    pauseHeartbeat()
  }

  async function sendLivePresenceSignal({ live_id, entering = true }: { live_id?: Id; entering?: boolean }) {
    const liveId = firstText(live_id)
    if (liveId && connected.value) await signal(entering ? 'in_heartbeat' : 'out_heartbeat', liveId)
  }

  return {
    startHeartbeat,
    stopHeartbeat,
    resumeHeartbeat,
    pauseHeartbeat,
    cancelHeartbeat: heartbeat.clear,
    sendLivePresenceSignal,
  }
}
