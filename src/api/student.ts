import { entry } from './entry'
import type { SharerBinding } from './types/auth'
import type { Id } from './types/common'
import type { StudentColumns } from './types/course'

/** Students: their records, bindings, review and hand-over. */
export const studentApi = {
  getStudentList: entry({ method: 'get', url: '/api/v1/mp/manager/student', requireAuth: true }),

  getStudentDetail: entry({ method: 'get', url: '/api/v1/mp/manager/student/:id', isAuth: true }),

  // Path not confirmed with the server yet.
  getStudentDetailInfo: entry({ method: 'get', url: '/api/v1/mp/manager/student/:id/detail', requireAuth: true }),

  getStudentAppDetails: entry<{ union_id: string }, StudentColumns>({
    method: 'get',
    url: '/api/v1/mp/manager/student/app',
    requireAuth: true,
  }),

  createStudent: entry({ method: 'post', url: '/api/v1/mp/manager/student', requireAuth: true }),

  modifyStudentInfo: entry({ method: 'put', url: '/api/v1/mp/manager/student/info/:id', requireAuth: true }),

  postStudentComplete: entry({ method: 'post', url: '/api/v1/mp/manager/student/complete/:id', requireAuth: true }),

  setStudentUserId: entry({ method: 'post', url: '/api/v1/mp/manager/student/viper/:id', requireAuth: true }),

  bindUserWX: entry<{ id: Id }>({ method: 'post', url: '/api/v1/mp/manager/student/bind/:id', isAuth: true }),

  bindWechatUser: entry<SharerBinding>({
    method: 'post',
    url: '/api/v1/mp/manager/student/bind_wechat_user',
    requireAuth: true,
  }),

  changeStudentManager: entry({ method: 'put', url: '/api/v1/mp/manager/student/:id', requireAuth: true }),

  changePeriod: entry({ method: 'put', url: '/api/v1/mp/manager/student/period/:id', requireAuth: true }),

  // Path not confirmed with the server yet.
  handoverStudent: entry({ method: 'post', url: '/api/v1/mp/manager/student/handover', requireAuth: true }),

  addBlackUser: entry({ method: 'post', url: '/api/v1/mp/manager/student/block/:student_id', requireAuth: true }),

  delBlackUser: entry({ method: 'delete', url: '/api/v1/mp/manager/student/block/:student_id', requireAuth: true }),

  studentAuditList: entry({ method: 'get', url: '/api/v1/mp/manager/student/audit', requireAuth: true }),

  editStudentAudit: entry({ method: 'post', url: '/api/v1/mp/manager/student/audit/:id', requireAuth: true }),

  showRecords: entry({ method: 'get', url: '/api/v1/mp/manager/student/:id/live_data', requireAuth: true }),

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
