import type { Id } from '@/api/types/common'
import type { LabelRecord } from '@/api/types/label'
import type { StudentRecord } from '@/api/types/student'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { asList, asText, isRecord, parseJson } from '@/utils/loose'
import { TraineePath } from '../paths'
import { orDash } from '../record/texts'

const RECIPIENT_FIELDS = ['id', 'avatar', 'nickname', 'wechat_user_id', 'union_id'] as const
type GroupSendRecipient = Pick<StudentRecord, (typeof RECIPIENT_FIELDS)[number]>

const NAMES_IN_BAR = 6

/** The tags that the app itself has just put into the group-send page's query. */
let handedLabelIds: Id[] = []

/** Each trainee once, in the place of the first tag that holds them. */
export function membersOfTags(tags: readonly LabelRecord[]): GroupSendRecipient[] {
  const members = new Map(tags.flatMap(({ students }) => asList(students).map((member) => [String(member.id), member])))
  return [...members.values()].map(({ name, ...member }) => ({ ...member, nickname: name }))
}

export function openGroupSend(recipients: readonly GroupSendRecipient[], labelIds?: Id[]) {
  storage.set('group_send_students', JSON.stringify(recipients, [...RECIPIENT_FIELDS]))
  handedLabelIds = labelIds ?? []
  return toPath(TraineePath.groupSend, { labelIds })
}

/** A link could name tags whose members the page does not show, so only those handed over by `openGroupSend` count. */
export function takeLabelIds(inQuery?: string) {
  const handed = handedLabelIds
  handedLabelIds = []
  return JSON.stringify(handed) === inQuery ? handed : []
}

export function storedRecipients() {
  const stored = storage.get('group_send_students')
  return asList(parseJson(stored) ?? stored)
    .filter(isRecord)
    .map(({ avatar, nickname, wechat_user_id, union_id }) => ({
      avatar: asText(avatar),
      name: orDash(nickname, wechat_user_id),
      union_id: asText(union_id),
    }))
}

export function namesText(recipients: readonly { name: string }[]) {
  const names = recipients.slice(0, NAMES_IN_BAR).map(({ name }) => name)
  return names.join(',') + (recipients.length > NAMES_IN_BAR ? '...' : '')
}
