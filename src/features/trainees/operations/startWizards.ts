/*
 * Starts the wizards that order or file an archive for a trainee. Both go through `beginTarget`,
 * which links the trainee to a customer and then resets the store for that wizard, before a page
 * opens. ORDERS decides which store and page belong to an order kind.
 */
import type { StudentRecord } from '@/api/types/student'
import { currentPharmacy } from '@/common/pharmacyStorage'
import { WizardPath } from '@/features/archives/paths'
import { toPath } from '@/platform/navigation'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { useRootStore } from '@/store'
import { orderTargetStores, type OrderTargetModule } from '@/store/orderTargets'
import { ensureLinked } from '../record/linkTraineeCustomer'

const ORDERS = {
  药品下单: { module: 'placeOrder', type: '下单', open: () => toPath(WizardPath.package, { type: '下单' }) },
  非药品下单: { module: 'nonDrug', type: '非药品下单', open: () => toPath(WizardPath.products) },
} as const

export type OrderKind = keyof typeof ORDERS

/** Nothing of an earlier trainee's run may stay in the target. No other trainee can be tapped while this one is linked. */
async function beginTarget(module: OrderTargetModule, trainee: StudentRecord) {
  // Linking must come before the reset: a rejection here leaves the old target untouched, and the
  // copy made below includes the customer ids that `ensureLinked` writes into the trainee.
  await whileHere(withLoading(() => ensureLinked(trainee)))
  const store = orderTargetStores[module]()
  store.reset({ user: { ...trainee } })
  return store
}

export async function startTraineeOrder(trainee: StudentRecord, kind: OrderKind) {
  const { module, type, open } = ORDERS[kind]
  const store = await beginTarget(module, trainee)
  // These users choose the pharmacy on the next page, so none is preset for them.
  if (useRootStore().userCross) return toPath(WizardPath.pharmacy, { type })
  store.SET_TARGET({ pharmacy: { ...currentPharmacy() } })
  return open()
}

export async function startTraineeArchive(trainee: StudentRecord) {
  await beginTarget('createRecord', trainee)
  return toPath(WizardPath.archives, { currentStudent: trainee })
}
