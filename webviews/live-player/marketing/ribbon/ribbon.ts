/*
 * Decides which activity the ribbon shows and whether it is collapsed. The type is derived from
 * the room, the side entry and the lottery, and a change of it restarts the expanded period.
 */
import { computed, reactive, ref, watch } from 'vue'
import { createTimerSlot } from '../../../shared/clock'
import type { ActivityType } from '../../page/activityCards'
import type { LiveMarketingContext, SideEntry } from '../context'

const ACTIVITY_RIBBON_EXPAND_MS = 10_000

/** Which activity the ribbon offers, if any. Each change of type spreads it across the screen for a while. */
export function createRibbon({ room, clock, liveLottery }: LiveMarketingContext, sideEntry: SideEntry) {
  const collapse = createTimerSlot(clock)
  const collapsed = ref(false)

  // A red packet goes before a coupon, and a coupon before a lottery.
  const type = computed((): ActivityType | undefined => {
    if (!room.isLiveSession || room.viewerIsBlack) return undefined
    if (sideEntry.liveRedPacketId) return 'red_packet'
    if (sideEntry.liveCouponId) return 'coupon'
    return liveLottery.getLotteryActivityId() ? 'lottery' : undefined
  })

  // Runs only when the type changes: one packet replacing another leaves the ribbon as it is.
  watch(type, (shown) => {
    collapsed.value = false
    if (shown) collapse.after(ACTIVITY_RIBBON_EXPAND_MS, () => (collapsed.value = true))
    else collapse.stop()
  })

  return reactive({ type, collapsed })
}
