import type { ApiResult, Id } from '@/api/types/common'
import { apiRequest } from '@/common/request'
import { confirm, toast } from '@/platform/feedback'
import { topPage } from '@/platform/navigation'
import { hasCode } from '@/utils/failure'
import { asRecord, firstText, parseJson, sameId } from '@/utils/loose'

/** The server answers this while an earlier share is open, and the request function lets it pass as a success. */
const TASK_RUNNING = 400099

async function offerToCancel(id: string) {
  if (!id) return toast('已存在进行中的任务')
  if (!(await confirm({ content: '已存在进行中的任务,需要取消进行中的任务吗？' }))) return
  await apiRequest('cancelLastShare', { id })
  toast('取消成功！请重新分享')
}

/**
 * The id of the share or archive that a request has created, or undefined when there is none.
 * If an earlier share is in the way, staff who are still there are offered to cancel it; they then start their action
 * again themselves. If it is `same`, the caller's own share of the same content, that one is given once more.
 */
export async function createdId(request: Promise<ApiResult<{ id: Id } | Id>>, same?: Id): Promise<Id | undefined> {
  const page = topPage()
  const answer = await request
  if (hasCode(answer, TASK_RUNNING)) {
    const id = firstText(asRecord(parseJson(answer.msg)).id)
    if (sameId(id, same)) return same
    return void (topPage() === page && (await offerToCancel(id)))
  }
  const id = typeof answer.data === 'object' ? answer.data?.id : answer.data
  return id || void toast('操作失败，请重试')
}
