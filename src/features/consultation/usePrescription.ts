/*
 * Turns the medicines of a prescription sheet into a recipe and opens a web chat about it. The
 * request is first checked for a refusal, then goes to a doctor if one is online for the sheet's
 * skill group, and otherwise to customer service. Both ways create the recipe before the chat,
 * because the chat is opened with its id.
 */
import { reactive } from 'vue'
import type { InquiryMedicine } from '@/api/types/doctor'
import type { FamilyMember } from '@/api/types/family'
import { apiRequest } from '@/common/request'
import { hasOnlineDoctor } from '@/features/doctors'
import { openWebChat } from '@/features/webChat'
import { confirm, toast } from '@/platform/feedback'
import { recipeRequest, refusalOf, type InquiryProduct, type PrescriptionForm } from './prescription'

interface PrescriptionSheet {
  mediensList: InquiryMedicine[]
  cartIds: string
  info: InquiryProduct
}

export function usePrescription(sheet: PrescriptionSheet, closeSheet: () => void) {
  const form = reactive<PrescriptionForm>({ diseases: [], diseaseText: '', proofs: [], confirmed: true })

  async function createRecipeFromSheet(member: FamilyMember) {
    const { data } = await apiRequest('createdRecipe', recipeRequest(form, member, sheet))
    // Without an id the callers stop, so no chat opens without a recipe.
    if (!data?.id) toast('提交失败，请稍后重试')
    return data?.id
  }

  async function askDoctor(member: FamilyMember) {
    const recipe_id = await createRecipeFromSheet(member)
    if (!recipe_id) return
    // Closed only once the recipe exists; after a failed creation the sheet stays open for another
    // try.
    closeSheet()
    await openWebChat('doctor', {
      recipe_id,
      member_id: member.id,
      urlTitle: '咨询医生',
      cart_ids: sheet.cartIds,
      skill_group_id: sheet.info.skill_group?.external_id,
    })
  }

  async function askService(member: FamilyMember) {
    // Asked before the recipe is created, so a dialog that is not confirmed leaves none behind.
    if (!(await confirm({ title: '抱歉', content: '暂无医生在线哦，安排客服为你服务', showCancel: false }))) return
    const recipe_id = await createRecipeFromSheet(member)
    if (recipe_id) await openWebChat('service', { recipe_id })
  }

  async function requestPrescription(member: FamilyMember) {
    const refusal = refusalOf(form, member, sheet.mediensList)
    if (refusal) return toast(refusal)
    await ((await hasOnlineDoctor(sheet.info.skill_group)) ? askDoctor(member) : askService(member))
  }

  return { form, requestPrescription }
}
