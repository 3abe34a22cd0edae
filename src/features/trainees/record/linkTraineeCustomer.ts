import type { Id } from '@/api/types/common'
import type { StudentRecord } from '@/api/types/student'
import { apiRequest } from '@/common/request'
import { toast } from '@/platform/feedback'
import { ApiError } from '@/utils/failure'
import { asNumber } from '@/utils/loose'

/** Has the server give the trainee a sales-customer record, which orders and archives are filed under. */
export async function linkTraineeCustomer(id: Id) {
  const { data } = await apiRequest('setStudentUserId', { id })
  if (data?.sale_customer_id) return { sale_customer_id: data.sale_customer_id, user_id: data.user_id }
  toast('网络错误，请重试')
  throw new ApiError('setStudentUserId answered without a customer')
}

/**
 * Writes the ids of a trainee's customer record into the trainee, if they lack one. Rejects for a trainee who may not have
 * any, since no order or archive could be saved.
 */
export async function ensureLinked(trainee: StudentRecord) {
  if (asNumber(trainee.sale_customer_id)) return
  if (!trainee.can_order) {
    toast('该学员暂不能下单或建档')
    throw new ApiError('the trainee may not order')
  }
  Object.assign(trainee, await linkTraineeCustomer(trainee.id))
}
