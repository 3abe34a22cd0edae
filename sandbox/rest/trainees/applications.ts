/*
 * Lets staff list the applications of trainees and decide on them. Both handlers first check that
 * the user works for the pharmacy concerned. The list is narrowed by pharmacy and status,
 * searched, sorted with the newest first and then paged. An approval also passes the application
 * on to admitApplicant.
 */
import type { AuditSearchField, StudentAuditRecord } from '@/api/types/student'
import { sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { columns, periods } from '../../seed/courses/courses'
import { applications, type Application } from '../../seed/trainees/applications'
import { colleagues } from '../../seed/trainees/colleagues'
import { pharmacyIdOf, wechatOf } from '../../seed/trainees/students'
import { admitApplicant } from '../courses/enrolment'

function auditRecord(application: Application): StudentAuditRecord {
  const { id, name, phone, audit_status, created_time } = application
  const { nickname, avatar, wechat_user_id } = wechatOf(application)
  return {
    id,
    nickname,
    head_img_url: avatar,
    wechat_user_id,
    audit_status,
    created_time,
    name,
    student_name: name,
    phone_number: phone,
    column_name: columns().get(application.column_id).title,
    period_name: periods().find(application.period_id)?.name,
    customer_name: colleagues().find(application.service_id)?.name,
  }
}

/**
 * Goes through auditRecord so that a search compares the names staff see in the list, not the ids
 * stored in the application. The manager is added here, as the record does not show one.
 */
function searchedValues(application: Application, field: AuditSearchField) {
  const { wechat_user_id, nickname, name, column_name, period_name, customer_name } = auditRecord(application)
  const values = {
    wechat_user_id,
    nickname,
    name,
    phone: application.phone,
    column: column_name,
    period: period_name,
    customer_service: customer_name,
    manager: colleagues().find(application.service_id)?.manager,
  }
  // The result is a list in both cases, so the caller can spread it into matches. 'phone' gives
  // just the number, 'all' gives the eight values.
  return field === 'all' ? Object.values(values) : [values[field]]
}

on('studentAuditList', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  const found = applications()
    .rows.filter((row) => sameId(pharmacyIdOf(row), params.pharmacy_id) && row.audit_status === params.audit_status)
    .filter((row) => matches(params.search, ...searchedValues(row, params.search_field)))
    .sort((a, b) => b.created_time.localeCompare(a.created_time))
  return paged(found.map(auditRecord), params)
})

on('editStudentAudit', ({ params, user }) => {
  const application = applications().get(params.id)
  requireStaffOf(user, pharmacyIdOf(application))
  // Only a decision is accepted, and it is checked before the status is written, so an unknown
  // value leaves the application as it was.
  if (!['approved', 'rejected'].includes(params.audit_status)) refuse('审核状态不正确')
  application.audit_status = params.audit_status
  if (params.audit_status === 'approved') admitApplicant(application)
})
