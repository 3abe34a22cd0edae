import { computed } from 'vue'
import { watchSession } from '@/common/session'
import { usePageShow } from '@/composables/usePageShow'
import { toPath } from '@/platform/navigation'
import {
  emptyTarget,
  holdTarget,
  orderTargetStores,
  type HeldTarget,
  type OrderTarget,
  type OrderTargetModule,
} from '@/store/orderTargets'
import { WizardPath } from '../paths'

/** Only the stores begin other work, for the next page. */
export type OwnTarget<Module extends OrderTargetModule> = Omit<HeldTarget<Module>, 'reset'>

/**
 * The order target that this page was opened with. It stays the page's own while staff begin other work on a page on
 * top, and the pages that this one opens go on with it. Call it in the page's set-up.
 */
export function useOrderTarget<Module extends OrderTargetModule>(module: Module): OwnTarget<Module> {
  const held = holdTarget(module)
  const accountHasLeft = watchSession()
  usePageShow(() => {
    if (accountHasLeft()) held.reset()
    Object.assign(orderTargetStores[module](), { target: held.target })
  })
  return held
}

/** The kinds of work, as the query key `type` names them. */
export const RunType = { order: '下单', archive: '建档', nonDrug: '非药品下单' } as const

const MODULES = new Map<unknown, 'placeOrder' | 'createRecord' | 'nonDrug'>([
  [RunType.order, 'placeOrder'],
  [RunType.archive, 'createRecord'],
  [RunType.nonDrug, 'nonDrug'],
])

export type RunTarget = Omit<OrderTarget, 'isCustomized'>

/** The order target of a kind of work. With an unknown kind it is empty and cannot be written. */
export function useRunTarget(type?: string) {
  const module = MODULES.get(type)
  const held = module && useOrderTarget(module)
  return {
    target: computed((): RunTarget => ({ ...emptyTarget(), ...held?.target })),
    write: (parts: Partial<RunTarget>) => held?.SET_TARGET(parts),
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
