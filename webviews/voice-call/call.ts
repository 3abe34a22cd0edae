import { reactive } from 'vue'
import type { CallEnding } from '@/api/types/call'
import { ignore } from '@/utils/async'
import { clockText } from '@/utils/duration'
import { asRecord, firstText } from '@/utils/loose'
import { createTimerSlot, type Clock } from '../shared/clock'
import { log } from './log'
import type { CallQuery } from './query'
import type { Camera, CreateRtcClient, RemoteTrack, RtcClient } from './rtc/RtcClient'
import { switchLocalCamera } from './switchCamera'

export const WAIT_PEER_MS = 120_000
/** For a peer who has lost the network, after the time that the RTC service takes to notice. */
export const WAIT_RETURN_MS = 30_000
const CAMERA_NOTICE_MS = 1800
/** Leaving the channel needs the network, and hanging up must work without it. */
const LEAVE_PATIENCE_MS = 2000

export interface CallContext {
  query: CallQuery
  clock: Clock
  createRtcClient: CreateRtcClient
  /** Where a video call shows its two pictures. */
  mounts: Record<'local' | 'remote', () => HTMLElement>
  /** Hears of the peer's first sound or picture. */
  onAnswered(): void
  /** The host closes the page, and tells the peer unless it has left first. */
  leave(ending: CallEnding): void
}

export const formatCallDuration = (seconds: number) => clockText(seconds)

/** One call, from opening the microphone to leaving the page. */
export function createCall({ query, clock, createRtcClient, mounts, onAnswered, leave }: CallContext) {
  const state = reactive({ status: '正在连接…', notice: '', callEstablished: false, inviteEnded: false, seconds: 0 })
  const waitTimer = createTimerSlot(clock)
  const durationTimer = createTimerSlot(clock)
  const noticeTimer = createTimerSlot(clock)
  let client: RtcClient | undefined
  let camera: Camera | undefined

  function markCallEstablished() {
    waitTimer.stop()
    state.status = '通话中…'
    if (state.callEstablished) return
    state.callEstablished = true
    onAnswered()
    const since = clock.now()
    durationTimer.every(1000, () => (state.seconds = Math.round((clock.now() - since) / 1000)))
  }

  function playRemote(track: RemoteTrack) {
    if (state.inviteEnded || (track.kind === 'video' && !query.isVideo)) return
    if (track.kind === 'video') track.play(mounts.remote())
    else track.play()
    markCallEstablished()
  }

  async function cleanup() {
    waitTimer.stop()
    durationTimer.stop()
    await client?.close().catch(ignore)
  }

  async function end(ending: CallEnding) {
    if (state.inviteEnded) return
    state.inviteEnded = true
    await Promise.race([cleanup(), new Promise<void>((resolve) => clock.after(LEAVE_PATIENCE_MS, resolve))])
    leave(ending)
  }

  const hangup = () => end('callNavigateBack')

  function waitForPeer(ms: number, waiting: string, verdict: string) {
    state.status = waiting
    waitTimer.after(ms, () => {
      log.warn('等待对方超时', `${ms}ms`)
      state.status = verdict
      return hangup()
    })
  }

  function onPeerLeft(hungUp: boolean) {
    if (hungUp) return end('callPeerLeft')
    if (!state.inviteEnded && state.callEstablished) {
      waitForPeer(WAIT_RETURN_MS, '对方网络中断，等待恢复…', '对方已断线，通话结束')
    }
  }

  /** The user may hang up during any step; what that step has opened is then closed again. */
  async function connect(rtc: RtcClient) {
    camera = await rtc.capture(query.isVideo)
    camera?.play(mounts.local())
    if (!state.inviteEnded) await rtc.join(query)
    if (!state.inviteEnded) await rtc.publish()
    if (state.inviteEnded) await cleanup()
    else if (!state.callEstablished) waitForPeer(WAIT_PEER_MS, '等待对方加入…', '对方未接听，已结束')
  }

  async function start() {
    if (!query.appId) return void (state.status = '未配置声网 App ID（.env）')
    try {
      client = createRtcClient({ track: playRemote, peerLeft: onPeerLeft })
      await connect(client)
    } catch (error) {
      if (state.inviteEnded) return
      log.error('连接失败', error)
      state.status = client ? `连接失败：${firstText(asRecord(error).message, String(error))}` : '声网 SDK 未加载'
    }
  }

  async function flipCamera() {
    const refusal = await switchLocalCamera(camera, mounts.local())
    if (!refusal) return
    state.notice = refusal
    noticeTimer.after(CAMERA_NOTICE_MS, () => (state.notice = ''))
  }

  return { state, start, hangup, cleanup, flipCamera }
}
