import type { RecipeRecord } from '@/api/types/doctor'
import type { MedicineOrderRecord, OrderLine } from '@/api/types/order'
import { openChatWithDoctor } from '@/features/health/doctors/doctorChat'
import { hasOnlineDoctor, skillGroupOfProduct } from '@/features/health/doctors/onlineDoctors'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { alert } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { hasPackage } from './lines'

/** Opens the chat with the doctors who prescribe for these goods, if one of them is online. */
export async function findDoctorForRecipe(lines: OrderLine[] | null | undefined, recipe: Partial<RecipeRecord> = {}) {
  const productId = lines?.[0]?.id
  const group = productId
    ? await whileHere(skillGroupOfProduct(productId, { isPackage: hasPackage(lines) }))
    : undefined
  if (!(await whileHere(hasOnlineDoctor(group))))
    return alert({ title: '抱歉', content: '暂无医生在线哦，请稍后再咨询' })

  await openWebChat('doctor', {
    recipe_id: recipe.id,
    member_id: recipe.family_member_id,
    urlTitle: '咨询医生',
    skill_group_id: group?.external_id ?? null,
  })
}

/** An order that names its doctor goes to that doctor, or to customer service in their absence. */
export async function findDoctorForOrder(order: MedicineOrderRecord) {
  const { doctor_id, doctor_seat_no: seat_no, recipe_id, family_member_id } = order
  if (!doctor_id) return findDoctorForRecipe(order.items, { id: recipe_id, family_member_id })

  await openChatWithDoctor(
    { recipe_id, member_id: family_member_id },
    { id: doctor_id, seat_no, source: 'getOrderDetail' },
  )
}
