import type { ArchiveRecord } from '@/api/types/archive'
import type { ShareTable } from '@/api/types/share'
import { createOnce } from '@/common/createOnce'
import { apiRequest, tryRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { confirm, toast, toastSuccess } from '@/platform/feedback'
import { hasCode, ignoreApiError } from '@/utils/failure'
import { createdId } from '../shareTable/runningTask'
import { openDoctorChat, type Reviewer } from './doctorChat'

export const DRAFT_ACTIONS = ['删除草稿', '保存草稿', '分享医生'] as const
export type DraftAction = (typeof DRAFT_ACTIONS)[number]

/** How long a toast stands before its page leaves. */
export const LEAVE_AFTER_MS = 1000

const APPROVED = {
  title: '医生已通过该档案',
  content: '重新提交后需要医生再次审核。进入对话不会保存此处的修改。',
  cancelText: '进入对话',
  confirmText: '重新提交',
}

interface SavingOptions {
  /** Takes over what staff may have noted of the person since the page has loaded, such as an allergy. */
  readPerson: (options: { noMessage: boolean }) => Promise<unknown>
  /** Left out for an archive that is yet to be stored. */
  stored?: Pick<ArchiveRecord, 'id' | 'status'>
  table: (options: { toDoctor: boolean }) => ShareTable
  reviewer: () => Reviewer
  /** Gives the text that says why the archive cannot be saved as it is. */
  check: (options: { toDoctor: boolean }) => string | false | undefined
  /** Opens the list in which a new archive would stand. */
  openList?: () => unknown
}

/** The three actions on an archive that is being edited. Each resolves with whether the page is done and should leave. */
export function useArchiveSaving({ stored, readPerson, table, reviewer, check, openList }: SavingOptions) {
  const page = useLeave()
  let status = stored?.status
  let id = stored?.id

  function refuse(problem: string) {
    toast(problem)
    return false
  }

  /** Staff tap "分享医生" again to return to the chat, which must not take back the doctor's approval. */
  async function keepsApproval() {
    const stored = await tryRequest('retrieveHealthRecordDetails', { id: id ?? '', noMessage: true })
    return stored?.data?.status === 'approved' && !(await confirm(APPROVED))
  }

  /** A page creates at most one archive, however often its buttons are tapped or fail. */
  async function save(toDoctor: boolean) {
    // The doctor must not miss an allergy. A draft can wait for it.
    await (toDoctor ? readPerson({ noMessage: false }) : readPerson({ noMessage: true }).catch(ignoreApiError))
    const problem = check({ toDoctor })
    if (problem) return void toast(problem)
    const body = table({ toDoctor })
    if (!id) {
      const request = createOnce({
        words: { item: '档案', step: '建档' },
        send: () => apiRequest('postHealthyArchive', body),
        openList: () => openList?.(),
      })
      id = await createdId(request)
      // Creating an archive does not send it to the doctor; only an update does.
      if (!id || !toDoctor) return id
    } else if (toDoctor && status !== 'draft' && (await keepsApproval())) {
      status = 'approved'
      return id
    }
    await apiRequest('updateHealthRecord', { ...body, id })
    if (toDoctor) status = 'pending'
    return id
  }

  async function saveDraft() {
    if (status === 'pending') return refuse('未审核状态，不能保存草稿')
    if (!(await save(false))) return false
    toastSuccess('草稿保存成功')
    return true
  }

  async function shareToDoctor() {
    const savedId = await save(true)
    if (!savedId) return false
    await page.now(() => openDoctorChat(savedId, reviewer()))
    return false
  }

  async function deleteDraft() {
    if (!id) return refuse('请先保存草稿或分享医生')
    if (!(await confirm({ title: '确认删除吗？' }))) return false
    if (hasCode(await apiRequest('deleteHealthRecord', { id }), 200)) toastSuccess('删除草稿成功')
    return true
  }

  return { 删除草稿: deleteDraft, 保存草稿: saveDraft, 分享医生: shareToDoctor }
}
