/*
 * Records the chosen package in the order target and settles which doctor goes with it. Where the
 * pharmacy's setting asks for a default doctor, `settle` stops after offering one, and
 * `acceptDoctor` or `changeDoctor` continues from there. Otherwise the wizard moves on at once.
 * The options of the run are kept in `run` between these calls.
 */
import { reactive, ref } from 'vue'
import type { DoctorRecord } from '@/api/types/doctor'
import type { PackageRecord } from '@/api/types/packages'
import { useBusy } from '@/composables/useBusy'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { useRootStore } from '@/store'
import { WizardPath } from '../paths'
import { defaultDoctorProblem, fetchDefaultDoctor, withSeat } from './doctors'
import { openStepAfterDoctor, RunType, useRunTarget, type Run } from './run'

/** The choice of a package, and of the pharmacy's default doctor where it has one. */
export function usePackageStep(type: string) {
  const { target, write } = useRunTarget(type)
  const root = useRootStore()
  const busy = useBusy()

  const offered = ref<Partial<DoctorRecord>>({})
  const offering = ref(false)
  // Replaced by `settle`, so `acceptDoctor` and `changeDoctor` continue the latest choice: after
  // `customise` it holds `customize: true`, and accepting leads to the customise page.
  let run: Required<Run> = { type, noProducts: false, customize: false }

  /**
   * Orders and archives without products follow the target pharmacy's setting; the rest follow the current pharmacy's.
   */
  function hasDefaultDoctor() {
    const { pharmacy } = target.value
    const followsTarget = pharmacy.id && (type === RunType.order || run.noProducts)
    return (followsTarget ? pharmacy : root.phramcySetting).share_doctor_recipe
  }

  // Kinds of work other than orders and archives end here with nothing written. `way` overrides
  // the two false defaults.
  async function settle(combo: Partial<PackageRecord>, way: Omit<Run, 'type'> = {}) {
    if (type !== RunType.order && type !== RunType.archive) return
    run = { type, noProducts: false, customize: false, ...way }
    write({ combo })
    if (!hasDefaultDoctor()) {
      write({ doctor: {} })
      return openStepAfterDoctor({ type, ...way })
    }

    // The offer is written before staff accept it; `acceptDoctor` later writes the same doctor
    // again with a seat number.
    offered.value = await whileHere(withLoading(fetchDefaultDoctor))
    write({ doctor: offered.value })
    offering.value = true
  }

  // With no doctor id, or one who is not online, staff get a message and the wizard stays where it
  // is.
  async function acceptDoctor() {
    const problem = defaultDoctorProblem(offered.value)
    if (problem) return toast(problem)
    const doctor = await whileHere(withLoading(() => withSeat(offered.value)))
    write({ doctor })
    await openStepAfterDoctor(run)
  }

  return reactive({
    offered,
    offering,
    choose: (combo: PackageRecord) => busy.run(() => settle(combo)),
    customise: (combo: PackageRecord) => busy.run(() => settle(combo, { customize: true })),
    skipProducts: () => busy.run(() => settle({}, { noProducts: true })),
    acceptDoctor: () => busy.run(acceptDoctor),
    changeDoctor: () => busy.run(() => toPath(WizardPath.doctor, run)),
  })
}
