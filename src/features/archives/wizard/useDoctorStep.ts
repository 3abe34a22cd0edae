/*
 * Runs the step in which staff pick a doctor from the target pharmacy's skill group. A pick is
 * written to the order target and read back through `chosen`, so both the page and `next` work
 * from the target. `next` adds the seat number before it moves on.
 */
import { computed } from 'vue'
import type { DoctorRecord } from '@/api/types/doctor'
import { apiRequest } from '@/common/request'
import { useResource } from '@/composables/useResource'
import { useSubmit } from '@/composables/useSubmit'
import { whileHere } from '@/platform/whileHere'
import { asList } from '@/utils/loose'
import { isOnline, withSeat } from './doctors'
import { openStepAfterDoctor, readRun, useRunTarget, type RunQuery } from './run'

/** The `modifyPage` with which the archive form asks for another doctor. */
export const FROM_ARCHIVE_FORM = '建档信息表'

export function useDoctorStep({ modifyPage, ...query }: RunQuery & { modifyPage?: string }) {
  const run = readRun(query)
  const { target, write } = useRunTarget(run.type)
  const chosen = computed(() => target.value.doctor)
  // Kept outside the loader, so that a later reload repeats the last search.
  let searched = ''

  const doctors = useResource(async () => {
    const { skill_group_id } = target.value.pharmacy
    if (!skill_group_id) return undefined
    const { data } = await apiRequest('getDoctorList', { page: 1, page_size: 9999, skill_group_id, search: searched })
    return asList(data).length ? data : undefined
  })

  function search(text: string) {
    searched = text
    return doctors.load()
  }

  // With `modifyPage` set, no further step is opened; the result is true only for the archive
  // form.
  const next = useSubmit({
    check: () => (chosen.value.id ? !isOnline(chosen.value) && '该医生不在线' : '尚未选择医生'),
    async send() {
      const doctor = await whileHere(withSeat(chosen.value))
      write({ doctor })
      if (!modifyPage) await openStepAfterDoctor(run)
      return modifyPage === FROM_ARCHIVE_FORM
    },
  })

  // An offline doctor is ignored and the earlier choice stays.
  const choose = (doctor: DoctorRecord) => isOnline(doctor) && write({ doctor })

  return { chosen, doctors, search, choose, next }
}
