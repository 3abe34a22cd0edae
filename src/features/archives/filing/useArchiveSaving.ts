import type { ArchiveRecord } from '@/api/types/archive'
import type { ShareTable } from '@/api/types/share'
import { apiRequest } from '@/common/request'
import { useLeave } from '@/composables/useLeave'
import { alert, confirm, toast, toastSuccess } from '@/platform/feedback'
import { ApiError, hasCode } from '@/utils/failure'
import { createdId } from '../shareTable/runningTask'
import { openDoctorChat, type Reviewer } from './doctorChat'

export const DRAFT_ACTIONS = ['删除草稿', '保存草稿', '分享医生'] as const
export type DraftAction = (typeof DRAFT_ACTIONS)[number]

/** How long a toast stands before its page leaves. */
export const LEAVE_AFTER_MS = 1000

const MAY_EXIST = { title: '档案可能已保存', content: '没有收到服务器的答复，请先到档案列表查看，以免重复建档。' }

// Dismissing a modal counts as cancelling it, so "重新保存" has to be the confirm button.
const SAVE_AGAIN = {
  title: '档案可能已保存',
  content: '上一次保存没有收到答复，档案可能已经保存成功。',
  cancelText: '查看档案',
  confirmText: '重新保存',
}

interface SavingOptions {
  /** Takes over what staff may have noted of the person since the page has loaded, such as an allergy. */
  readPerson: () => Promise<unknown>
  /** Left out for an archive that is yet to be stored. */
  stored?: Pick<ArchiveRecord, 'id' | 'status'>
  /** Opens the list in which a new archive would stand. */
  openArchives?: () => unknown
  table: (options: { toDoctor: boolean }) => ShareTable
  reviewer: () => Reviewer
  /** Gives the text that says why the archive cannot be saved as it is. */
  check: () => string | false | undefined
}

/** The three actions on an archive that is being edited. Each resolves with whether the page is done and should leave. */
export function useArchiveSaving({ stored, readPerson, openArchives, table, reviewer, check }: SavingOptions) {
  const page = useLeave()
  let status = stored?.status
  let id = stored?.id
  let mayExist = false

  function refuse(problem: string) {
    toast(problem)
    return false
  }

  /** The server makes a new archive of every request, so staff look into the list before they repeat a lost one. */
  async function create(body: ShareTable) {
    if (mayExist && !(await confirm(SAVE_AGAIN))) return void (await openArchives?.())
    try {
      return await createdId(apiRequest('postHealthyArchive', body))
    } catch (error) {
      if (error instanceof ApiError && error.unanswered) {
        mayExist = true
        void alert(MAY_EXIST)
      }
      throw error
    }
  }

  /** A page creates at most one archive, however often its buttons are tapped or fail. */
  async function save(toDoctor: boolean) {
    await readPerson()
    const problem = check()
    if (problem) return void toast(problem)
    const body = table({ toDoctor })
    if (!id) {
      id = await create(body)
      // Creating an archive does not send it to the doctor; only an update does.
      if (!id || !toDoctor) return id
    }
    await apiRequest('updateHealthRecord', { ...body, id })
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
    status = 'pending'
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
