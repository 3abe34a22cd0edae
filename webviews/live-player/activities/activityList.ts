/*
 * Keeps the state of the activity sheet: whether it is visible and which cards it has loaded.
 * Opening clears the old cards and starts a refresh, which fetches the three kinds at once and
 * stores them as one list. A tap that passes the checks closes the sheet and hands the card to the
 * context.
 */
import { ref, shallowRef } from 'vue'
import { createLatest, ignore } from '@/utils/async'
import { liveAppRequest } from '../bridge'
import type { ActivityCardTap } from '../page/activityCards'
import { pickApiRows } from '../page/answers'
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { actionOf, buildActivityList, type ActivityListItem } from './cards'

const ROW_KEYS = ['data', 'list']

export interface LiveActivityListContext extends Pick<LivePlayerPage, 'room' | 'requireViewerWechatLogin'> {
  watchGate: Pick<LivePlayerPage['watchGate'], 'isMet' | 'tickWhile'>
  onCardTap(card: ActivityCardTap): void
}

export type LiveActivityList = ReturnType<typeof initLiveActivityList>

/** A request that fails leaves out only its own kind. */
async function fetchList(live_id: string) {
  const payload = { live_id, noMessage: true }
  // Each request has its own `catch`; without it, one failure would reject the whole
  // `Promise.all`. A failed one leaves undefined, which sets `failed` below.
  const answers = await Promise.all([
    liveAppRequest('getLiveLottery', payload).catch(ignore),
    liveAppRequest('getMarketingUserLiveRedPacketList', payload).catch(ignore),
    liveAppRequest('getMallUserLiveCouponList', payload).catch(ignore),
  ])
  const [lotteries, redPackets, coupons] = answers
  return {
    cards: buildActivityList(pickApiRows(lotteries, ROW_KEYS), pickApiRows(redPackets, ROW_KEYS), pickApiRows(coupons)),
    failed: answers.includes(undefined),
  }
}

/** The sheet that lists the room's lotteries, red packets and coupons. */
export function initLiveActivityList(context: LiveActivityListContext) {
  const { room, watchGate } = context
  const visible = ref(false)
  /** Undefined until it has loaded. */
  const loaded = shallowRef<{ cards: ActivityListItem[]; failed: boolean }>()
  const loads = createLatest()

  async function refresh() {
    if (!visible.value) return
    // If two refreshes overlap, only the one begun last may store its answer, so a slow older one
    // cannot overwrite newer cards.
    const isLatest = loads.begin()
    // Without a live id there is nothing to ask for, and the list counts as loaded and empty, not
    // as failed.
    const answer = room.liveId ? await fetchList(room.liveId) : { cards: [], failed: false }
    if (isLatest()) loaded.value = answer
  }

  function open() {
    // Must be set before `refresh`, which does nothing while the sheet is hidden.
    visible.value = true
    loaded.value = undefined
    void refresh()
  }

  function close() {
    visible.value = false
  }

  function handleCardTap(item: ActivityListItem) {
    // The order matters: a spent card never asks for a login, and the watch time is checked only
    // once the login is settled.
    if (actionOf(item).spent || !context.requireViewerWechatLogin() || !watchGate.isMet(item.watchThreshold)) return
    close()
    context.onCardTap({ type: item.type, item })
  }

  const isVisible = () => visible.value
  // Passes the function itself, not its present value, so visibility can be read again later.
  watchGate.tickWhile(isVisible)

  return { loaded, open, close, isVisible, refresh, handleCardTap }
}
