import type { ApiName } from '@/api/catalog'
import type { Id } from '@/api/types/common'
import type { SkillGroup } from '@/api/types/medicine'
import { openWebChat, type WebChatQuery } from '@/features/messaging/webChat/openWebChat'
import { alert } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { hasOnlineDoctor, isDoctorOnline } from './onlineDoctors'

/** The prescription request that a chat is about. */
export type PrescriptionRequest = Pick<WebChatQuery, 'recipe_id' | 'order_id' | 'member_id'>

/** Tells the customer that customer service takes over. */
export const announceNoDoctor = () => alert({ title: '抱歉', content: '暂无医生在线哦，安排客服为你服务' })

async function offerService({ recipe_id, order_id }: PrescriptionRequest, seat_no?: string) {
  await announceNoDoctor()
  await openWebChat('service', { recipe_id, order_id, seat_no })
}

/**
 * Opens the chat with a designated doctor, or with customer service if that doctor is offline. `source` is the call
 * that named the doctor.
 */
export async function openChatWithDoctor(
  request: PrescriptionRequest,
  { id, seat_no, source }: { id: Id; seat_no?: string; source: ApiName },
) {
  if (!(await whileHere(isDoctorOnline(id)))) return offerService(request, seat_no)
  if (!seat_no) return alert({ content: `${source}接口丢失医生坐席` })
  await openWebChat('designated_doctor', { ...request, urlTitle: '指定医生', seat_no })
}

/** Opens the chat with a group's doctors, or with customer service when none of them is online. */
export async function openChatWithGroup(request: PrescriptionRequest, group?: SkillGroup) {
  if (!(await whileHere(hasOnlineDoctor(group)))) return offerService(request)
  await openWebChat('doctor', { ...request, urlTitle: '咨询医生', skill_group_id: group?.external_id })
}
