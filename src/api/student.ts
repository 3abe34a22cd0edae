import { entry, signed } from './entry'
import type { SharerBinding } from './types/auth'
import type { Id, PageParams } from './types/common'
import type {
  AuditQuery,
  AuditStatus,
  ClassHistoryRecord,
  CustomerLink,
  StudentAuditRecord,
  StudentBlock,
  StudentChanges,
  StudentColumns,
  StudentFilter,
  StudentRecord,
} from './types/student'

/** Students: their records, bindings, review and hand-over. */
export const studentApi = {
  getStudentList: signed<PageParams & StudentFilter, StudentRecord[]>('get /api/v1/mp/manager/student'),

  getStudentDetail: entry<{ id: Id }, StudentRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/student/:id',
    isAuth: true,
  }),

  // Path not confirmed with the server yet.
  getStudentDetailInfo: signed('get /api/v1/mp/manager/student/:id/detail'),

  getStudentAppDetails: signed<{ union_id: string; column_id?: Id }, StudentColumns>(
    'get /api/v1/mp/manager/student/app',
  ),

  createStudent: signed<{ phone: string; name: string; column_id: Id }, Id>('post /api/v1/mp/manager/student'),

  modifyStudentInfo: signed<StudentChanges>('put /api/v1/mp/manager/student/info/:id'),

  postStudentComplete: signed<{ id: Id; phone: string }>('post /api/v1/mp/manager/student/complete/:id'),

  setStudentUserId: signed<{ id: Id }, CustomerLink>('post /api/v1/mp/manager/student/viper/:id'),

  bindUserWX: entry<{ id: Id }>({ method: 'post', url: '/api/v1/mp/manager/student/bind/:id', isAuth: true }),

  bindWechatUser: signed<SharerBinding>('post /api/v1/mp/manager/student/bind_wechat_user'),

  changeStudentManager: signed<{ id: Id; cs_id: Id }>('put /api/v1/mp/manager/student/:id'),

  changePeriod: signed<{ id: Id; period_id: Id; pharmacy_id: Id }>('put /api/v1/mp/manager/student/period/:id'),

  // Path not confirmed with the server yet.
  handoverStudent: signed('post /api/v1/mp/manager/student/handover'),

  addBlackUser: signed<StudentBlock>('post /api/v1/mp/manager/student/block/:student_id'),

  delBlackUser: signed<StudentBlock>('delete /api/v1/mp/manager/student/block/:student_id'),

  studentAuditList: signed<AuditQuery, StudentAuditRecord[]>('get /api/v1/mp/manager/student/audit'),

  editStudentAudit: signed<{ id: Id; audit_status: AuditStatus; pharmacy_id: Id }>(
    'post /api/v1/mp/manager/student/audit/:id',
  ),

  showRecords: signed<PageParams & { id: Id; column_id?: Id }, ClassHistoryRecord[]>(
    'get /api/v1/mp/manager/student/:id/live_data',
  ),

  // Path not confirmed with the server yet.
  getStudentClassList: signed('get /api/v1/mp/manager/student/:id/class'),

  // Path not confirmed with the server yet.
  getStudentWatchRecord: signed('get /api/v1/mp/manager/student/:id/watch_record'),

  // Path not confirmed with the server yet.
  getStudentOrderLog: signed('get /api/v1/mp/manager/student/:id/order_log'),
}
