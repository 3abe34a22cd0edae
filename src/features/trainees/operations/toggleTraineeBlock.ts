/*
 * Labels and carries out the switch between blocking and unblocking a trainee. The record's
 * `is_block` picks the wording and the request, and is flipped only once the server has answered.
 */
import type { StudentRecord } from '@/api/types/student'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { tryRequest } from '@/common/request'
import { confirm, toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { firstText } from '@/utils/loose'

export const blockLabel = ({ is_block }: StudentRecord) => (is_block ? '解除拉黑' : '拉黑')

/** Asks first, flips `is_block` in the record, and tells whether it did. */
export async function toggleTraineeBlock(trainee: StudentRecord) {
  // Reading `is_block` once, before the waits, keeps the question, the request and the final value
  // in agreement even if the record changes meanwhile.
  const { id, column_id, is_block, nickname, phone } = trainee
  const action = blockLabel(trainee)
  const content = `确定要${action}学员"${firstText(nickname, phone)}"吗？`
  if (!(await confirm({ title: '确认操作', content, confirmText: '确定', cancelText: '取消' }))) return false

  const body = { pharmacyid: getCurrentPharmacyId(), student_id: id, column_id }
  const answer = await withLoading(() => tryRequest(is_block ? 'delBlackUser' : 'addBlackUser', body), '处理中...')
  if (!answer) return false
  toastSuccess(`${action}成功`)
  trainee.is_block = !is_block
  return true
}
