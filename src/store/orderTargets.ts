import { defineStore } from 'pinia'
import { ref, type Ref } from 'vue'
import type { AddressRecord } from '@/api/types/address'
import type { ArchiveRecord } from '@/api/types/archive'
import type { DoctorRecord } from '@/api/types/doctor'
import type { MedicationUser } from '@/api/types/family'
import type { QuoteRecord } from '@/api/types/medicine'
import type { PackageRecord } from '@/api/types/packages'
import type { PharmacyRecord } from '@/api/types/pharmacy'
import type { StudentRecord } from '@/api/types/student'
import { sameId } from '@/utils/loose'

export interface CartItem extends QuoteRecord {
  /** One when absent. */
  cartNum?: number
}

/** An order or archive that staff assemble for a customer, step by step. */
export interface OrderTarget {
  user: Partial<StudentRecord>
  pharmacy: Partial<PharmacyRecord>
  combo: Partial<PackageRecord>
  address: Partial<AddressRecord>
  drugUser: MedicationUser
  doctor: Partial<DoctorRecord>
  /** A product that was tapped twice stands twice. */
  items: CartItem[]
  /** The cart has been confirmed as a customised package. */
  isCustomized: boolean
  /** The stored archive whose products are being chosen. */
  archivalRecords: Partial<Pick<ArchiveRecord, 'id'>>
}

const emptyTarget = (): OrderTarget => ({
  user: {},
  pharmacy: {},
  combo: {},
  address: {},
  drugUser: {},
  doctor: {},
  items: [],
  isCustomized: false,
  archivalRecords: {},
})

const COMMON_PARTS = ['user', 'pharmacy', 'combo', 'address', 'drugUser'] as const

function useTarget<Extra extends keyof OrderTarget = never>(...extraParts: Extra[]) {
  type Target = Pick<OrderTarget, (typeof COMMON_PARTS)[number] | Extra>
  const parts = [...COMMON_PARTS, ...extraParts]
  const empty = () => Object.fromEntries(parts.map((part) => [part, emptyTarget()[part]])) as Target
  const target = ref(empty()) as Ref<Target>

  /** Assigns the parts that are given; to clear one, give an empty record or list. */
  function SET_TARGET(given: { [Part in keyof OrderTarget]?: OrderTarget[Part] | null }) {
    for (const part of parts) {
      const value = given[part]
      if (value || (part === 'isCustomized' && value === false)) Object.assign(target.value, { [part]: value })
    }
  }

  return { target, SET_TARGET, reset: () => void (target.value = empty()) }
}

const itemActions = (target: Ref<Pick<OrderTarget, 'items'>>) => ({
  add: (item: CartItem) => void target.value.items.push(item),
  clear: () => void (target.value.items = []),
})

export const usePlaceOrderStore = defineStore('placeOrder', () => useTarget('doctor'))

export const useNonDrugStore = defineStore('nonDrug', () => {
  const store = useTarget('doctor', 'items')
  const { add, clear } = itemActions(store.target)

  /** The cart holds quotes of one pharmacy, so it does not follow to another. */
  const SET_TARGET: typeof store.SET_TARGET = (given) => {
    if (given.pharmacy && !sameId(given.pharmacy.id, store.target.value.pharmacy.id)) clear()
    store.SET_TARGET(given)
  }

  return { ...store, SET_TARGET, ADD_COMBO: add, CLEAR_CART: clear }
})

export const useCreateRecordStore = defineStore('createRecord', () => {
  const store = useTarget('doctor', 'items', 'isCustomized', 'archivalRecords')
  const { add, clear } = itemActions(store.target)
  return { ...store, ADD_TARGET: add, CLEAR_TARGET: clear }
})

export const useProductLinkStore = defineStore('productLink', () => useTarget())

export const orderTargetStores = {
  placeOrder: usePlaceOrderStore,
  nonDrug: useNonDrugStore,
  createRecord: useCreateRecordStore,
  productLink: useProductLinkStore,
}

export type OrderTargetModule = keyof typeof orderTargetStores
