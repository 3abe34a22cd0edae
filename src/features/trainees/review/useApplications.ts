import { reactive, watch } from 'vue'
import type { Id, PageParams } from '@/api/types/common'
import type { AuditSearchField, AuditStatus, StudentAuditRecord } from '@/api/types/student'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { usePagedList } from '@/composables/usePagedList'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { failureText } from '@/utils/failure'
import { asList } from '@/utils/loose'
import type { Decision } from './decisions'

const PAGE_SIZE = 20
/** With fewer cards than this the list may no longer scroll, so nothing would ask for more. */
const FEW_ROWS = 5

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
  const pharmacy_id = getCurrentPharmacyId()
  const filter = reactive<Filter>({ tab: 'pending', type: AUDIT_SEARCH_TYPES[0], text: '' })
  const deciding = new Map<Id, Promise<unknown>>()
  let decisionsSent = 0

  async function loadAuditPage(page: number, { tab, type, text }: Filter) {
    const search = { audit_status: tab, search_field: type.id, search: text }
    const { data } = await apiRequest('studentAuditList', { pharmacy_id, ...search, page, page_size: PAGE_SIZE })
    return asList(data).map((row) => ({ ...row, status: row.audit_status || row.status || tab }))
  }

  /**
   * Fetches the next applications that the list does not hold yet.
   * Every decision shifts the server's pages, so the page number is worked out from the rows held, and repeats are
   * dropped. An answer is discarded if a decision was sent while it was on its way.
   */
  async function fetchUnseen({ page }: PageParams): Promise<{ data: StudentAuditRecord[]; total: number }> {
    const asked = { ...filter }
    for (let skipped = 0; ;) {
      const sentBefore = decisionsSent
      if (deciding.size) await Promise.all(deciding.values())
      const held = new Set(page === 1 ? [] : list.rows.map(({ id }) => id))
      const rows = await loadAuditPage(Math.floor(held.size / PAGE_SIZE) + 1 + skipped, asked)
      if (sentBefore !== decisionsSent) continue

      const data = rows.filter(({ id }) => !held.has(id))
      if (rows.length < PAGE_SIZE) return { data, total: held.size + data.length }
      if (data.length) return { data, total: 0 }
      skipped++
    }
  }

  const list = usePagedList(fetchUnseen, {
    endBy: 'total',
    onFailure: (error) => toast(failureText(error, '获取数据失败')),
  })

  async function setAuditStatus({ id }: StudentAuditRecord, { status, doneText }: Decision) {
    try {
      await apiRequest('editStudentAudit', { id, audit_status: status, pharmacy_id })
    } catch (error) {
      return toast(failureText(error, '操作失败'))
    }
    toastSuccess(doneText)
    const decided = (row: StudentAuditRecord) => (status === filter.tab ? { ...row, status, audit_status: status } : [])
    list.rows = list.rows.flatMap((row) => (row.id === id ? decided(row) : row))
  }

  async function decide(application: StudentAuditRecord, decision: Decision) {
    const { id } = application
    if (deciding.has(id) || !(await confirm({ title: decision.title, content: decision.content }))) return
    if (deciding.has(id)) return

    decisionsSent++
    const sent = setAuditStatus(application, decision)
    deciding.set(id, sent)
    await sent
    deciding.delete(id)
    if (list.rows.length < FEW_ROWS) await list.loadMore()
  }

  watch([() => filter.tab, () => filter.text, () => filter.text.trim() && filter.type.id], list.reload)

  return { filter, list, decide }
}
