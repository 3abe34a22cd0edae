import type { ApiResult, Id } from '@/api/types/common'
import type { LabelRecord } from '@/api/types/label'
import { tryRequest } from '@/common/request'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { failureText, hasCode } from '@/utils/failure'
import { idsQuery } from '@/utils/url'
import { TraineePath } from '../paths'

/** The server may refuse a change in an answer with a success status, so the body's code decides. */
function report(answer: ApiResult | undefined, doneText: string) {
  const done = hasCode(answer, 200)
  if (answer) toast(done ? doneText : failureText(answer, '操作失败'))
  return done
}

/** Gives the new tag's id; nothing after a failure. */
export async function createTag(title: string) {
  const answer = await tryRequest('createLabel', { title })
  if (answer && !answer.data?.id) toast('操作失败')
  return answer?.data?.id
}

export const renameTag = async (id: Id, title: string) =>
  report(await tryRequest('updateLabel', { id, title }), '更改成功')

export const deleteTags = async (tags: readonly LabelRecord[]) =>
  report(await tryRequest('deleteLabel', { _url: idsQuery(tags.map(({ id }) => id)) }), '删除成功')

export async function addMembers(label_id: Id, members: readonly { id: Id }[]) {
  const student_ids = members.map(({ id }) => id)
  return report(await tryRequest('addStudentToLabel', { label_id, student_ids }), '添加成功')
}

export async function removeMembers(id: Id, members: readonly { id: Id }[]) {
  const ids = members.map((member) => member.id)
  return report(await tryRequest('removeStudentFromLabel', { id, _url: idsQuery(ids, 'student_ids') }), '移出成功')
}

export const openMemberPicker = (id: Id, nikeName = '') =>
  toPath(TraineePath.recipients, { id, nikeName, type: 'addMember' })

/** The name as it is saved; for a blank one, "" and a hint. */
export function checkedTagName(name: string) {
  if (!name.trim()) toast('请输入标签名称')
  return name.trim()
}
