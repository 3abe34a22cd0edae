/*
 * Lets staff browse what a pharmacy offers, as packages or as single products, and start an order
 * for a package. Both lists share the pharmacy and the search text, and `reload` is the one place
 * that empties and refills them. It runs at the start, on a change of tab or pharmacy, and on a
 * search.
 */
import { computed, reactive, ref, watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { PackageRecord } from '@/api/types/packages'
import { apiRequest } from '@/common/request'
import { usePagedList } from '@/composables/usePagedList'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { cartUnits } from '../goods/goods'
import { WizardPath } from '../paths'
import { useOrderTarget } from '../wizard/run'

export const PRODUCT_TABS = [
  { label: '套餐', value: 'packages' },
  { label: '单品', value: 'products' },
] as const

export const PACKAGE_SEARCH_FIELDS = [
  { id: 'title', name: '套餐名' },
  { id: 'price', name: '套餐价格' },
  { id: 'id', name: 'ID' },
  { id: 'num', name: '药品数量' },
  { id: 'product_name', name: '产品名' },
]

/** The non-drug packages and products of the order target's pharmacy. */
export function useProductChoice() {
  const order = useOrderTarget('nonDrug')
  const tab = ref<(typeof PRODUCT_TABS)[number]['value']>('packages')
  const field = ref(PACKAGE_SEARCH_FIELDS[0])
  const text = ref('')
  const pharmacyId = computed(() => order.target.pharmacy.id ?? '')
  // Read once at setup. If the trainee or the pharmacy is missing then, `reload` only clears the
  // lists.
  const isReady = Boolean(order.target.user.id && pharmacyId.value)

  // A function rather than a constant, so that a request gets the pharmacy of that moment.
  const onOffer = () => ({ pharmacy_id: pharmacyId.value, on_sale: true, is_rx: false, not_medicine: true })
  // `immediate: false` leaves the first load to the watch below, which would otherwise ask for the
  // same page again.
  const options = {
    pageSize: 20,
    endBy: 'total',
    idOf: ({ id }: { id: Id }) => id,
    immediate: false,
    onFailure: () => toast('获取药店列表失败'),
  } as const
  const packages = usePagedList((params) => apiRequest('getComboList', params), {
    ...options,
    filter: () => ({ ...onOffer(), search: text.value, search_field: field.value?.id }),
  })
  const products = usePagedList((params) => apiRequest('getQuoteMedicine', params), {
    ...options,
    filter: () => ({ ...onOffer(), search: text.value }),
  })
  const list = computed(() => ({ packages, products })[tab.value])

  // Both lists are emptied because both depend on the pharmacy and the text, but only the visible
  // one is fetched. The other is loaded when its tab opens, since that calls `reload` too.
  function reload() {
    packages.clear()
    products.clear()
    if (isReady) void list.value.reload()
  }

  // The text is stored first because the filters read it during the reload. A newly chosen `field`
  // does not reload by itself.
  function search(given: string) {
    text.value = given
    reload()
  }

  function orderPackage(combo: PackageRecord) {
    order.SET_TARGET({ combo })
    return toPath(WizardPath.orderOnBehalf, { id: combo.id })
  }

  watch([tab, pharmacyId], reload, { immediate: true })

  return reactive({
    isReady,
    tab,
    field,
    text,
    packages,
    products,
    list,
    search,
    orderPackage,
    units: computed(() => cartUnits(order.target.items)),
  })
}
