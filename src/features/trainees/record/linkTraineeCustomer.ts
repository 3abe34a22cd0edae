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

/** Links a trainee who may order and has no customer record yet, and writes the new ids into the record. */
export async function ensureLinked(trainee: StudentRecord) {
  if (trainee.can_order && !asNumber(trainee.sale_customer_id)) {
    Object.assign(trainee, await linkTraineeCustomer(trainee.id))
  }
}
