import type { OrderTarget, OrderTargetModule } from '@/store/orderTargets'
import { familyMembers, PersonId, personRecord } from '../../sandbox/seed/health/family'
import { pharmacies, PharmacyId } from '../../sandbox/seed/pharmacy/pharmacies'
import { PackageId, packageRecord, packages } from '../../sandbox/seed/shop/packages'
import { phoneUserIdOf, StudentId, students } from '../../sandbox/seed/trainees/students'
import type { OpenOptions } from './App'

/** What the wizard's steps would have assembled for the account `customer`. */
function assembledTarget(): Partial<OrderTarget> {
  const trainee = students().get(StudentId.customer)
  return {
    user: { ...trainee, user_id: phoneUserIdOf(trainee), pharmacy_id: PharmacyId.live },
    pharmacy: pharmacies().get(PharmacyId.live),
    combo: packageRecord(packages().get(PackageId.cold)),
    drugUser: personRecord(familyMembers().get(PersonId.self)),
  }
}

/** Storage with which the app starts in the middle of a wizard, as it does after restarting itself. */
export const storedTarget = (module: OrderTargetModule, parts: Partial<OrderTarget> = {}): OpenOptions['storage'] => ({
  get _app_restart_snapshot() {
    return { at: Date.now(), storeState: { [module]: { target: { ...assembledTarget(), ...parts } } } }
  },
})
