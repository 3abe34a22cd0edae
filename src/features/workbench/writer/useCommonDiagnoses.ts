/*
 * Keeps the chips in step with the server: a change of doctor or an added diagnosis loads the list
 * again, while a removal only filters the list at hand. The selection lives in the chips
 * themselves and leaves through `onChoice`. A failed add keeps the draft text, and a failed
 * removal keeps the chip.
 */
import { computed, reactive, ref, watch } from 'vue'
import type { Id } from '@/api/types/common'
import type { CommonDiagnosis } from '@/api/types/workbench'
import { apiRequest, tryRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { toast } from '@/platform/feedback'
import { asList } from '@/utils/loose'

/** A doctor's saved diagnoses as chips. `onChoice` gets the selected ones as one text. */
export function useCommonDiagnoses(doctorId: () => Id | undefined, onChoice: (diagnosis: string) => void) {
  const doctor = () => ({ doctor_id: doctorId() ?? '' })
  const saved = useResourceOnce(
    async () =>
      asList((await apiRequest('getCommonDiagnostic', doctor())).data).map((row) => ({ ...row, selected: false })),
    { immediate: false },
  )
  const chips = computed(() => saved.data ?? [])
  const draft = ref('')
  watch(doctorId, saved.load)

  function toggle(chip: { selected: boolean }) {
    chip.selected = !chip.selected
    const selected = chips.value.filter((other) => other.selected)
    // The text follows the order of the chips, not of the taps, and is built whole each time; with
    // nothing selected it is ''.
    onChoice(selected.map(({ value }) => value).join(', '))
  }

  async function add() {
    if (!draft.value.trim()) return toast('请输入内容')
    if (!(await tryRequest('createCommonDiagnostic', { ...doctor(), value: draft.value }))) return
    draft.value = ''
    await saved.load()
  }

  async function remove({ id }: CommonDiagnosis) {
    if (!(await tryRequest('deleteCommonDiagnostic', { ...doctor(), id }))) return
    saved.data = chips.value.filter((chip) => chip.id !== id)
  }

  return reactive({ saved, chips, draft, toggle, add, remove })
}
