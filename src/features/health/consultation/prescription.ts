import type { InquiryMedicine, RecipeRequest } from '@/api/types/doctor'
import type { FamilyMember } from '@/api/types/family'
import type { SkillGroup } from '@/api/types/medicine'
import type { UploadedFile } from '@/api/types/upload'

/** The chip that opens the free text field; it is no diagnosis itself. */
export const OTHER_DISEASE = '其他'

/** The product from which the sheet was opened. */
export interface InquiryProduct {
  type?: string
  skill_group?: SkillGroup | null
}

export const isRxProduct = ({ type }: InquiryProduct) => type === 'RX'

export interface PrescriptionForm {
  /** In the order of choosing. */
  diseases: string[]
  diseaseText: string
  proofs: UploadedFile[]
  confirmed: boolean
}

/** What is asked for, and the diseases that the sheet offers as chips. */
export interface PrescriptionSheet {
  mediensList: InquiryMedicine[]
  cartIds: string
  diagnosedDisease: string[]
  info: InquiryProduct
}

/** Without chips, the free text is the only way to name a disease. */
export const asksForText = (offered: string[], chosen: string[]) => !offered.length || chosen.includes(OTHER_DISEASE)

/** The text stays in its field while that is hidden, but it is no answer then. */
export function diagnosisOf({ diseases, diseaseText }: PrescriptionForm, offered: string[]) {
  const text = asksForText(offered, diseases) ? diseaseText.trim() : ''
  return [...diseases.filter((disease) => disease !== OTHER_DISEASE), text].filter(Boolean).join(',')
}

/** Why a prescription cannot be asked for yet, if so. */
export function refusalOf(
  form: PrescriptionForm,
  person: FamilyMember,
  { mediensList, diagnosedDisease, info }: Omit<PrescriptionSheet, 'cartIds'>,
) {
  const holdsRx = mediensList.some((line) => line.is_gongyu) && mediensList.some((line) => line.is_rx)
  if ((holdsRx || isRxProduct(info)) && !person.id_card) return '含处方药，请补充身份证号'
  if (!diagnosisOf(form, diagnosedDisease)) return '请填写疾病'
  if (!form.confirmed) return '请先勾选确认事项'
}

export const recipeRequest = (
  form: PrescriptionForm,
  person: FamilyMember,
  { mediensList, cartIds, diagnosedDisease }: PrescriptionSheet,
): RecipeRequest => ({
  image_ids: form.proofs.map((proof) => proof.id),
  family_member_id: person.id,
  diagnosis: diagnosisOf(form, diagnosedDisease),
  medicines: mediensList,
  ...(cartIds && { cart_ids: cartIds.split(',').map(Number) }),
})
