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
    if (!data?.id) return void toast('提交失败，请稍后重试')
    // The next request may be for somebody else, whose doctor must not read this one's illness and papers.
    Object.assign(form, blankForm())
    return data.id
  }

  async function askService(recipe: RecipeRequest) {
    await announceNoDoctor()
    const recipe_id = await createRecipeFromSheet(recipe)
    if (recipe_id) await openWebChat('service', { recipe_id })
  }

  async function askDoctor(recipe: RecipeRequest, { cartIds, info }: PrescriptionSheet) {
    const recipe_id = await createRecipeFromSheet(recipe)
    if (!recipe_id) return
    closeSheet()
    await openWebChat('doctor', {
      recipe_id,
      member_id: recipe.family_member_id,
      urlTitle: '咨询医生',
      cart_ids: cartIds,
      skill_group_id: info.skill_group?.external_id,
    })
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
