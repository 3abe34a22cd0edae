/*
 * Turns the activity notices carried by chat rows into changes of the side entry, the lottery and
 * the red packet popup, or into new requests to the server. A row passes through a series of
 * independent checks, so one row can set off several effects. Notices naming another room are
 * dropped first.
 */
import type { LiveActivitySignal, LiveChatRow, LiveRedPacketSignal } from '@/api/types/liveChat'
import { asRecord, firstText } from '@/utils/loose'
import { createTimerSlot } from '../../shared/clock'
import { pickLotteryId } from '../page/ongoing'
import type { LiveMarketingContext, SideEntry } from './context'
import type { RedPacketPopup } from './redPacket/popup'

const END_SIGNAL_DEBOUNCE_MS = 80

interface SignalTargets {
  sideEntry: SideEntry
  redPacket: RedPacketPopup
  /** Asks the server which activities run. */
  refetch(): void
}

/** Returns `handleImRow`: what the room's notices about activities set off. */
export function createSignalHandler(context: LiveMarketingContext, { sideEntry, redPacket, refetch }: SignalTargets) {
  const { room, clock, liveLottery } = context
  const refetchSoon = oncePerBurst(refetch)
  const reloadListSoon = oncePerBurst(context.onActivityListRefresh)

  // The first call starts the timer and later calls are ignored until it fires, so a steady stream
  // cannot postpone the task. Calls at 0, 30 and 70 ms lead to one run at 80 ms. Each use has its
  // own timer.
  function oncePerBurst(task: () => unknown) {
    const timer = createTimerSlot(clock)
    return () => timer.isRunning() || timer.after(END_SIGNAL_DEBOUNCE_MS, task)
  }

  // A notice is turned away only when both live ids are known and differ; if either is missing, it
  // is accepted.
  function isForThisRoom(signal: LiveActivitySignal | undefined): signal is LiveActivitySignal {
    const liveId = firstText(asRecord(signal?.payload ?? signal).live_id)
    return signal !== undefined && (!liveId || !room.liveId || liveId === room.liveId)
  }

  function onRedPacketFinish(signal: LiveRedPacketSignal) {
    const finished = firstText(signal.red_packet_id)
    // A finish notice without a packet id concerns whichever packet is there.
    const concerns = (packetId?: string) => !finished || finished === packetId
    if (concerns(sideEntry.liveRedPacketId)) sideEntry.liveRedPacketId = ''
    if (concerns(redPacket.shown.value?.packetId)) {
      redPacket.withdrawOffer()
      redPacket.shown.value?.onDrawn()
    }
    reloadListSoon()
  }

  // The side entry's packet stands in when the notice names none. If the popup shows a different
  // packet, it is left alone.
  function onRedPacketDraw(signal: LiveRedPacketSignal) {
    const packetId = firstText(signal.red_packet_id, sideEntry.liveRedPacketId)
    const shown = redPacket.shown.value
    if (shown?.packetId === packetId) shown.onDrawn()
    else if (!shown && packetId) void redPacket.open({ packetId, isDrawn: true })
  }

  return function handleImRow(row: LiveChatRow, replace: boolean) {
    if (isForThisRoom(row.liveActivityScreenChange)) refetch()
    if (isForThisRoom(row.liveActivityEndSignal)) {
      refetchSoon()
      reloadListSoon()
    }
    if (isForThisRoom(row.liveCouponIssue)) {
      // A notice without an id keeps the present one, so it cannot clear the entry.
      sideEntry.liveCouponId = firstText(row.liveCouponIssue.live_coupon_id, sideEntry.liveCouponId)
    }
    if (isForThisRoom(row.liveRedPacketEnabled)) {
      sideEntry.liveRedPacketId = firstText(row.liveRedPacketEnabled.red_packet_id, sideEntry.liveRedPacketId)
    }
    if (isForThisRoom(row.liveLotteryEnabled))
      liveLottery.applyActive(pickLotteryId(asRecord(row.liveLotteryEnabled.payload)))
    if (isForThisRoom(row.liveRedPacketFinish)) onRedPacketFinish(row.liveRedPacketFinish)
    // Rows with `replace` are history; acting on them could open the popup for a draw long past.
    if (!replace && isForThisRoom(row.liveRedPacketDraw)) onRedPacketDraw(row.liveRedPacketDraw)
  }
}
