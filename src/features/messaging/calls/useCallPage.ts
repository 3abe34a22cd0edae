import { onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import type { RtcCallPageQuery } from '@/api/types/call'
import { useAppEvent } from '@/composables/useAppEvent'
import { useLeave } from '@/composables/useLeave'
import { usePageShow } from '@/composables/usePageShow'
import { usePageTimer } from '@/composables/usePageTimer'
import { useScreenOn } from '@/composables/useScreenOn'
import { device } from '@/platform/device'
import { alert, toast } from '@/platform/feedback'
import { goBack } from '@/platform/navigation'
import { useBackKey } from '@/platform/wayHome'
import { withLoading } from '@/platform/withLoading'
import { askToHangUp, useVoiceCallStore } from '@/store/voiceCall'
import { END_TEXTS, type CallEndReason } from '@/utils/callSignal'
import { createLogger } from '@/utils/logger'
import { fetchRtcQuery, type Call } from './callQuery'
import { permissionNotice, requestCallPermissions } from './permissions'

/** A little more than the two minutes for which a caller waits, in case the caller's end signal got lost. */
const LONGEST_RINGING_MS = 140_000

const log = createLogger('voiceCall')

/** The app's side of a call: ringing, permissions, the RTC token, and the one end signal that the peer gets. */
export function useCallPage(call: Call) {
  const store = useVoiceCallStore()
  const page = useLeave()
  const ringing = ref(!call.isCaller)
  /** Set while the web page runs the call. */
  const rtcQuery = shallowRef<RtcCallPageQuery>()
  const ended = ref(false)
  let answered = false
  let hasLeft = false

  /** Ends the call, be this page on top or not, and tells the peer why if it does not know yet. */
  function end(reason?: CallEndReason) {
    if (ended.value) return
    ended.value = true
    // This turns the microphone and the camera off.
    rtcQuery.value = undefined
    ringing.value = false
    store.leaveCall()
    if (reason) void store.sendEndSignal({ unionId: call.peerUnionId, reason, answered })
  }

  /** Goes back once. A page that lies under another one leaves when it shows again. */
  const leave = () =>
    page.now(async () => {
      if (hasLeft) return
      hasLeft = true
      await goBack()
    })

  async function hangUp(reason: CallEndReason = 'end') {
    end(reason)
    await leave()
  }

  async function hearPeerEnd(reason: 'busy' | 'end' = 'end') {
    if (ended.value) return
    end()
    // The modal may be answered hours later, so the page does not wait for that.
    await leave()
    await alert({ title: '提示', content: reason === 'busy' ? END_TEXTS.busy : '通话已结束' })
  }

  async function fail(error: unknown) {
    log.error('通话未能开始', error)
    if (ended.value) return
    const notice = permissionNotice(error, call)
    if (!notice) {
      end('failed')
      return toast('加载失败')
    }
    await alert(notice)
    device.permissions.openSettings()
    await hangUp('failed')
  }

  async function prepare() {
    await requestCallPermissions(call)
    return call.rtcUserId ? fetchRtcQuery(call) : undefined
  }

  async function start() {
    try {
      const query = await withLoading(prepare, '加载中')
      if (!query) toast('缺少房间信息，无法接听')
      else if (!ended.value) rtcQuery.value = query
    } catch (error) {
      await fail(error)
    }
  }

  async function accept() {
    if (!call.rtcUserId) return toast('通话信令缺少房间号，请对方重新发起')
    ringing.value = false
    await start()
  }

  useBackKey(
    async () => (await askToHangUp()) && leave(),
    () => !ended.value,
  )
  // An iPhone that locks silences the microphone.
  useScreenOn(() => !!rtcQuery.value)
  useAppEvent('voiceCallRemoteEnded', ({ reason }) => hearPeerEnd(reason))
  usePageShow(() => ended.value && leave())
  onScopeDispose(() => end(rtcQuery.value ? 'end' : 'failed'))

  log.info('voiceCall options', call.channelId, call.kind)
  store.enterCall({ channelId: call.channelId })
  // A sign-out ends the call too.
  watch(
    () => store.isCallOpen,
    () => end(),
  )
  if (call.isCaller) void start()
  else usePageTimer().after(LONGEST_RINGING_MS, () => ringing.value && hangUp('no_answer'))

  return reactive({
    ringing,
    rtcQuery,
    ended,
    accept,
    noteAnswer: () => void (answered = true),
    hangUp: () => hangUp(),
    hearPeerEnd: () => hearPeerEnd(),
  })
}
