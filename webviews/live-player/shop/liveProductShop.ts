/*
 * Builds the card and the panel on one shared context and connects them to the room's events. The
 * panel receives the card because it needs to know which product is on screen, so the card is
 * created first.
 */
import { liveStatusOf } from '@/utils/liveRoom'
import { createProductCard } from './card'
import type { LiveProductShopContext } from './context'
import { createProductPanel } from './panel'

/** What the room sells: the card of the product on screen, and the panel of all its products. */
export function initLiveProductShop(context: LiveProductShopContext) {
  const { events } = context
  const card = createProductCard(context)
  const panel = createProductPanel(context, card)

  events.on('liveRoomEntered', card.armOnScreenQuoteFetchRetries)
  events.on('pullOnScreenQuote', card.fetchOnScreenQuoteOnEnter)
  events.on('liveDetailSynced', (status) => {
    // The detail may also report a live that is not running, which must not trigger a fetch.
    if (liveStatusOf(status) === 'live') card.fetchOnScreenQuoteOnEnter('onLiveDetailSynced')
  })
  events.on('chatRow', (row) => {
    if (row.liveQuoteListRefresh) panel.handleLiveQuoteListRefresh(row.liveQuoteListRefresh)
    card.handleImRow(row)
  })

  return { card, panel, getActivityRibbonShiftPx: card.getActivityRibbonShiftPx }
}
