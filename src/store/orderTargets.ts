import { defineStore } from 'pinia'
import { reactive, ref, type Ref, type UnwrapNestedRefs } from 'vue'
import type { AddressRecord } from '@/api/types/address'
import type { DoctorRecord } from '@/api/types/doctor'
import type { MedicationUser } from '@/api/types/family'
import type { HealthQuestion, SignQuestion } from '@/api/types/healthQuestion'
import type { QuoteRecord } from '@/api/types/medicine'
import type { PackageRecord } from '@/api/types/packages'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import type { StudentRecord } from '@/api/types/student'
import { sameId } from '@/utils/loose'
import type { Yuan } from '@/utils/money'

export interface CartItem extends QuoteRecord {
  /** One when absent. */
  cartNum?: number
}

/** Sign data as staff have answered it for an archive. */
export interface KeptSignData {
  /** The record that the answers started from. */
  person: MedicationUser
  list: SignQuestion[]
}

/** An order or archive that staff assemble for a customer, step by step. */
export interface OrderTarget {
  user: Partial<StudentRecord>
  pharmacy: Partial<PharmacyRecord>
  /** With the list price at which staff have agreed on another one. */
  combo: Partial<PackageRecord> & { agreed_at?: Yuan }
  address: Partial<AddressRecord>
  drugUser: MedicationUser
  doctor: Partial<DoctorRecord>
  /** A product that was tapped twice stands twice. */
  items: CartItem[]
  /** The cart has been confirmed as a customised package. */
  isCustomized: boolean
  /** What staff have answered on the last page, by `questionsKey`. */
  questions: Record<string, HealthQuestion[]>
  /** The same of the sign data, by the person's id. */
  signData: Record<string, KeptSignData>
}

export const emptyTarget = (): OrderTarget => ({
  user: {},
  pharmacy: {},
  combo: {},
  address: {},
  drugUser: {},
  doctor: {},
  items: [],
  isCustomized: false,
  questions: {},
  signData: {},
})

const COMMON_PARTS = ['user', 'pharmacy', 'combo', 'address', 'drugUser'] as const

type GivenParts = { [Part in keyof OrderTarget]?: OrderTarget[Part] | null }

function useTarget<Extra extends keyof OrderTarget = never>(...extraParts: Extra[]) {
  type Target = Pick<OrderTarget, (typeof COMMON_PARTS)[number] | Extra>
  const parts = [...COMMON_PARTS, ...extraParts]
  const empty = () => Object.fromEntries(parts.map((part) => [part, emptyTarget()[part]])) as Target
  const target = ref(empty()) as Ref<Target>

  /** Assigns the parts that are given; to clear one, give an empty record or list. */
  function SET_TARGET(given: GivenParts) {
    for (const part of parts) {
      const value = given[part]
      if (value || (part === 'isCustomized' && value === false)) Object.assign(target.value, { [part]: value })
    }
  }

  /** Begins another piece of work. Pages that are open for the last one keep its target. */
  function reset(given: GivenParts = {}) {
    target.value = empty()
    SET_TARGET(given)
  }

  return { target, SET_TARGET, reset }
}

const itemActions = (target: Ref<Pick<OrderTarget, 'items'>>) => ({
  add: (item: CartItem) => void target.value.items.push(item),
  clear: () => void (target.value.items = []),
})

const modules = {
  placeOrder: () => useTarget('doctor', 'questions'),

  nonDrug() {
    const module = useTarget('doctor', 'items')
    const { add, clear } = itemActions(module.target)

    /** The cart holds quotes of one pharmacy, so it does not follow to another. */
    const SET_TARGET: typeof module.SET_TARGET = (given) => {
      if (given.pharmacy && !sameId(given.pharmacy.id, module.target.value.pharmacy.id)) clear()
      module.SET_TARGET(given)
    }

    /** Staff may step back to the trainees and on again for the same one. */
    function reset(given: GivenParts = {}) {
      const { user, pharmacy, items } = module.target.value
      module.reset(sameId(given.user?.id, user.id) ? { pharmacy, items, ...given } : given)
    }

    return { ...module, SET_TARGET, reset, ADD_COMBO: add, CLEAR_CART: clear }
  },

  createRecord() {
    const module = useTarget('doctor', 'items', 'isCustomized', 'questions', 'signData')
    const { add, clear } = itemActions(module.target)
    return { ...module, ADD_TARGET: add, CLEAR_TARGET: clear }
  },

  productLink: () => useTarget(),
}

export type OrderTargetModule = keyof typeof modules

// The stores hold the targets of the page on top; a page reads its own with `useOrderTarget`.
export const usePlaceOrderStore = defineStore('placeOrder', modules.placeOrder)
export const useNonDrugStore = defineStore('nonDrug', modules.nonDrug)
export const useCreateRecordStore = defineStore('createRecord', modules.createRecord)
export const useProductLinkStore = defineStore('productLink', modules.productLink)

export const orderTargetStores = {
  placeOrder: usePlaceOrderStore,
  nonDrug: useNonDrugStore,
  createRecord: useCreateRecordStore,
  productLink: useProductLinkStore,
}

export type HeldTarget<Module extends OrderTargetModule> = UnwrapNestedRefs<ReturnType<(typeof modules)[Module]>>

/** The target that the store holds now, with mutations that change it alone, whatever the store holds later. */
export function holdTarget<Module extends OrderTargetModule>(module: Module) {
  const held = reactive(modules[module]())
  return Object.assign(held, { target: orderTargetStores[module]().target }) as HeldTarget<Module>
}
