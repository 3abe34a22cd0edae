import { onScopeDispose, reactive, ref, shallowRef } from 'vue'
import type { RtcCallPageQuery } from '@/api/types/call'
import { useAppEvent } from '@/composables/useAppEvent'
import { usePageTimer } from '@/composables/usePageTimer'
import { device } from '@/platform/device'
import { alert, hideLoading, showLoading, toast } from '@/platform/feedback'
import { goBack } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { useVoiceCallStore } from '@/store/voiceCall'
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
  const ringing = ref(!call.isCaller)
  /** Set while the web page runs the call. */
  const rtcQuery = shallowRef<RtcCallPageQuery>()
  /** An end signal has been sent or received. */
  const ended = ref(false)
  let isOpen = true

  function sendEnd(reason: CallEndReason) {
    if (ended.value || !call.peerUnionId) return
    ended.value = true
    void store.sendEndSignal({ unionId: call.peerUnionId, reason })
  }

  /** Goes back at most once: a modal may be answered after the page has closed, and must not close the one below. */
  async function leave() {
    if (!isOpen) return
    isOpen = false
    await goBack()
  }

  async function fail(error: unknown) {
    log.error('通话未能开始', error)
    if (!isOpen) return
    const notice = permissionNotice(error, call)
    if (!notice) {
      sendEnd('failed')
      return toast('加载失败')
    }
    await alert(notice)
    device.permissions.openSettings()
    sendEnd('failed')
    await leave()
  }

  async function start() {
    showLoading('加载中')
    try {
      await requestCallPermissions(call)
      const query = call.rtcUserId ? await fetchRtcQuery(call) : undefined
      hideLoading()
      if (!query) toast('缺少房间信息，无法接听')
      else if (!ended.value) rtcQuery.value = query
    } catch (error) {
      hideLoading()
      await fail(error)
    }
  }

  async function accept() {
    if (!call.rtcUserId) return toast('通话信令缺少房间号，请对方重新发起')
    ringing.value = false
    await start()
  }

  function refuse(reason: CallEndReason = 'end') {
    ringing.value = false
    sendEnd(reason)
    void leave()
  }

  useAppEvent('voiceCallRemoteEnded', async ({ reason }) => {
    if (ended.value) return
    ended.value = true
    // The microphone and the camera go off now, not when the modal is answered.
    rtcQuery.value = undefined
    ringing.value = false
    hideLoading()
    // The user counts as busy while this page is open, and may not see the modal for hours.
    await leave()
    await alert({ title: '提示', content: reason === 'busy' ? END_TEXTS.busy : '通话已结束' })
  })

  onScopeDispose(() => {
    isOpen = false
    store.leaveCall()
    storage.remove('_voice_call_channel_id')
    sendEnd(rtcQuery.value ? 'end' : 'failed')
  })

  log.info('voiceCall options', call.channelId, call.kind)
  storage.set('_voice_call_channel_id', call.channelId)
  store.enterCall({ channelId: call.channelId })
  if (call.isCaller) void start()
  else usePageTimer().after(LONGEST_RINGING_MS, () => ringing.value && refuse('no_answer'))

  return reactive({ ringing, rtcQuery, ended, accept, refuse: () => refuse(), leave })
}
