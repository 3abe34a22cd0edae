import { computed } from 'vue'
import { toPath } from '@/platform/navigation'
import { orderTargetStores, type OrderTarget } from '@/store/orderTargets'
import { WizardPath } from '../paths'

/** The kinds of work, as the query key `type` names them. */
export const RunType = { order: '下单', archive: '建档', nonDrug: '非药品下单' } as const

const MODULES = new Map<unknown, 'placeOrder' | 'createRecord' | 'nonDrug'>([
  [RunType.order, 'placeOrder'],
  [RunType.archive, 'createRecord'],
  [RunType.nonDrug, 'nonDrug'],
])

export type RunTarget = Omit<OrderTarget, 'isCustomized' | 'archivalRecords'>

const NO_TARGET: RunTarget = { user: {}, pharmacy: {}, combo: {}, address: {}, drugUser: {}, doctor: {}, items: [] }

/** The order target of a kind of work. With an unknown kind it is empty and cannot be written. */
export function useRunTarget(type?: string) {
  const module = MODULES.get(type)
  const store = module && orderTargetStores[module]()
  return {
    target: computed((): RunTarget => ({ ...NO_TARGET, ...store?.target })),
    write: (parts: Partial<RunTarget>) => store?.SET_TARGET(parts),
  }
}

export type RunQuery = Partial<Record<'type' | 'noProducts' | 'customize', string>>

/** The options of a wizard run, which each step passes to the next in the query. */
export interface Run {
  type: string
  noProducts?: boolean
  customize?: boolean
}

export const readRun = ({ type = '', noProducts, customize }: RunQuery) => ({
  type,
  noProducts: noProducts === 'true',
  customize: customize === 'true',
})

export const openStepAfterDoctor = ({ type, noProducts, customize }: Run) =>
  customize ? toPath(WizardPath.customise, { brand: '自定义套餐' }) : toPath(WizardPath.recipient, { type, noProducts })
