/*
 * Holds the products of an archive together with the terms agreed for them. They load from the
 * stored quotes, or from the cart once staff have confirmed one, and two watchers take over a cart
 * or package chosen on the wizard's pages. Such a choice replaces the products but keeps the
 * terms, marking the price as old until new terms are saved.
 */
import { computed, reactive, ref, watch } from 'vue'
import type { ArchiveRecord } from '@/api/types/archive'
import type { Id } from '@/api/types/common'
import type { PackageRecord } from '@/api/types/packages'
import type { ArchiveQuote } from '@/api/types/share'
import { apiRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { toPath } from '@/platform/navigation'
import { asList, sameId } from '@/utils/loose'
import { fetchQuoteSkillGroup } from '../filing/lookups'
import { cartLines, cartQuotes, cartTotal, groupCartItems, hasRx, packageLines, type CartRow } from '../goods/goods'
import { WizardPath } from '../paths'
import { packageQuotes } from '../shareTable/shareTable'
import { minimumPrice, type PriceTerms, type SavedTerms } from '../terms/priceTerms'
import type { OwnTarget } from '../wizard/run'

/** A ready package, or the rows of a customised one, or neither. */
interface Goods {
  combo?: PackageRecord
  rows?: CartRow[]
  skillGroup?: Id
}

const packageGoods = (combo: PackageRecord): Goods => ({ combo, skillGroup: combo.skill_group?.external_id })

/**
 * Undefined means that nothing could be loaded, and the form then refuses to save.
 */
async function fetchCustomised(quotes: ArchiveQuote[]): Promise<Goods | undefined> {
  const ids = quotes.map(({ quote_id }) => quote_id)
  // The page grows with the list, so 60 products are asked for as one page of 60.
  const [{ data }, skillGroup] = await Promise.all([
    apiRequest('getQuoteDetails', { ids: ids.join(','), page: 1, page_size: Math.max(ids.length, 50) }),
    fetchQuoteSkillGroup(ids[0]),
  ])
  // A quote without a count stands for one unit.
  const countOf = (id: Id) => quotes.find(({ quote_id }) => sameId(quote_id, id))?.num ?? 1
  const rows = asList(data).map((row) => ({ ...row, cartNum: countOf(row.id) }))
  return rows.length ? { rows, skillGroup } : undefined
}

/** The products of a stored archive with their price, and the changes that staff make to them. */
export function useArchiveGoods(archive: ArchiveRecord, record: OwnTarget<'createRecord'>) {
  const terms = ref<PriceTerms>({ price: archive.price || 0, pay_method: archive.pay_method, deposit: archive.deposit })
  /** The price to which the lowest discount applies. */
  const reference = ref(terms.value.price)
  /** Staff have chosen other products since the price was agreed. */
  const isOldPrice = ref(false)

  // A confirmed cart comes before the stored quotes, so a reload or retry keeps what staff chose.
  const goods = useResourceOnce(async (): Promise<Goods | undefined> => {
    const { isCustomized, items } = record.target
    if (isCustomized) return fetchCustomised(cartQuotes(groupCartItems(items)))
    const quotes = asList(archive.quotes)
    // An archive without products gives an empty object, not undefined, which the form would take
    // for a failed load.
    if (!quotes[0]) return {}
    if (archive.custom_quote_set) return fetchCustomised(quotes)
    const { data } = await apiRequest('comboDetail', { id: quotes[0].quote_id })
    return data ? packageGoods(data) : undefined
  })

  // Runs only when the flag changes, which is why choosing a package first resets it.
  watch(
    () => record.target.isCustomized,
    function takeCart(confirmed) {
      if (!confirmed) return
      isOldPrice.value = true
      void goods.reload()
    },
  )
  watch(
    () => record.target.combo,
    ({ id, ...combo }) => {
      // A target without a package must not wipe the loaded products.
      if (!id) return
      goods.set(packageGoods({ id, ...combo }))
      reference.value = combo.price
      isOldPrice.value = true
    },
  )

  const combo = computed<Partial<PackageRecord>>(() => goods.data?.combo ?? {})

  /** What a saved archive holds of its products. */
  const stored = computed(() => {
    const { combo, rows } = goods.data ?? {}
    // Rows win over a package, and null quotes mean that there are no products at all.
    return { customised: Boolean(rows), quotes: rows ? cartQuotes(rows) : combo ? packageQuotes(combo) : null }
  })

  const summary = computed(() => {
    const rows = goods.data?.rows
    return {
      pharmacyName: archive.pharmacy_name,
      title: rows ? '自定义套餐' : combo.value.title,
      lines: rows ? cartLines(rows) : packageLines(combo.value),
      salePrice: rows ? cartTotal(rows) : combo.value.price || 0,
      hasRx: hasRx(combo.value),
      terms: terms.value,
      minimum: minimumPrice(reference.value, combo.value.min_discount),
      pharmacyId: archive.pharmacy_id,
    }
  })

  function changeTerms(saved: SavedTerms) {
    terms.value = saved
    isOldPrice.value = false
    // Fills in only a missing or zero reference. If the archive had no price, a first 80 becomes
    // the reference, and a later 70 leaves it at 80.
    reference.value ||= saved.price
  }

  function choosePackage() {
    // The cart is taken over once it has been confirmed anew.
    record.SET_TARGET({ isCustomized: false })
    return toPath(WizardPath.changePackage, { phramcy_id: archive.pharmacy_id })
  }

  // The reactive wrapper unwraps the refs, so callers read the terms without .value.
  return reactive({ resource: goods, combo, stored, terms, isOldPrice, summary, changeTerms, choosePackage })
}
