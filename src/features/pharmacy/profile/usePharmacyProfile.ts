import { computed, reactive, ref, watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import { getCurrentPharmacyId, setCurrentPharmacy } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useBusy } from '@/composables/useBusy'
import { usePageReturn } from '@/composables/usePageShow'
import { useResource } from '@/composables/useResource'
import { SORT_PARAMS, type SortValue } from '@/features/shop/medicines/sorting'
import { useShopList } from '@/features/shop/medicines/useShopList'
import { emit } from '@/platform/events'
import { toastSuccess } from '@/platform/feedback'
import { setPageTitle } from '@/platform/page'
import { asList, sameId } from '@/utils/loose'
import { required } from '../forms/required'

const isTab = (key: unknown): key is SortValue => ['info', 'card', ...Object.keys(SORT_PARAMS)].includes(String(key))

const fetchProfile = async (id: Id) => required((await apiRequest('getStoreDetailAll', { id })).data)

async function fetchSwitchable() {
  const { data } = await apiRequest('getMeStore', { page: 1, page_size: 20, with_setting: true })
  return asList(data).filter(({ status }) => status === 'approved')
}

/** A customer sees the pharmacy `pid`; staff see the current one, and may switch it. */
export function usePharmacyProfile({ mode, pid, sortType }: { mode?: string; pid?: string; sortType?: string }) {
  const forStaff = mode !== '1'
  let shownId = forStaff ? getCurrentPharmacyId() : pid

  const tab = ref<SortValue>(forStaff && isTab(sortType) ? sortType : 'card')
  const order = ref(SORT_PARAMS[tab.value] ?? SORT_PARAMS.compre)
  const search = ref('')
  const switching = useBusy()

  const products = useShopList(
    async (params) => {
      if (!shownId) return {}
      return forStaff
        ? apiRequest('getStoreQuoteList', { ...params, pharmacyId: shownId })
        : apiRequest('getQuoteMedicine', { ...params, pharmacy_id: shownId })
    },
    {
      filter: () => ({ ...order.value, search: search.value }),
      idOf: ({ id }) => id,
      immediate: tab.value in SORT_PARAMS,
    },
  )

  const profile = useResource(async () => (forStaff && !shownId ? undefined : fetchProfile(required(shownId))))
  const switchable = useResource(fetchSwitchable, { immediate: forStaff })

  function show(id: Id) {
    shownId = id
    void profile.load()
    return products.reload()
  }

  const switchTo = (chosen: PharmacyRecord) =>
    switching.run(async () => {
      const full = await fetchProfile(chosen.id)
      // Other areas read the setting from the current pharmacy, and the full record may come without it.
      const pharmacy = { ...full, setting: full.setting ?? chosen.setting }
      setCurrentPharmacy({ ...pharmacy })
      profile.set(pharmacy)
      shownId = pharmacy.id
      search.value = ''
      order.value = SORT_PARAMS.compre
      await products.reload()
      emit('pharmacyChanged', pharmacy)
      toastSuccess(`已切换到${pharmacy.name}`)
    })

  watch(tab, () => {
    order.value = SORT_PARAMS[tab.value] ?? order.value
    void products.renew()
  })
  useAppEvent('upDataList', products.renew)

  if (forStaff) {
    watch(
      () => switchable.data?.[0],
      (first) => first && !shownId && show(first.id),
    )
    usePageReturn(profile.load)
    useAppEvent('pharmacyChanged', ({ id }) => !sameId(id, shownId) && show(id))
  } else {
    watch(
      () => profile.data,
      (pharmacy) => {
        setPageTitle(pharmacy?.name ?? '')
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
    switchTo,
  })
}
