import { entry } from './entry'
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
  getStudentList: entry<PageParams & StudentFilter, StudentRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/student',
    requireAuth: true,
  }),

  getStudentDetail: entry<{ id: Id }, StudentRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/student/:id',
    isAuth: true,
  }),

  // Path not confirmed with the server yet.
  getStudentDetailInfo: entry({ method: 'get', url: '/api/v1/mp/manager/student/:id/detail', requireAuth: true }),

  getStudentAppDetails: entry<{ union_id: string; column_id?: Id }, StudentColumns>({
    method: 'get',
    url: '/api/v1/mp/manager/student/app',
    requireAuth: true,
  }),

  createStudent: entry<{ phone: string; name: string; column_id: Id }, Id>({
    method: 'post',
    url: '/api/v1/mp/manager/student',
    requireAuth: true,
  }),

  modifyStudentInfo: entry<StudentChanges>({
    method: 'put',
    url: '/api/v1/mp/manager/student/info/:id',
    requireAuth: true,
  }),

  postStudentComplete: entry<{ id: Id; phone: string }>({
    method: 'post',
    url: '/api/v1/mp/manager/student/complete/:id',
    requireAuth: true,
  }),

  setStudentUserId: entry<{ id: Id }, CustomerLink>({
    method: 'post',
    url: '/api/v1/mp/manager/student/viper/:id',
    requireAuth: true,
  }),

  bindUserWX: entry<{ id: Id }>({ method: 'post', url: '/api/v1/mp/manager/student/bind/:id', isAuth: true }),

  bindWechatUser: entry<SharerBinding>({
    method: 'post',
    url: '/api/v1/mp/manager/student/bind_wechat_user',
    requireAuth: true,
  }),

  changeStudentManager: entry<{ id: Id; cs_id: Id }>({
    method: 'put',
    url: '/api/v1/mp/manager/student/:id',
    requireAuth: true,
  }),

  changePeriod: entry<{ id: Id; period_id: Id; pharmacy_id: Id }>({
    method: 'put',
    url: '/api/v1/mp/manager/student/period/:id',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  handoverStudent: entry({ method: 'post', url: '/api/v1/mp/manager/student/handover', requireAuth: true }),

  addBlackUser: entry<StudentBlock>({
    method: 'post',
    url: '/api/v1/mp/manager/student/block/:student_id',
    requireAuth: true,
  }),

  delBlackUser: entry<StudentBlock>({
    method: 'delete',
    url: '/api/v1/mp/manager/student/block/:student_id',
    requireAuth: true,
  }),

  studentAuditList: entry<AuditQuery, StudentAuditRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/student/audit',
    requireAuth: true,
  }),

  editStudentAudit: entry<{ id: Id; audit_status: AuditStatus; pharmacy_id: Id }>({
    method: 'post',
    url: '/api/v1/mp/manager/student/audit/:id',
    requireAuth: true,
  }),

  showRecords: entry<PageParams & { id: Id; column_id?: Id }, ClassHistoryRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/student/:id/live_data',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  getStudentClassList: entry({ method: 'get', url: '/api/v1/mp/manager/student/:id/class', requireAuth: true }),

  // Path not confirmed with the server yet.
  getStudentWatchRecord: entry({
    method: 'get',
    url: '/api/v1/mp/manager/student/:id/watch_record',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  getStudentOrderLog: entry({ method: 'get', url: '/api/v1/mp/manager/student/:id/order_log', requireAuth: true }),
}
