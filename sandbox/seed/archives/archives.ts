import type { ArchiveRecord } from '@/api/types/archive'
import type { HealthQuestion } from '@/api/types/healthQuestion'
import { defineTable } from '../../core/state'
import { DoctorId, doctors } from '../health/doctors'
import { customerSignData, familyMembers, MemberId, memberRecord } from '../health/family'
import { daysAgo } from '../time'
import { accounts, users } from '../account/users'

/** Shared with the customer by the account `service`. */
export const ArchiveId = { shared: 1 } as const

export interface Archive extends Pick<
  ArchiveRecord,
  'code' | 'date_created' | 'opinion' | 'health_json' | 'info_json'
> {
  id: number
  user_id: number
  family_member_id: number
  doctor_id: number
  sharer_id: number
}

const FORM: HealthQuestion[] = [
  { question: '近一个月有哪些不适？', type: 'check', option: ['头晕', '心悸', '失眠', '无'], input: ['头晕', '失眠'] },
  { question: '多久测一次血压？', type: 'radio', option: ['每天', '每周', '很少测'], input: ['每周'] },
  { question: '最近一次测得的血压', type: 'input', option: [], input: '148/92 mmHg' },
]

export const archives = defineTable((): Archive[] => [
  {
    ...{ id: ArchiveId.shared, code: 'DA20260318001', date_created: daysAgo(6) },
    ...{ user_id: accounts.customer.id, family_member_id: MemberId.self },
    ...{ doctor_id: DoctorId.online, sharer_id: accounts.service.id },
    ...{ health_json: customerSignData, info_json: JSON.stringify(FORM) },
    opinion: '血压控制尚未达标。请按时服药，早晚各测一次血压并记录，每日食盐不超过5克，两周后复诊。',
  },
])

export function archiveRecord(archive: Archive): ArchiveRecord {
  const doctor = doctors().get(archive.doctor_id)
  const member = familyMembers().find(archive.family_member_id)
  return {
    ...archive,
    family_member: member && memberRecord(member),
    review_doctor_name: doctor.name,
    hospital: doctor.hospital?.name,
    sharer_name: users().get(archive.sharer_id).nick_name,
  }
}
