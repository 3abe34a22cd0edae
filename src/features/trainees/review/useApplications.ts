/*
 * Lists a pharmacy's applications for one tab and search, and carries out decisions on them. The
 * filter feeds each list request, and a change to it or a switch of pharmacy reloads the list. A
 * decision passes from the question through the request to the removal of its row, and a refusal
 * or failure on the way leaves the row in place.
 */
import { reactive, watch } from 'vue'
import type { AuditSearchField, AuditStatus, StudentAuditRecord } from '@/api/types/student'
import { getCurrentPharmacyId, onPharmacySwitch } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { usePagedList } from '@/composables/usePagedList'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { withLoading } from '@/platform/withLoading'
import { failureText } from '@/utils/failure'
import { asList } from '@/utils/loose'
import type { Decision } from './decisions'

export const AUDIT_TABS = [
  { label: '待审核', value: 'pending' },
  { label: '已通过', value: 'approved' },
  { label: '已拒绝', value: 'rejected' },
] as const

export const EMPTY_TEXTS = { pending: '暂无待审核数据', approved: '暂无已通过数据', rejected: '暂无已拒绝数据' }

export const AUDIT_SEARCH_TYPES = [
  { id: 'all', name: '全部' },
  { id: 'wechat_user_id', name: '学员ID' },
  { id: 'nickname', name: '昵称' },
  { id: 'name', name: '姓名' },
  { id: 'phone', name: '手机号' },
  { id: 'customer_service', name: '客服' },
  { id: 'manager', name: '经理' },
  { id: 'column', name: '栏目' },
  { id: 'period', name: '营期' },
] as const

interface Filter {
  tab: AuditStatus
  type: { id: AuditSearchField; name: string }
  text: string
}

/** The applications to watch a column, by state, and the decisions on them. */
export function useApplications() {
  const filter = reactive<Filter>({ tab: 'pending', type: AUDIT_SEARCH_TYPES[0], text: '' })
  const deciding = useBusy()

  const list = usePagedList(
    async ({ tab, type, text, ...paging }): Promise<{ data: StudentAuditRecord[] }> => {
      const search = { audit_status: tab, search_field: type.id, search: text }
      // The pharmacy is read at request time, so the reload after a switch asks for the new one.
      const params = { pharmacy_id: getCurrentPharmacyId(), ...search, ...paging }
      const { data } = await apiRequest('studentAuditList', params)
      // Falls back to the tab asked for, so every row has a status for a later reversal to start
      // from.
      return { data: asList(data).map((row) => ({ ...row, status: row.audit_status || row.status || tab })) }
    },
    {
      // A new object each time, so later edits of the filter don't change one already handed over.
      filter: () => ({ ...filter }),
      pageSize: 20,
      idOf: ({ id }) => id,
      onFailure: (error) => toast(failureText(error, '获取数据失败')),
    },
  )

  async function setAuditStatus(application: StudentAuditRecord, { status, doneText }: Decision) {
    try {
      const body = { id: application.id, audit_status: status, pharmacy_id: getCurrentPharmacyId() }
      await withLoading(() => apiRequest('editStudentAudit', body))
    } catch (error) {
      // Returns before the success message and the removal.
      return toast(failureText(error, '操作失败'))
    }
    toastSuccess(doneText)
    // Compares with the tab open now, not the one open at the tap: an approved row leaves
    // "pending" but stays if "approved" is showing by then. The removal isn't awaited, so it
    // doesn't hold up the next decision.
    if (status !== filter.tab) void list.remove(application)
  }

  async function decide(application: StudentAuditRecord, decision: Decision) {
    if (await confirm({ title: decision.title, content: decision.content })) await setAuditStatus(application, decision)
  }

  // The third source is "" while the search is blank, so a new search type reloads only when there
  // is text to search for.
  watch([() => filter.tab, () => filter.text, () => filter.text.trim() && filter.type.id], list.reload)
  onPharmacySwitch(list.reload)

  return {
    filter,
    list,
    // The guard spans both question and request, and is shared by all rows.
    decide: (application: StudentAuditRecord, decision: Decision) => deciding.run(() => decide(application, decision)),
  }
}
