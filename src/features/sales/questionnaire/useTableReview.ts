/*
 * Lets a representative send a table on to the customer. While the table is editable, `send` saves
 * the relation and answers before it opens the share; otherwise it shares the table as it stands.
 */
import { computed } from 'vue'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { useResource } from '@/composables/useResource'
import { useTableShare } from '@/features/archives/shareTable/useTableShare'
import { withLoading } from '@/platform/withLoading'
import { canModify, type UserQuestionnaireQuery } from './useTableEntry'
import type { HealthTable } from './useTableForm'

/** A representative's view of a table: whether its questions may still be answered, and sending it to the customer. */
export function useTableReview(table: HealthTable, query: UserQuestionnaireQuery) {
  const { id = 0, pharmacy_id } = table.info
  const share = useTableShare()
  const busy = useBusy()
  const setting = useResource(async () =>
    pharmacy_id ? (await apiRequest('getPharmacySet', { pharmacy_id })).data : undefined,
  )
  // All three conditions must hold. A table without a pharmacy has no setting, so nothing there
  // forbids editing.
  const editable = computed(() => Boolean(query.newShare) && canModify(query) && !setting.data?.share_doctor_review)

  async function send() {
    if (editable.value) {
      const body = { id, relation: table.form.relation, info_json: JSON.stringify(table.answers()) }
      // Awaited before the share opens: if saving fails, the customer is not sent a table that
      // lacks the latest answers.
      await withLoading(() => apiRequest('editMemberShare', body))
    }
    const { student, phone_user_id, skill_group_id, external_id } = query
    share.open({ table_id: id, student, phone_user_id, skill_group_id, external_id, canModified: canModify(query) })
  }

  return { share, editable, send: () => busy.run(send) }
}
