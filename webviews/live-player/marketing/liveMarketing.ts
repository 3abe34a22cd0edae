/*
 * Room events drive what the viewer is offered: some start a query for the ongoing activities,
 * while the end of the live resets them. An answer becomes three ids, which first close popups
 * whose offer has ended, then fill the side entry and the lottery state. The reactive side entry
 * is shared by both popups, the ribbon and the chat signal handler, so one write reaches them all.
 * A tap on the ribbon leads back to the popup, or the lottery, that its type names.
 */
import { reactive } from 'vue'
import { createLogger } from '@/utils/logger'
import { createEntryLoader } from '../page/entryLoader'
import { createOngoingQuery, type MarketingOngoingIds } from '../page/ongoing'
import type { LiveMarketingContext, SideEntry } from './context'
import { createCouponPopup } from './coupon/popup'
import { createRedPacketPopup } from './redPacket/popup'
import { createRibbon } from './ribbon/ribbon'
import { createSignalHandler } from './signals'

const log = createLogger('live-marketing')

export type LiveMarketing = ReturnType<typeof initLiveMarketing>

/** Follows which activity runs in the room, offers it on the ribbon, and owns the two envelope popups. */
export function initLiveMarketing(context: LiveMarketingContext) {
  const { room, events, liveLottery } = context
  const sideEntry = reactive<SideEntry>({ liveRedPacketId: '', liveCouponId: '' })
  const redPacket = createRedPacketPopup(context, sideEntry)
  const coupon = createCouponPopup(context, sideEntry)
  const ribbon = createRibbon(context, sideEntry)
  const fetchOngoing = createOngoingQuery(context)
  const turns = { asked: 0, applied: 0 }

  function applyOngoingMarketingActivities({ redPacketId, couponId, lotteryId }: MarketingOngoingIds) {
    // Compared before the ids change. An opening is closed here only while it is idle and its
    // packet can still be grabbed.
    if (redPacket.shown.value?.packetId !== redPacketId) redPacket.withdrawOffer()
    if (coupon.shown.value?.activityId !== couponId) coupon.withdrawOffer()

    sideEntry.liveRedPacketId = redPacketId
    // A red packet takes precedence: with packet "7" and coupon "9" running, the entry holds "7"
    // and "". An open coupon popup is still checked against "9" above, so it is not withdrawn.
    sideEntry.liveCouponId = redPacketId ? '' : couponId
    liveLottery.resetLiveLotteryState()
    liveLottery.applyActive(lotteryId)
  }

  /** An answer that a later request has overtaken would bring an ended activity back. */
  async function loadOngoing() {
    const turn = ++turns.asked
    const ongoing = await fetchOngoing()
    // If request 2 answers before request 1, applied is 2 and the answer to 1 is dropped. A failed
    // request never raises applied, so an older answer can still count.
    if (turn < turns.applied) return
    turns.applied = turn
    applyOngoingMarketingActivities(ongoing)
  }

  async function runFetchMarketingOngoingOnEnter() {
    if (!(await liveLottery.consumePendingLotteryApply())) await loadOngoing()
  }

  function refreshMarketingSideEntryFromOngoing() {
    if (!room.liveId) return
    loadOngoing().catch((error) => {
      log.warn('refreshSideEntryFromOngoing', error)
      onEnter.fetchOnEnter('after-refresh')
    })
  }

  function resetMarketingState() {
    // A prize that can still be withdrawn keeps its popup. Otherwise dismiss must come before
    // catchUp, because it adds a packet awaiting its draw to the set that catchUp goes through.
    if (!redPacket.offersPrize()) {
      redPacket.dismiss()
      // The last packet may have been drawn a moment ago, and its result be on its way.
      void redPacket.catchUp()
    }
    coupon.dismiss()
    applyOngoingMarketingActivities({ redPacketId: '', couponId: '', lotteryId: '' })
  }

  function onSideActivityEntryTap() {
    if (ribbon.type === 'red_packet') void redPacket.open()
    else if (ribbon.type === 'coupon') coupon.open()
    else void context.lotteryGate.openLotteryWithWatchGate(liveLottery.getLotteryActivityId())
  }

  const onEnter = createEntryLoader(context, {
    load: runFetchMarketingOngoingOnEnter,
    onError: (source, error) => log.warn('fetchOngoingOnEnter', source, error),
    retryEveryLoad: true,
  })

  events.on('liveRoomEntered', onEnter.armRetries)
  events.on('pullOngoingActivities', onEnter.fetchOnEnter)
  events.on('liveDetailSynced', () => room.isLiveSession && onEnter.fetchOnEnter('onLiveDetailSynced'))
  events.on('liveClosed', resetMarketingState)
  events.on('rejoined', redPacket.catchUp)
  events.on(
    'chatRow',
    createSignalHandler(context, { sideEntry, redPacket, refetch: refreshMarketingSideEntryFromOngoing }),
  )
  context.watchGate.tickWhile(() => Boolean(redPacket.shown.value || coupon.shown.value))

  return {
    ribbon,
    redPacket,
    coupon,
    onSideActivityEntryTap,
    openLiveRedPacketPopupWithDetail: redPacket.open,
    openLiveCouponPopup: coupon.open,
  }
}
