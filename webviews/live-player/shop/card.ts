/*
 * Turns chat rows into changes to the product card. Rows about a product going on or off screen,
 * or changing price, lead through the entry loader to a fresh request, while a hot update patches
 * the sold count without one and sets the pulse flag. Both paths write one shared state, which the
 * ribbon shift and the card tap read.
 */
import { shallowReactive } from 'vue'
import type { LiveChatRow } from '@/api/types/liveChat'
import { createLatest } from '@/utils/async'
import { ignoreApiError } from '@/utils/failure'
import { firstText } from '@/utils/loose'
import { createTimerSlot } from '../../shared/clock'
import { liveAppRequest } from '../bridge'
import { createEntryLoader } from '../page/entryLoader'
import { log, type LiveProductShopContext } from './context'
import { grabProduct } from './navigation'
import { pickMallProductList, pickOnScreenProduct, toProductShowInfo, type ProductShowInfo } from './product'

const ACTIVITY_RIBBON_SHIFT_NO_PRODUCT = 95
const ACTIVITY_RIBBON_SHIFT_NO_HOT = 52
export const HOT_PULSE_MS = 450

export type ProductCard = ReturnType<typeof createProductCard>

/** The product on screen. A signal only says that it has changed; the card shows what the server then answers. */
export function createProductCard({ room, clock }: LiveProductShopContext) {
  const state = shallowReactive<{ productShowInfo?: ProductShowInfo; pulsing: boolean }>({ pulsing: false })
  const refreshes = createLatest()
  const pulse = createTimerSlot(clock)

  const { fetchOnEnter, armRetries } = createEntryLoader(
    { room, clock },
    {
      load: refreshLiveOnScreenProductCard,
      onError: (source, error) => log.warn('fetchOnScreenQuoteOnEnter', source, error),
    },
  )

  async function fetchCivilianOnScreenProductItem() {
    const query = { live_id: room.liveId, on_screen: true, page: 1, page_size: 1 }
    const answer = await liveAppRequest('getMallUserProduct', { ...query, noMessage: true })
    return pickOnScreenProduct(pickMallProductList(answer))
  }

  async function refreshLiveOnScreenProductCard() {
    // Signals can come faster than answers, so a refresh that a later one has overtaken leaves the
    // card alone.
    const isLatest = refreshes.begin()
    const finding = fetchCivilianOnScreenProductItem()
    const product = await finding.catch(ignoreApiError)
    if (isLatest()) state.productShowInfo = toProductShowInfo(product)
    // The entry loader repeats what has failed.
    await finding
  }

  function handleLiveProductHotUpdate(signal: NonNullable<LiveChatRow['liveProductHotUpdate']>) {
    const shown = state.productShowInfo
    // With no card there is nothing to patch; the next refresh brings its own count.
    if (!shown) return

    const namedId = firstText(signal.live_quote_id)
    const sold_count = Number(signal.sold_count)
    // A signal without an id is taken to mean the product shown; one that names another product is
    // dropped.
    if (namedId && namedId !== shown.product_id) return
    // A missing count turns into NaN and is dropped here, as are infinite and negative ones.
    if (!Number.isFinite(sold_count) || sold_count < 0) return

    // The state is shallowly reactive, so the object is replaced; setting sold_count inside it
    // would not update the view.
    state.productShowInfo = { ...shown, sold_count }
    state.pulsing = true
    pulse.after(HOT_PULSE_MS, () => (state.pulsing = false))
  }

  function handleImRow(row: LiveChatRow) {
    // The checks are independent, so a row with several marks sets off each matching action.
    if (row.liveProductOnScreen) fetchOnEnter('im-up-screen')
    if (row.liveProductOnScreenPriceUpdate) fetchOnEnter('im-up-screen-price')
    if (row.liveProductOffScreen) fetchOnEnter('im-off-screen')
    if (row.liveProductHotUpdate) handleLiveProductHotUpdate(row.liveProductHotUpdate)
  }

  /** How far the marketing ribbon moves down into the room that an absent card or badge leaves free. */
  function getActivityRibbonShiftPx() {
    // No card gives 95, a card with nothing sold 52, and a card with 3 sold 0.
    if (!state.productShowInfo) return ACTIVITY_RIBBON_SHIFT_NO_PRODUCT
    return state.productShowInfo.sold_count > 0 ? 0 : ACTIVITY_RIBBON_SHIFT_NO_HOT
  }

  return {
    state,
    handleImRow,
    getActivityRibbonShiftPx,
    fetchOnScreenQuoteOnEnter: fetchOnEnter,
    armOnScreenQuoteFetchRetries: armRetries,
    // Reads the id at the moment of the tap, so it follows the product then on the card.
    onProductCardTap: () => grabProduct(room, state.productShowInfo?.product_id),
  }
}
