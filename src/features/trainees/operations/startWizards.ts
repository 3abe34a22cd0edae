import type { StudentRecord } from '@/api/types/student'
import { currentPharmacy } from '@/common/pharmacyStorage'
import { WizardPath } from '@/features/archives/paths'
import { toPath } from '@/platform/navigation'
import { useRootStore } from '@/store'
import { orderTargetStores, type OrderTargetModule } from '@/store/orderTargets'
import { ensureLinked } from '../record/linkTraineeCustomer'

const ORDERS = {
  药品下单: { module: 'placeOrder', type: '下单', open: () => toPath(WizardPath.package, { type: '下单' }) },
  非药品下单: { module: 'nonDrug', type: '非药品下单', open: () => toPath(WizardPath.products) },
} as const

export type OrderKind = keyof typeof ORDERS

/** Whether to still open the wizard. Linking the trainee takes a request, during which the user may have left. */
type IsWanted = () => boolean

/** Nothing of an earlier trainee's run may stay in the target. Gives no store when the start is no longer wanted. */
async function beginTarget(module: OrderTargetModule, trainee: StudentRecord, isWanted: IsWanted = () => true) {
  await ensureLinked(trainee)
  if (!isWanted()) return undefined

  const store = orderTargetStores[module]()
  store.reset()
  store.SET_TARGET({ user: { ...trainee } })
  return store
}

export async function startTraineeOrder(trainee: StudentRecord, kind: OrderKind, isWanted?: IsWanted) {
  const { module, type, open } = ORDERS[kind]
  const store = await beginTarget(module, trainee, isWanted)
  if (!store) return false
  if (useRootStore().userCross) return toPath(WizardPath.pharmacy, { type })
  store.SET_TARGET({ pharmacy: { ...currentPharmacy() } })
  return open()
}

export async function startTraineeArchive(trainee: StudentRecord, isWanted?: IsWanted) {
  if (!(await beginTarget('createRecord', trainee, isWanted))) return false
  return toPath(WizardPath.archives, { currentStudent: trainee })
}
