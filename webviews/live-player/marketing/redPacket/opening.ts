import { computed, ref, shallowRef } from 'vue'
import { asRecord } from '@/utils/loose'
import { toast } from '../../../shared/feedback'
import { liveAppRequest, livePlayerRedPacketWithdraw } from '../../bridge'
import { pickApiPayload, reasonOf } from '../../page/answers'
import type { PopupContext } from '../context'
import { withOpenAnimation } from '../envelope/opening'
import { normalizeLiveRedPacketDetail, type LiveRedPacketDetail } from './detail'
import { createDrawWatch } from './drawWatch'
import { createLuckRank } from './luckRank'
import { describeRedPacket, type RedPacketPhase } from './view'

const ERROR_CLOSE_MS = 1600
const AFTER_WITHDRAWAL_MS = 2000

export type RedPacketOpening = ReturnType<typeof createRedPacketOpening>

/** One opening of the popup. It has its state to itself, so that a late answer can never reach a later opening. */
export function createRedPacketOpening(context: PopupContext, packetId: string, dismiss: () => void) {
  const { room, clock, watchGate } = context
  const phase = ref<RedPacketPhase>('loading')
  const detail = shallowRef<LiveRedPacketDetail>()
  const detailLoading = ref(false)
  const resultMessage = ref('')
  const withdrawing = ref(false)
  const luckRank = createLuckRank(packetId)
  const packet = { id: packetId, live_id: room.liveId }
  let isOpen = true

  const fetchSilently = () => fetchLiveRedPacketDetail({ silent: true })
  const hasSignedUp = () => phase.value === 'participated'
  const onGivenUp = () => phase.value === 'loading' && dismiss()
  const drawWatch = createDrawWatch({ clock, detail, fetchSilently, hasSignedUp, onGivenUp })

  const view = computed(() =>
    describeRedPacket({
      phase: phase.value,
      detail: detail.value,
      detailLoading: detailLoading.value,
      resultMessage: resultMessage.value,
      remainSec: drawWatch.remainSec.value,
      watchSecondsLeft: watchGate.secondsLeft(detail.value?.watchThreshold ?? 0),
    }),
  )

  function adopt(fresh: LiveRedPacketDetail) {
    detail.value = fresh
    if (fresh.isParticipated) phase.value = 'participated'
    else if (phase.value === 'loading') phase.value = 'idle'
    if (fresh.isDrawn) luckRank.reload()
    return fresh
  }

  async function fetchLiveRedPacketDetail({ silent = false } = {}): Promise<LiveRedPacketDetail | undefined> {
    if (!silent) detail.value = undefined
    detailLoading.value = true
    try {
      const answer = await liveAppRequest('getMarketingLiveRedPacketDetail', { ...packet, noMessage: true })
      return isOpen ? adopt(normalizeLiveRedPacketDetail(pickApiPayload(answer))) : undefined
    } catch (error) {
      if (isOpen && !silent) toast(reasonOf(error, '加载红包详情失败'))
      return undefined
    } finally {
      detailLoading.value = false
      if (isOpen) drawWatch.startDrawCountdownTimer()
    }
  }

  /** Resolves with whether the popup now shows the packet. */
  async function load() {
    const loaded = await fetchLiveRedPacketDetail()
    if (!loaded && isOpen) dismiss()
    return isOpen
  }

  async function participate() {
    try {
      // Not by `noMessage`: a viewer whose session has ended is to sign in again.
      await liveAppRequest('postMarketingLiveRedPacketParticipate', { ...packet, noMessageFor: ['refused', 'dropped'] })
    } catch (error) {
      // The server may have signed the viewer up although its answer got lost.
      if (!(await fetchSilently())?.isParticipated) throw error
    }
  }

  async function signUp() {
    phase.value = 'opening'
    try {
      await withOpenAnimation(clock, participate())
    } catch (error) {
      if (isOpen) showFailure(reasonOf(error, '参与失败'))
      return
    }
    if (!isOpen) return
    toast('参与成功')
    phase.value = 'participated'
    await fetchLiveRedPacketDetail()
  }

  function showFailure(reason: string) {
    phase.value = 'error'
    resultMessage.value = reason
    toast(reason)
    clock.after(ERROR_CLOSE_MS, () => isOpen && phase.value === 'error' && dismiss())
  }

  function onLiveRedPacketGrab() {
    if (!context.requireViewerWechatLogin() || phase.value !== 'idle') return
    const { canGrab, watchThreshold = 0, drawAtMs = Infinity } = detail.value ?? {}
    if (!canGrab) return toast('当前红包不可参与')
    if (watchGate.secondsLeft(watchThreshold) > 0) return
    if (drawAtMs <= clock.now()) return toast('参与时间已截止')
    void signUp()
  }

  async function onLiveRedPacketWithdraw() {
    if (withdrawing.value || !detail.value?.canWithdraw) return
    withdrawing.value = true
    try {
      await livePlayerRedPacketWithdraw(packetId)
      // The server needs a moment to book it. Until the detail has been loaded again, it still offers the packet.
      await new Promise<void>((resolve) => clock.after(AFTER_WITHDRAWAL_MS, resolve))
      if (isOpen) await fetchSilently()
    } catch (error) {
      // A `msg` comes from the host, which has shown it already: in a toast, or in a modal for code 401108.
      if (!asRecord(error).msg) toast(reasonOf(error, '提现失败，请稍后重试'))
    } finally {
      withdrawing.value = false
    }
  }

  const awaitsDraw = () => hasSignedUp() && !detail.value?.isDrawn

  /** After a gap, in which the notice of the draw may have been missed. */
  function refresh() {
    if (awaitsDraw()) drawWatch.refreshDetail()
    else void fetchSilently()
  }

  const findDraw = async () => (await fetchSilently())?.isDrawn

  const isOffer = () => phase.value === 'idle' && detail.value?.canGrab === true

  function end() {
    isOpen = false
    drawWatch.stop()
  }

  return {
    key: Symbol(),
    packetId,
    phase,
    view,
    withdrawing,
    luckRank,
    isOffer,
    awaitsDraw,
    load,
    findDraw,
    onLiveRedPacketGrab,
    onLiveRedPacketWithdraw,
    onDrawn: drawWatch.refreshDetail,
    refresh,
    end,
  }
}
