import { shallowRef } from 'vue'
import type { Id } from '@/api/types/common'
import { firstText } from '@/utils/loose'
import { toast } from '../../../shared/feedback'
import type { PopupContext, SideEntry } from '../context'
import { createRedPacketOpening, type RedPacketOpening } from './opening'

interface OpenOptions {
  /** The ribbon's packet when left out. */
  packetId?: Id
  /** The ribbon stays as it is. Otherwise it takes up the packet if it holds none. */
  skipSideEntry?: boolean
  /** The packet has just been drawn, so the popup waits until the server knows the result. */
  isDrawn?: boolean
}

export type RedPacketPopup = ReturnType<typeof createRedPacketPopup>

export function createRedPacketPopup(context: PopupContext, sideEntry: SideEntry) {
  const shown = shallowRef<RedPacketOpening>()
  /** The packets that the viewer has signed up for and closed before their draw. */
  const awaited = new Set<string>()

  /** Resolves with whether the popup has opened on the packet's detail. */
  async function open(options: OpenOptions = {}) {
    if (!context.requireViewerWechatLogin() || shown.value) return false
    const packetId = firstText(options.packetId, sideEntry.liveRedPacketId)
    if (!packetId || !context.room.liveId) {
      toast(packetId ? '直播信息异常' : '红包信息异常')
      return false
    }

    if (!options.skipSideEntry) sideEntry.liveRedPacketId ||= packetId
    shown.value = createRedPacketOpening(context, packetId, dismiss)
    if (!options.isDrawn) return shown.value.load()
    shown.value.onDrawn()
    return true
  }

  function dismiss() {
    const opening = shown.value
    if (opening?.awaitsDraw()) awaited.add(opening.packetId)
    else if (opening?.view.value.result) awaited.delete(opening.packetId)
    opening?.end()
    shown.value = undefined
  }

  /** For a time in which the notice of a draw may have been missed. */
  async function catchUp() {
    shown.value?.refresh()
    for (const packetId of awaited) {
      if (shown.value) return
      const opening = createRedPacketOpening(context, packetId, dismiss)
      if ((await opening.findDraw()) && !shown.value) shown.value = opening
      else opening.end()
    }
  }

  /** For a packet that no longer runs. Whoever has signed up keeps the popup, which shows them the result. */
  function withdrawOffer() {
    if (shown.value?.isOffer()) dismiss()
  }

  /** The close button. It does nothing while a sign-up waits for its result. */
  function close() {
    if (shown.value?.phase.value === 'opening') return
    dismiss()
    // The draw of another packet has opened nothing meanwhile.
    void catchUp()
  }

  /** The viewer has won, and may withdraw it here. */
  const offersPrize = () => shown.value?.view.value.result?.canWithdraw === true

  return { shown, open, close, dismiss, withdrawOffer, catchUp, offersPrize }
}
