import { computed, reactive, ref } from 'vue'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import { alert, confirm, toast } from '@/platform/feedback'
import { goBack, hasPreviousPage, HOME_PATH, reLaunch, toPath } from '@/platform/navigation'
import { asNumber, asText, sameId } from '@/utils/loose'
import { groupCartItems, type CartRow } from '../goods/goods'
import { WizardPath } from '../paths'
import { RunType, useOrderTarget } from '../wizard/run'

const CUSTOMISED = '自定义套餐'

/** A stored archive's form opened the packages, they the products, and those this cart. */
const PAGES_TO_FORM = 3

export const CART_SEARCH_FIELDS = [
  { name: '套餐名', finds: ({ medicine }: CartRow, text: string) => asText(medicine?.medicine_name).includes(text) },
  { name: '套餐价格', finds: ({ price }: CartRow, text: string) => asNumber(price) === Number(text) },
] as const

function nextStep(type?: string, brand?: string) {
  if (type === RunType.nonDrug) return { label: '代客下单', open: () => toPath(WizardPath.orderOnBehalf) }
  if (type !== CUSTOMISED) return undefined
  const openRecipient = () => toPath(WizardPath.recipient, { type: RunType.archive, customize: true })
  const backToForm = () => (hasPreviousPage(PAGES_TO_FORM) ? goBack(PAGES_TO_FORM) : reLaunch(HOME_PATH))
  return { label: '下一步', open: brand === CUSTOMISED ? openRecipient : backToForm }
}

/** The cart of a non-drug order or of a customised package. Every change goes straight into the order target. */
export function useCart({ type, brand }: { type?: string; brand?: string }) {
  const isOrder = type === RunType.nonDrug
  const store = isOrder ? useOrderTarget('nonDrug') : useOrderTarget('createRecord')
  const rows = computed(() => groupCartItems(store.target.items))
  const field = ref<(typeof CART_SEARCH_FIELDS)[number]>(CART_SEARCH_FIELDS[0])
  /** Each search narrows what the earlier ones have left. Hidden rows stay in the cart. */
  const searches = ref<((row: CartRow) => boolean)[]>([])
  const next = nextStep(type, brand)

  const write = (items: CartRow[]) => store.SET_TARGET({ items })
  const showAll = () => void (searches.value = [])

  function search(text: string) {
    const { finds } = field.value
    // An empty field has no clear icon, so searching for nothing brings all rows back.
    if (!text) showAll()
    searches.value.push((row) => finds(row, text))
  }

  async function empty() {
    if (!(await confirm({ content: '确认清空购物车吗？' }))) return
    if ('CLEAR_CART' in store) store.CLEAR_CART()
    else store.CLEAR_TARGET()
    showAll()
  }

  /** Only an order moves to the new pharmacy; a customised package stays with that of its archive, which the page names. */
  function switchPharmacy(pharmacy: PharmacyRecord) {
    const { id, name } = store.target.pharmacy
    if (isOrder) store.SET_TARGET({ pharmacy })
    else if (!sameId(pharmacy.id, id))
      void alert({ content: `当前药店已切换为${pharmacy.name}，本档案的产品仍来自${name || '原药店'}。` })
  }

  async function goOn() {
    if (!rows.value.length) return toast('请添加商品到购物车')
    store.SET_TARGET({ items: rows.value, isCustomized: true })
    await next?.open()
  }

  return reactive({
    isOrder,
    field,
    pharmacyName: computed(() => store.target.pharmacy.name),
    shown: computed(() => rows.value.filter((row) => searches.value.every((finds) => finds(row)))),
    nextLabel: next?.label,
    search,
    showAll,
    setQuantity: ({ id }: CartRow, cartNum: number) =>
      write(rows.value.map((row) => (row.id === id ? { ...row, cartNum } : row))),
    remove: ({ id }: CartRow) => write(rows.value.filter((row) => row.id !== id)),
    empty,
    switchPharmacy,
    goOn,
  })
}
