import { computed, reactive, ref, watch } from 'vue'
import type { ArchiveRecord } from '@/api/types/archive'
import type { Id } from '@/api/types/common'
import type { DoctorRecord } from '@/api/types/doctor'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useResourceOnce } from '@/composables/useResource'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { WizardPath } from '../paths'
import { defaultDoctorProblem, fetchDefaultDoctor } from '../wizard/doctors'
import { RunType, type OwnTarget } from '../wizard/run'
import { FROM_ARCHIVE_FORM } from '../wizard/useDoctorStep'

const fetchDoctor = async (id?: Id) => (id ? (await apiRequest('getDoctorDetail', { id })).data : undefined)

const fetchPharmacy = async (pharmacy_id?: Id) =>
  pharmacy_id ? (await apiRequest('getPharmacyInfo', { pharmacy_id })).data : undefined

/** The doctor whom a stored archive is shared with, and the choice of another. */
export function useArchiveDoctor({ doctor_id, pharmacy_id }: ArchiveRecord, record: OwnTarget<'createRecord'>) {
  const busy = useBusy()
  const stored = useResourceOnce<Partial<DoctorRecord>>(() => fetchDoctor(doctor_id))
  const offered = ref<Partial<DoctorRecord>>({})
  const offering = ref(false)

  /** Falls back to the bare id while the doctor's record is missing, so that saving cannot drop the doctor. */
  const held = computed<Partial<DoctorRecord>>(() => stored.data ?? { id: doctor_id })

  watch(
    () => record.target.doctor,
    (doctor) => doctor.id && stored.set(doctor),
  )

  async function offerDefault() {
    offered.value = await withLoading(fetchDefaultDoctor)
    offering.value = true
  }

  async function acceptDefault() {
    const problem = defaultDoctorProblem(offered.value)
    if (problem) toast(problem)
    else stored.set((await withLoading(() => fetchDoctor(offered.value.id))) ?? offered.value)
    // The dialog stays open when the doctor is offline, so that staff can go on to choose another.
    offering.value = Boolean(problem && offered.value.id)
  }

  /** The doctor step lists the doctors of the order target's pharmacy, and needs its whole record for that. */
  async function chooseOther() {
    offering.value = false
    const pharmacy = await whileHere(withLoading(() => fetchPharmacy(pharmacy_id)))
    record.SET_TARGET({ pharmacy, doctor: held.value })
    await toPath(WizardPath.doctor, { type: RunType.archive, modifyPage: FROM_ARCHIVE_FORM })
  }

  return reactive({
    stored,
    held,
    offered,
    offering,
    chooseOther: () => busy.run(chooseOther),
    offerDefault: () => busy.run(offerDefault),
    acceptDefault: () => busy.run(acceptDefault),
  })
}
