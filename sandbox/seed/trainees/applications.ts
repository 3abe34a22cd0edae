/*
 * Seeds thirty applications to watch a column, with the gaps and states that a reviewer's list has
 * to cope with. Everything follows from the position in the name list, so moving a name changes
 * its id, status and age.
 */
import type { AuditStatus } from '@/api/types/student'
import { defineTable } from '../../core/state'
import { accounts } from '../account/users'
import { minutesAgo } from '../time'
import type { Student } from './students'

/** Somebody's application to watch a column. */
export interface Application extends Pick<Student, 'id' | 'column_id' | 'period_id' | 'user_id' | 'guest'> {
  service_id: number
  name: string
  phone: string
  audit_status: AuditStatus
  created_time: string
}

const APPLICANTS =
  `严桂英 华建平 金凤仙 魏长春 陶淑芬 姜海涛 戚小妹 谢荣生 邹丽华 喻国庆 柏玉兰 窦文斌 章秀云 苏明德 潘巧珍
  葛永福 范惠芳 彭大年 鲁爱莲 韦金荣 马冬英 苗正清 方月琴 俞根发 任宝珠 柳成林 鲍红梅 史建中 费云仙 薛庆丰`.split(/\s+/)

/**
 * Gives 24 pending, 4 approved and 2 rejected. Position 4 is the first with neither name nor
 * phone, since 4 % 3 is 1 and 4 % 5 is 4.
 */
const statusAt = (at: number): AuditStatus => (at < 24 ? 'pending' : at < 28 ? 'approved' : 'rejected')

export const applications = defineTable(() =>
  APPLICANTS.map((guest, at): Application => ({
    id: at + 1,
    guest,
    name: at % 3 === 1 ? '' : guest,
    phone: at % 5 === 4 ? '' : String(13600000001 + at),
    ...(at % 4 === 3 ? { column_id: 2, period_id: 201 } : { column_id: 1, period_id: 102 }),
    service_id: at % 2 ? 41 : accounts.service.id,
    audit_status: statusAt(at),
    created_time: minutesAgo(25 + at * 173),
  })),
)
