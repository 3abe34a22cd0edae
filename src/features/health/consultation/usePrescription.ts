import { reactive } from 'vue'
import type { RecipeRequest } from '@/api/types/doctor'
import type { FamilyMember } from '@/api/types/family'
import { apiRequest } from '@/common/request'
import { announceNoDoctor } from '@/features/health/doctors/doctorChat'
import { hasOnlineDoctor } from '@/features/health/doctors/onlineDoctors'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { toast } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { recipeRequest, refusalOf, type PrescriptionForm, type PrescriptionSheet } from './prescription'

const blankForm = (): PrescriptionForm => ({ diseases: [], diseaseText: '', proofs: [], confirmed: true })

export function usePrescription(sheet: PrescriptionSheet, closeSheet: () => void) {
  const form = reactive(blankForm())

  async function createRecipeFromSheet(recipe: RecipeRequest) {
    const { data } = await whileHere(apiRequest('createdRecipe', recipe))
    if (!data?.id) toast('提交失败，请稍后重试')
    return data?.id
  }

  /**
   * Once a doctor can read it: the next request may be for somebody else, whose doctor must not read this one's illness
   * and papers. A chat that did not open can be asked for again.
   */
  const clearForm = () => void Object.assign(form, blankForm())

  async function askService(recipe: RecipeRequest) {
    await announceNoDoctor()
    const recipe_id = await createRecipeFromSheet(recipe)
    if (recipe_id) await openWebChat('service', { recipe_id }, clearForm)
  }

  async function askDoctor(recipe: RecipeRequest, { cartIds, info }: PrescriptionSheet) {
    const recipe_id = await createRecipeFromSheet(recipe)
    if (!recipe_id) return
    closeSheet()
    const query = {
      recipe_id,
      member_id: recipe.family_member_id,
      urlTitle: '咨询医生',
      cart_ids: cartIds,
      skill_group_id: info.skill_group?.external_id,
    }
    await openWebChat('doctor', query, clearForm)
  }

  async function requestPrescription(person: FamilyMember) {
    // Read once: the purchase list takes its lines back when the sheet closes.
    const asked = { ...sheet }
    const refusal = refusalOf(form, person, asked)
    if (refusal) return toast(refusal)

    const recipe = recipeRequest(form, person, asked)
    const isOnline = await whileHere(hasOnlineDoctor(asked.info.skill_group))
    await (isOnline ? askDoctor(recipe, asked) : askService(recipe))
  }

  return { form, requestPrescription }
}
