import { onScopeDispose, reactive, ref, watch } from 'vue'
import { hasToken } from '@/common/request/tokens'
import { useLeave } from '@/composables/useLeave'
import { usePageTimer } from '@/composables/usePageTimer'
import { device } from '@/platform/device'
import type { Frame, Pusher } from '@/platform/device/pusher'
import { toast } from '@/platform/feedback'
import { requestCameraPermission, requestMicrophonePermission } from '@/platform/permissions'
import { withLoading } from '@/platform/withLoading'
import { ignore, sleep, within } from '@/utils/async'
import { log, logFailure } from './log'
import { forgetLive, isLeftRunning, notifyOpenLiveObs, notifyStopLiveObs } from './streamNotices'
import { fetchPushUrl, type BroadcastRoom } from './useBroadcastRoom'

/** A new pusher needs a moment before it can start. */
const START_DELAY_MS = 320
const SECOND_REFRESH_MS = 2000
const STOP_NOTICE_WAIT_MS = 3000
/** The pusher does not answer if its server can't be reached. */
const START_WAIT_MS = 20_000
const FIRST_RESTART_MS = 6000
const MORE_FOR_NEXT_RESTART_MS = 2000
/** Signed in on a second phone, the anchor may not get the notice that somebody else has ended the live. */
const CHECK_EVERY_MS = 60_000

interface StreamParts {
  refreshRoom(): unknown
  /** Where the camera's picture belongs now. */
  measure(): Promise<Frame | undefined>
}

/** Ends an attempt to go live; the message is for the user. */
class Setback extends Error {}

const failsAs = (message: string) => (error: unknown) => {
  log.warn(message, error)
  throw new Setback(hasToken() ? message : '请先登录')
}

async function askForCameraAndMicrophone() {
  await requestCameraPermission()
  await requestMicrophonePermission()
}

export type Stream = ReturnType<typeof useStream>

/** The camera's stream: going live once, and stopping. It never outlives the page or the live. */
export function useStream(room: BroadcastRoom, { refreshRoom, measure }: StreamParts) {
  const phase = ref<'ready' | 'starting' | 'pushing' | 'stopped'>('ready')
  const seconds = ref(0)
  /** The picture reaches nobody at the moment. */
  const isLost = ref(false)
  const page = useLeave()
  const timers = usePageTimer()
  let pusher: Pusher | undefined
  let stopping: Promise<void> | undefined
  let abandonAttempt: () => void = ignore

  const isWanted = () => phase.value === 'starting' && page.isOnTop()

  function removePusher() {
    try {
      pusher?.close()
    } catch (error) {
      log.warn('close', error)
    }
    pusher = undefined
  }

  /** Turns the camera off without telling the server. */
  function shutDown() {
    phase.value = 'stopped'
    abandonAttempt()
    timers.clear()
    removePusher()
  }

  async function startCamera(url: string) {
    const frame = await measure()
    if (!isWanted()) return
    if (!frame?.width || !frame.height) throw new Error('the stage has no size')

    pusher = device.pusher.create(url, frame, takeUpAgain)
    await sleep(START_DELAY_MS)
    if (isWanted() && pusher) await within(START_WAIT_MS, pusher.start())
  }

  /** The phone leaves a lost stream alone, so it is started again until it is back or the live is stopped. */
  function takeUpAgain() {
    if (phase.value !== 'pushing' || isLost.value) return
    isLost.value = true
    let stopTrying: () => void = ignore
    function restartAfter(ms: number) {
      stopTrying = timers.after(ms, () => {
        // Each try breaks off the one before, so it gets more time: over a slow network none would succeed otherwise.
        restartAfter(Math.min(ms + MORE_FOR_NEXT_RESTART_MS, START_WAIT_MS))
        pusher?.restart().then(onBack, logFailure('restart'))
      })
    }
    function onBack() {
      stopTrying()
      isLost.value = false
    }
    restartAfter(FIRST_RESTART_MS)
  }

  async function attempt() {
    if (!room.loaded) await refreshRoom()
    if (!room.loaded) throw new Setback('加载失败')
    if (!isWanted() || !room.isManager) return
    if (!room.pharmacyId || !room.liveId) throw new Setback('缺少药店或直播信息')
    const url = await fetchPushUrl(room).catch(failsAs('获取推流地址失败'))
    if (!url) throw new Setback('未获取到推流地址')
    if (!isWanted()) return

    await askForCameraAndMicrophone().catch(failsAs('需要相机和麦克风权限才能开播'))
    await startCamera(url).catch(failsAs('开始推流失败'))
  }

  function onAir() {
    phase.value = 'pushing'
    seconds.value = 0
    timers.every(1000, () => seconds.value++)
    refreshRoom()
    timers.after(SECOND_REFRESH_MS, refreshRoom)
    timers.every(CHECK_EVERY_MS, refreshRoom)
    void notifyOpenLiveObs(room)
  }

  async function goLive() {
    if (room.ended) return toast('直播已结束')
    if (phase.value !== 'ready' || (room.loaded && !room.isManager)) return
    const refusal = device.pusher.refusal()
    if (refusal) return toast(refusal)

    phase.value = 'starting'
    const abandoned = new Promise<void>((resolve) => (abandonAttempt = resolve))
    const started = withLoading(() => Promise.race([attempt(), abandoned]), '正在开播…')
    const setback = await started.catch((error: Setback) => error)
    if (phase.value !== 'starting') return

    if (!setback && pusher && isWanted()) return onAir()
    removePusher()
    phase.value = 'ready'
    if (setback) toast(device.pusher.refusal() ?? setback.message)
  }

  /** Tells the server first, but waits only a few seconds for it before turning the camera off. */
  async function stop() {
    if (phase.value !== 'pushing' && !isLeftRunning(room)) return
    stopping ??= Promise.race([notifyStopLiveObs(room), sleep(STOP_NOTICE_WAIT_MS)]).then(shutDown)
    await stopping
  }

  async function fitToStage() {
    const frame = phase.value === 'pushing' ? await measure() : undefined
    if (frame?.width && frame.height) pusher?.moveTo(frame)
  }

  function switchCamera() {
    if (phase.value !== 'pushing') return toast('请先开播')
    try {
      pusher?.switchCamera()
    } catch (error) {
      log.warn('switchCamera', error)
      toast('切换镜头失败')
    }
  }

  function onEnded() {
    shutDown()
    forgetLive(room)
  }

  watch(() => room.ended, onEnded, { flush: 'sync' })

  onScopeDispose(() => {
    const serverIsUntold = phase.value === 'pushing' && !stopping
    shutDown()
    if (serverIsUntold) void notifyStopLiveObs(room)
  })

  return reactive({ phase, seconds, isLost, goLive, stop, fitToStage, switchCamera })
}
