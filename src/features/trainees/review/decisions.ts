/*
 * Builds the wording and target status of a decision on an application, for a first verdict or for
 * its reversal, without sending anything.
 */
import type { AuditStatus, StudentAuditRecord } from '@/api/types/student'
import { firstText } from '@/utils/loose'

export type Verdict = Exclude<AuditStatus, 'pending'>

export interface Decision {
  status: Verdict
  title: string
  content: string
  doneText: string
}

const WORDS = { approved: '通过', rejected: '拒绝' }

const quotedName = ({ student_name, nickname }: StudentAuditRecord) => `"${firstText(student_name, nickname)}"`

export function firstDecision(application: StudentAuditRecord, status: Verdict): Decision {
  // For "approved" the title is "确认通过" and the message afterwards "已通过".
  const word = WORDS[status]
  const content = `确定要${word}学员${quotedName(application)}的观看申请吗？`
  return { status, title: `确认${word}`, content, doneText: `已${word}` }
}

/** "重审" reverses the earlier decision. */
export function secondDecision(application: StudentAuditRecord): Decision {
  // Any status other than "approved", a missing one included, turns into "approved".
  const status = application.status === 'approved' ? 'rejected' : 'approved'
  const content = `确定要将学员${quotedName(application)}重审为${WORDS[status]}吗？`
  return { status, title: '确认重审', content, doneText: `已重审为${WORDS[status]}` }
}
