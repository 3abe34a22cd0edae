import type { Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { openWebChat } from '@/features/messaging/webChat/openWebChat'
import { alert } from '@/platform/feedback'
import { whileHere } from '@/platform/whileHere'
import { useUserStore } from '@/store/user'

export interface Reviewer {
  /** Without one, any doctor of the default group may answer. */
  doctorId?: Id
  skillGroup?: Id
}

/** Opens the chat in which a doctor is shown the archive for review; customer service stands in for one who is offline. */
export async function openDoctorChat(archiveId: Id, { doctorId, skillGroup = '' }: Reviewer) {
  const request = { recipe_id: archiveId, recordPhone: useUserStore().userPhone, urlTitle: '指定医生' }
  if (!doctorId) return openWebChat('createRecord', { ...request, seat_no: null, skill_group_id: null })

  const { data: doctor } = await whileHere(apiRequest('getDoctorDetail', { id: doctorId }))
  const seat = { seat_no: doctor?.seat_no, skill_group_id: skillGroup }
  if (!doctor?.online) {
    await alert({ title: '抱歉', content: '暂无医生在线哦，安排客服为你服务' })
    return openWebChat('service', { recipe_id: archiveId, ...seat })
  }
  if (!doctor.seat_no) return alert({ content: 'getOrderDetail接口丢失医生坐席' })
  return openWebChat('createRecord', { ...request, ...seat })
}
