import type { Id } from '@/api/types/common'
import type { SkillGroup } from '@/api/types/medicine'
import { apiRequest } from '@/common/request'
import { asList } from '@/utils/loose'

const ONLINE = 1

/** Without a group, any doctor counts. */
export async function hasOnlineDoctor(group?: SkillGroup | null) {
  const { data } = await apiRequest('getDoctorList', group?.id ? { skill_group_id: group.id } : {})
  return asList(data).some((doctor) => doctor.online === ONLINE)
}

export async function isDoctorOnline(id: Id) {
  return Boolean((await apiRequest('getDoctorDetail', { id })).data?.online)
}

/** The doctors who prescribe for a quote or a package: those of its pharmacy, else its own. */
export async function skillGroupOfProduct(id: Id, { isPackage }: { isPackage: boolean }) {
  const { data } = await apiRequest(isPackage ? 'comboDetail' : 'getMedicineQuoteDetail', { id })
  const product: { pharmacy_id?: Id | { skill_group_id?: SkillGroup | null } | null; skill_group?: SkillGroup | null } =
    data ?? {}
  const ofPharmacy = typeof product.pharmacy_id === 'object' ? product.pharmacy_id?.skill_group_id : undefined
  return ofPharmacy ?? product.skill_group ?? undefined
}
