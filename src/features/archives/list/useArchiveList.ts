/*
 * Loads the pages of an archive list and carries out the buttons of its rows. The `kind` decides
 * the role, the first search field and the form's parameters, while `act` looks up the handler for
 * a label and runs it under one shared busy state. Viewing, editing and copying all end in
 * `openForm`; deleting stays on the list.
 */
import { reactive, ref } from 'vue'
import type { ArchiveQuery, ArchiveRecord } from '@/api/types/archive'
import type { Id } from '@/api/types/common'
import type { StudentRecord } from '@/api/types/student'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { apiRequest } from '@/common/request'
import { useBusy } from '@/composables/useBusy'
import { usePagedList } from '@/composables/usePagedList'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { whileHere } from '@/platform/whileHere'
import { withLoading } from '@/platform/withLoading'
import { hasCode } from '@/utils/failure'
import type { ArchivePackageParams } from '../form/params'
import { WizardPath } from '../paths'
import { orderFromArchive } from '../shareTable/orderFromArchive'
import { createdId } from '../shareTable/runningTask'
import type { RowAction } from './archiveRows'
import type { ArchiveListKind } from './listKinds'

/** The archives of the current pharmacy, or of one trainee. */
export function useArchiveList(kind: ArchiveListKind, trainee?: Pick<StudentRecord, 'id' | 'pharmacy_id'>) {
  const status = ref<ArchiveQuery['status']>('all')
  const filter = reactive({ visible: false, type: kind.searchTypes[0], text: '' })
  const busy = useBusy()
  // The search in force, kept apart from `filter`: text that is typed but not yet submitted must
  // not slip into the request for the next page.
  let searched: Pick<ArchiveQuery, 'search_field' | 'search'> = { search_field: '', search: '' }

  const list = usePagedList(
    (paging) =>
      apiRequest('getHealthyArchive', {
        ...searched,
        status: status.value,
        pharmacy_id: trainee?.pharmacy_id || getCurrentPharmacyId(),
        ...paging,
        role: kind.role,
        student_id: trainee?.id,
      }),
    {
      pageSize: 20,
      endBy: 'total',
      idOf: ({ id }) => id,
      onReturn: 'load',
      onFailure: () => toast('获取档案列表失败'),
    },
  )

  // `searched` has to be set before the reload, whose request reads it.
  function search() {
    searched = { search_field: filter.type.id, search: filter.text }
    return list.reload()
  }

  // Resets only the fields. The list keeps its last search until `search` runs again.
  const resetFilter = () => Object.assign(filter, { type: kind.searchTypes[0], text: '' })

  // `shareId` differs from the archive's own id only after copying, when the form opens the new
  // record with parameters taken from the old one.
  function openForm(archive: ArchiveRecord, type: string, shareId: Id = archive.id) {
    const phone_user_id = archive.user_id || undefined
    const params: ArchivePackageParams = { shareId, type, ...kind.formParams(archive), phone_user_id }
    return toPath(WizardPath.archiveForm, { params })
  }

  async function copy(archive: ArchiveRecord) {
    const id = await whileHere(createdId(withLoading(() => apiRequest('copyHealthRecord', { id: archive.id }))))
    // Without an id there is no copy to open, so neither the form nor the success message appears.
    if (!id) return
    await openForm(archive, '复制', id)
    toastSuccess('复制成功')
  }

  async function remove(archive: ArchiveRecord) {
    if (!(await confirm({ title: '确认删除吗？' }))) return
    // The row leaves the list only after the server has answered 200; a refused deletion keeps it.
    if (!hasCode(await withLoading(() => apiRequest('deleteHealthRecord', { id: archive.id })), 200)) return
    toastSuccess('删除成功')
    void list.remove(archive)
  }

  const view = (archive: ArchiveRecord) => openForm(archive, '详情')

  // The `Record` type demands a handler for each label, so a new label in `RowAction` does not
  // compile until it is handled here.
  const actions: Record<RowAction['label'], (archive: ArchiveRecord) => Promise<unknown>> = {
    下单: orderFromArchive,
    详情: view,
    审核: view,
    再次审核: view,
    修改: (archive) => openForm(archive, '修改'),
    复制: copy,
    删除: remove,
  }

  const act = (label: RowAction['label'], archive: ArchiveRecord) => busy.run(() => actions[label](archive))

  return { list, status, filter, search, resetFilter, act }
}
