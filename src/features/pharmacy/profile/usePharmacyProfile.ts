/*
 * Drives the pharmacy page, its product list and, for staff, the switch to another pharmacy.
 * `shownId` settles which pharmacy is meant whenever something is fetched. The product filter
 * reads `order` and `search`, so these must be set before a reload. A change of tab sets the order
 * and reloads, while a change of pharmacy replaces the profile and reloads the products.
 */
import { computed, reactive, ref, watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import {
  fetchApprovedPharmacies,
  getCurrentPharmacyId,
  onPharmacySwitch,
  pickApprovedPharmacy,
  setCurrentPharmacy,
} from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { useResource } from '@/composables/useResource'
import { SORT_PARAMS, type SortValue } from '@/features/shop/medicines/sorting'
import { useShopList } from '@/features/shop/medicines/useShopList'
import { toastSuccess } from '@/platform/feedback'
import { setPageTitle } from '@/platform/page'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { sameId } from '@/utils/loose'
import { required } from '../forms/required'

/**
 * "info" and "card" are tabs beside the sort orders.
 */
const isTab = (key: unknown): key is SortValue => ['info', 'card', ...Object.keys(SORT_PARAMS)].includes(String(key))

const fetchProfile = async (id: Id) => required((await apiRequest('getStoreDetailAll', { id })).data)

/** A customer sees the pharmacy `pid`; staff see the current one, and may switch it. */
export function usePharmacyProfile({ mode, pid, sortType }: { mode?: string; pid?: string; sortType?: string }) {
  // A missing mode counts as staff.
  const forStaff = mode !== '1'
  const shownId = () => (forStaff ? getCurrentPharmacyId() : pid)

  const tab = ref<SortValue>(forStaff && isTab(sortType) ? sortType : 'card')
  // A tab without sort parameters starts with those of `compre`.
  const order = ref(SORT_PARAMS[tab.value] ?? SORT_PARAMS.compre)
  const search = ref('')
  const switching = useBusy()

  const products = useShopList(
    async (params) => {
      const id = shownId()
      // Without a pharmacy the list gets an empty page instead of sending a request.
      if (!id) return {}
      return forStaff
        ? apiRequest('getStoreQuoteList', { ...params, pharmacyId: id })
        : apiRequest('getQuoteMedicine', { ...params, pharmacy_id: id })
    },
    {
      filter: () => ({ ...order.value, search: search.value }),
      idOf: ({ id }) => id,
      immediate: tab.value in SORT_PARAMS,
    },
  )

  // Staff without a current pharmacy get an empty profile, since one may still be picked below; a
  // customer without `pid` gets a failure.
  const profile = useResource(async () => (forStaff && !shownId() ? undefined : fetchProfile(required(shownId()))), {
    onReturn: forStaff ? 'load' : 'keep',
  })
  const switchable = useResource(() => fetchApprovedPharmacies(), { immediate: forStaff })

  async function changePharmacy(chosen: PharmacyRecord) {
    // Fetched before anything is changed, so a failure leaves the former pharmacy in place.
    const full = await whileHere(fetchProfile(chosen.id))
    // Other areas read the setting from the current pharmacy, and the full record may come without it.
    const pharmacy = { ...full, setting: full.setting ?? chosen.setting }
    setCurrentPharmacy({ ...pharmacy })
    profile.set(pharmacy)
    search.value = ''
    // The search and the order are reset ahead of the reload, so the new pharmacy's products are
    // not narrowed by the old search.
    order.value = SORT_PARAMS.compre
    await products.reload()
    toastSuccess(`已切换到${pharmacy.name}`)
  }

  watch(tab, () => {
    // A tab without sort parameters keeps the order last used.
    order.value = SORT_PARAMS[tab.value] ?? order.value
    void products.reload()
  })
  useAppEvent('upDataList', products.renew)

  if (forStaff) {
    // Picks from the approved pharmacies when none is current; an existing choice stays.
    watch(
      () => switchable.data,
      (approved) => approved && !shownId() && pickApprovedPharmacy(approved),
    )
    onPharmacySwitch(() => {
      // Spares a second load when the profile already shows the current pharmacy, as it does once
      // `changePharmacy` has set it.
      if (sameId(shownId(), profile.data?.id)) return
      void profile.reload()
      void products.reload()
    })
  } else {
    watch(
      () => profile.data,
      (pharmacy) => {
        setPageTitle(pharmacy?.name ?? '')
        // Moves the customer from the initial "card" to the products; the tab's watcher then loads
        // them.
        tab.value = 'compre'
      },
    )
  }

  return reactive({
    forStaff,
    profile,
    switchable: computed(() => switchable.data ?? []),
    tab,
    search,
    products,
    // A further switch is held off while one is running.
    switchTo: (chosen: PharmacyRecord) => switching.run(() => withLoading(() => changePharmacy(chosen))),
  })
}
