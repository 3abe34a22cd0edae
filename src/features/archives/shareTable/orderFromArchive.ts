import type { ArchiveRecord } from '@/api/types/archive'
import { apiRequest } from '@/common/request'
import { toPath } from '@/platform/navigation'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { createdId } from './runningTask'
import { QUESTIONNAIRE_PATH } from './useTableShare'

/** Has the server make a health table of an approved archive, and opens it if this page is still on top. */
export async function orderFromArchive({ id, student_id, user_id }: ArchiveRecord) {
  const table_id = await whileHere(createdId(withLoading(() => apiRequest('filePlaceOrder', { id }))))
  if (!table_id) return
  await toPath(QUESTIONNAIRE_PATH, {
    table_id,
    modeType: 1,
    newShare: 1,
    student: student_id,
    canModified: false,
    phone_user_id: user_id || undefined,
    managerPhone: useUserStore().userPhone || undefined,
  })
}
