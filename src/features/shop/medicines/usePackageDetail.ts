/*
 * Holds the state of a package page: the detail, the price in a live room, the banners, the share
 * card and the way to the order. The detail and the live quote load separately from the ids in the
 * page query, and the computed values follow as each answer arrives. A new detail also renews the
 * share card.
 */
import { computed, watch } from 'vue'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { setMpShare } from '@/features/sharing/share/mpShare'
import { toPath } from '@/platform/navigation'
import { asList, asNumber } from '@/utils/loose'
import { withQuery } from '@/utils/url'
import { DEFAULT_SHARE_TITLE } from './medicineDetail'
import { PACKAGE_DETAIL_PATH } from './routes'

interface PackageQuery {
  id?: string
  medicine_set_id?: string
  /** The live room from which the package is bought. */
  live_id?: string
}

export function usePackageDetail({ id = '', medicine_set_id, live_id = '' }: PackageQuery) {
  // The live price needs both the package and the live room, so without either id no request is
  // made at the start.
  const liveQuote = useResource(async () => (await apiRequest('getQuoteOnLive', { id: live_id, quote_id: id })).data, {
    immediate: Boolean(id && live_id),
  })
  const detail = useResource(loadPackageDetail, { immediate: Boolean(id) })

  const livePrice = computed(() => asNumber(liveQuote.data))
  const banners = computed(() => asList(detail.data?.image).map(({ url }) => ({ image: url })))
  const soldOut = computed(() => asNumber(detail.data?.stock) <= 0)
  // The path goes without its leading slash here. The set id from the page query wins, and the one
  // from the detail fills in only when the query has none.
  const scene = computed(() =>
    withQuery(PACKAGE_DETAIL_PATH.slice(1), { id, medicine_set_id: medicine_set_id ?? detail.data?.medicine_set_id }),
  )

  async function loadPackageDetail() {
    return (await apiRequest('comboDetail', { id, medicine_set_id })).data
  }

  // Until the detail has arrived, the card carries the default title and no picture; the path
  // needs only the id from the query.
  function offerShare() {
    const { title, desc = '', image } = detail.data ?? {}
    const path = withQuery(PACKAGE_DETAIL_PATH, { id })
    setMpShare({ title: title || DEFAULT_SHARE_TITLE, desc, path, imageUrl: image?.[0]?.url })
  }

  // A purchase from a live room goes straight to payment with one package, while any other goes
  // through the order page, which also receives make_recipe from the detail.
  function buyPackage() {
    if (live_id) return toPath('/pages/order/payment', { qid: id, num: 1, live_id })
    return toPath('/pages/order/placeOrder', { quote_set_id: id, make_recipe: detail.data?.make_recipe })
  }

  watch(() => detail.data, offerShare)
  return { detail, liveQuote, livePrice, banners, soldOut, scene, offerShare, buyPackage }
}
