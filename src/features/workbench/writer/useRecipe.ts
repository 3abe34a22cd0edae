/*
 * Loads the recipe first, then the doctor and patient, and fills the sheet, diagnosis and advice
 * from either a stored draft or the recipe itself. Later edits flow back into the draft as long as
 * the recipe is pending. The sheet, diagnosis and advice are shared state: the chips write the
 * diagnosis, the doctor's profile may supply the advice, and `useRecipeDecision` reads them all
 * when it sends. It calls `requireSamePatient` before the picture is drawn and `forgetDraft` once
 * the decision is stored.
 */
import { computed, reactive, ref, watch } from 'vue'
import type { RecipeRecord } from '@/api/types/doctor'
import type { FamilyMember } from '@/api/types/family'
import { requireUnchanged } from '@/common/changedMeanwhile'
import { apiRequest } from '@/common/request'
import { useResourceOnce } from '@/composables/useResource'
import { buyerHistory } from '@/features/health/questions/buyerHistory'
import { confirm, toast } from '@/platform/feedback'
import { ageOf } from '@/utils/age'
import { ignoreApiError } from '@/utils/failure'
import { asList, asNumber } from '@/utils/loose'
import { storedDraft } from '../console/drafts'
import type { Seat } from '../console/useSeat'
import { hasRxMedicine, restoredSheet, sheetOf, type RecipeRow, type Sheet } from './sheet'
import { useCommonDiagnoses } from './useCommonDiagnoses'

export type RecipeDraft = ReturnType<typeof useRecipe>

/** The chat's prescription request with its patient and doctor, and the sheet as the doctor edits it. */
export function useRecipe(seat: Seat) {
  const id = seat.field?.recipe_id ?? ''
  // The patient's id comes with the recipe, so these loads wait for `loadPeople` instead of
  // starting at once.
  const later = { immediate: false }

  // A chat whose field cannot be read does not even sign in.
  const recipe = useResourceOnce(async () =>
    seat.field && (await seat.enter()) ? (await apiRequest('getRecipe', { id: asNumber(id) })).data : undefined,
  )
  const doctor = useResourceOnce(
    async () => (await apiRequest('getDoctorDetail', { id: seat.doctor?.id ?? '' })).data,
    later,
  )
  async function fetchPatient({ noMessage = false } = {}) {
    const personId = recipe.data?.family_member_id
    const person = personId ? (await apiRequest('getFamilyMember', { id: personId, noMessage })).data : undefined
    return person && { ...person, age: ageOf(person, ['id_card', 'birth_date', 'age']) }
  }
  const patient = useResourceOnce(() => fetchPatient(), later)

  const sheet = ref(sheetOf())
  const diagnosis = ref('')
  const advice = ref('')
  const isRx = computed(() => hasRxMedicine(sheet.value))
  const commonDiagnoses = useCommonDiagnoses(
    () => seat.doctor?.id,
    (chosen) => (diagnosis.value = chosen),
  )

  /** What was asked for whom: words that were written for anything else do not return. */
  const requestOf = ({ family_member_id, diagnosis, medicines }: RecipeRecord) =>
    JSON.stringify([family_member_id, diagnosis, asList(medicines).map(({ quote_id, num }) => [quote_id, num])])

  const draft = storedDraft<{ request: string; sheet: Sheet; diagnosis: string; advice: string }>(
    [seat.seatId, 'recipe', id].join(),
  )

  // Skips whoever is loaded already, so it can be called again as a retry after one of the two has
  // failed.
  function loadPeople() {
    for (const person of [doctor, patient]) if (!person.data) void person.load()
  }

  watch(
    () => recipe.data,
    (loaded) => {
      const written = loaded?.status === 'pending' ? draft.get() : undefined
      // A draft returns only for the same request: if the ordered count of one line goes from 2 to
      // 3, the two texts differ and the sheet starts afresh from the recipe.
      if (written && loaded && written.request === requestOf(loaded)) {
        // Stored text holds the rows and the package items as separate copies. Joined again, an
        // edited row changes what is sent.
        sheet.value = restoredSheet(written.sheet)
        diagnosis.value = written.diagnosis
        advice.value = written.advice
      } else {
        sheet.value = sheetOf(loaded)
        diagnosis.value = loaded?.diagnosis ?? ''
      }
      if (loaded) loadPeople()
    },
  )
  watch(
    [sheet, diagnosis, advice],
    () => {
      const { data } = recipe
      if (data?.status !== 'pending') return
      draft.set({ request: requestOf(data), sheet: sheet.value, diagnosis: diagnosis.value, advice: advice.value })
    },
    { deep: true },
  )

  // The profile may come late, or only after a retry, and must not replace advice that is already written.
  watch(
    () => doctor.data,
    (profile) => (advice.value ||= profile?.advice ?? ''),
  )

  /** In a chat, patients remember an allergy and add it to their record, or put their name right. */
  async function requireSamePatient() {
    const current = await fetchPatient({ noMessage: true }).catch(ignoreApiError)
    // Compares the named fields and whatever `buyerHistory` takes from the rest, so the check does
    // not depend on the whole record being identical.
    const contentOf = ({
      name,
      sex,
      age,
      phone,
      id_card,
      info_json,
      replenish,
      health_json,
      ...person
    }: FamilyMember) => [name, sex, age, phone, id_card, info_json, replenish, health_json, buyerHistory(person)]
    requireUnchanged(patient, current, contentOf, '患者刚刚更新了资料，请重新阅读后再开方')
  }

  const addRow = (row: RecipeRow) => void sheet.value.rows.push(row)

  async function removeRow(row: RecipeRow) {
    if (sheet.value.rows.length === 1) return toast('仅剩一项不能移除')
    if (!(await confirm({ content: '是否移除此药品？' }))) return
    // Goes by key, since two rows may hold one medicine. The rows are read after the confirmation,
    // so one added meanwhile stays. `packageItems` is untouched: in package mode a removed row
    // leaves the sheet but is still sent.
    sheet.value.rows = sheet.value.rows.filter(({ key }) => key !== row.key)
  }

  // `reactive` unwraps the refs, so callers read `draft.sheet.rows` without `.value` and see the
  // current state.
  return reactive({
    id,
    recipe,
    doctor,
    patient,
    loadPeople,
    requireSamePatient,
    sheet,
    diagnosis,
    advice,
    isRx,
    commonDiagnoses,
    addRow,
    removeRow,
    forgetDraft: draft.remove,
  })
}
