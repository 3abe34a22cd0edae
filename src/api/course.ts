import { entry } from './entry'
import type { Id, PageParams } from './types/common'
import type {
  CampPeriod,
  CourseColumn,
  PeriodLesson,
  ClassWindow,
  DocumentLink,
  NewTraineeCounts,
  PeriodParams,
  SavedClassWindow,
} from './types/course'
import type {
  LessonFigures,
  Participant,
  ParticipantParams,
  SignUpCountParams,
  SignUpCounts,
  SignUpRecord,
} from './types/courseStatistics'
import type { EnrolmentDetail, LinkSource } from './types/enrolment'
import type { SceneMapping } from './types/links'
import type { BoundLiveRecord } from './types/liveCentre'

/** Columns and camp periods: their lessons, enrolment, sending and attendance. */
export const courseApi = {
  getWZCategory: entry<PageParams & { pharmacy_id: Id }, (CourseColumn & { name?: string })[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column',
    requireAuth: true,
  }),

  getColumnPeriod: entry<PageParams & { pharmacy_id: Id }, CourseColumn[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column_period',
    requireAuth: true,
  }),

  getCampPeriod: entry<{ pharmacy_id: Id; column_id: Id }, CampPeriod[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id',
    requireAuth: true,
  }),

  getColumnPeriodById: entry<PageParams & { pharmacy_id: Id; column_id: Id }, CampPeriod[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id',
    requireAuth: true,
  }),

  getBindCampPeriod: entry<PeriodParams & { is_live?: boolean }, PeriodLesson[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id/:id/bind_live/mp',
    requireAuth: true,
    loading: true,
  }),

  getLiveBeBind: entry<{ pharmacy_id: Id }, BoundLiveRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/bind_live',
    requireAuth: true,
    loading: true,
  }),

  bindLiveToColumn: entry<{ pharmacy_id: Id; column_id: Id; id: Id; live_id: Id }>({
    method: 'post',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id/:id',
    requireAuth: true,
  }),

  getColumPerDetail: entry<{ id: Id; sharer_id?: Id }, EnrolmentDetail>({
    method: 'get',
    url: '/api/v1/mp/manager/live/column_period_enroll/:id',
    reload: true,
  }),

  postColumPer: entry<{ id: Id } & LinkSource>({
    method: 'post',
    url: '/api/v1/mp/manager/live/column_period_enroll/:id',
  }),

  getColumn_period_enroll: entry<SignUpCountParams, SignUpCounts>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column_period_enroll/:id/stat',
    requireAuth: true,
  }),

  getEnrolluser: entry<PageParams & { pharmacy_id: Id; id: Id; search: string }, SignUpRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column_period_enroll/user/:id',
    requireAuth: true,
    loading: true,
  }),

  sendClassAuth: entry<{ check_red_pack: boolean; live_id: Id; period_id: Id }, { allow?: boolean }>({
    method: 'post',
    url: '/api/v1/mp/manager/live/check_send?check_red_pack=:check_red_pack',
    requireAuth: true,
  }),

  QrCodeMapForClass: entry<SceneMapping & ClassWindow & { period_id: Id; live_id?: Id }, { id: Id }>({
    method: 'post',
    url: '/api/v1/mp/manager/live/send',
    requireAuth: true,
  }),

  getLiveShareSetting: entry<{ pharmacy_id: Id }, { official_account?: boolean; mp_send_live?: boolean }>({
    method: 'get',
    url: '/api/v1/mp/manager/live/share_setting',
    requireAuth: true,
  }),

  getLiveSendTime: entry<{ pharmacy_id: Id; period_id: Id }, SavedClassWindow>({
    method: 'get',
    url: '/api/v1/mp/manager/live/send/time',
    requireAuth: true,
  }),

  putLiveSendTime: entry<ClassWindow & { period_id: string; expire_at?: number }>({
    method: 'put',
    url: '/api/v1/mp/manager/live/send/time',
    requireAuth: true,
  }),

  liveDocumentEnabled: entry<{ pharmacy_id: Id }, { enabled?: boolean }>({
    method: 'get',
    url: '/api/v1/mp/manager/live/document/enabled',
    requireAuth: true,
  }),

  liveDocumentUrlLink: entry<{ url: string }, DocumentLink>({
    method: 'post',
    url: '/api/v1/mp/manager/live/document/url-link',
    requireAuth: true,
  }),

  getFeishuLink: entry<SceneMapping & Partial<ClassWindow> & { live_id: Id }, DocumentLink>({
    method: 'post',
    url: '/api/v1/mp/manager/live/document/link/:live_id',
    requireAuth: true,
  }),

  getPeriodSata: entry<{ pharmacy_id: Id; live_id: Id; period_id?: Id }, LessonFigures>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/:live_id/period_stat',
    requireAuth: true,
  }),

  getPeriodSataUser: entry<ParticipantParams, Participant[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/:id/period_user',
    requireAuth: true,
    loading: true,
  }),

  getPeriodUserCount: entry<{ pharmacy_id: Id; id: Id; period_id?: Id }, { count?: Id; online_count?: Id }>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/:id/period_user/count',
    requireAuth: true,
  }),

  getPeriodRepeatUser: entry<ParticipantParams, Participant[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/:id/period_repeat_user',
    requireAuth: true,
    loading: true,
  }),

  campLiveUnjoinUserList: entry<ParticipantParams, Participant[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/:id/period_user/unjoin',
    requireAuth: true,
  }),

  statisticsNewCampParticipants: entry<PeriodParams, NewTraineeCounts>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id/:id/student_increase_count',
    requireAuth: true,
  }),
}
