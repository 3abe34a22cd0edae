import { entry, signed } from './entry'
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
  getWZCategory: signed<PageParams & { pharmacy_id: Id }, (CourseColumn & { name?: string })[]>(
    'get /api/v1/mp/manager/live/:pharmacy_id/column',
  ),

  getColumnPeriod: signed<PageParams & { pharmacy_id: Id }, CourseColumn[]>(
    'get /api/v1/mp/manager/live/:pharmacy_id/column_period',
  ),

  getCampPeriod: signed<{ pharmacy_id: Id; column_id: Id }, CampPeriod[]>(
    'get /api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id',
  ),

  getColumnPeriodById: signed<PageParams & { pharmacy_id: Id; column_id: Id }, CampPeriod[]>(
    'get /api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id',
  ),

  getBindCampPeriod: signed<PeriodParams & { is_live?: boolean }, PeriodLesson[]>(
    'get /api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id/:id/bind_live/mp',
    { loading: true },
  ),

  getLiveBeBind: signed<{ pharmacy_id: Id }, BoundLiveRecord[]>(
    'get /api/v1/mp/manager/live/streaming/:pharmacy_id/bind_live',
    { loading: true },
  ),

  bindLiveToColumn: signed<{ pharmacy_id: Id; column_id: Id; id: Id; live_id: Id }>(
    'post /api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id/:id',
  ),

  getColumPerDetail: entry<{ id: Id; sharer_id?: Id }, EnrolmentDetail>({
    method: 'get',
    url: '/api/v1/mp/manager/live/column_period_enroll/:id',
    reload: true,
  }),

  postColumPer: entry<{ id: Id } & LinkSource>({
    method: 'post',
    url: '/api/v1/mp/manager/live/column_period_enroll/:id',
  }),

  getColumn_period_enroll: signed<SignUpCountParams, SignUpCounts>(
    'get /api/v1/mp/manager/live/:pharmacy_id/column_period_enroll/:id/stat',
  ),

  getEnrolluser: signed<PageParams & { pharmacy_id: Id; id: Id; search: string }, SignUpRecord[]>(
    'get /api/v1/mp/manager/live/:pharmacy_id/column_period_enroll/user/:id',
    { loading: true },
  ),

  sendClassAuth: signed<{ check_red_pack: boolean; live_id: Id; period_id: Id }, { allow?: boolean }>(
    'post /api/v1/mp/manager/live/check_send?check_red_pack=:check_red_pack',
  ),

  QrCodeMapForClass: signed<SceneMapping & ClassWindow & { period_id: Id; live_id?: Id }, { id: Id }>(
    'post /api/v1/mp/manager/live/send',
  ),

  getLiveShareSetting: signed<{ pharmacy_id: Id }, { official_account?: boolean; mp_send_live?: boolean }>(
    'get /api/v1/mp/manager/live/share_setting',
  ),

  getLiveSendTime: signed<{ pharmacy_id: Id; period_id: Id }, SavedClassWindow>(
    'get /api/v1/mp/manager/live/send/time',
  ),

  putLiveSendTime: signed<ClassWindow & { period_id: string; expire_at?: number }>(
    'put /api/v1/mp/manager/live/send/time',
  ),

  liveDocumentEnabled: signed<{ pharmacy_id: Id }, { enabled?: boolean }>(
    'get /api/v1/mp/manager/live/document/enabled',
  ),

  liveDocumentUrlLink: signed<{ url: string }, DocumentLink>('post /api/v1/mp/manager/live/document/url-link'),

  getFeishuLink: signed<SceneMapping & Partial<ClassWindow> & { live_id: Id }, DocumentLink>(
    'post /api/v1/mp/manager/live/document/link/:live_id',
  ),

  getPeriodSata: signed<{ pharmacy_id: Id; live_id: Id; period_id?: Id }, LessonFigures>(
    'get /api/v1/mp/manager/live/:pharmacy_id/:live_id/period_stat',
  ),

  getPeriodSataUser: signed<ParticipantParams, Participant[]>(
    'get /api/v1/mp/manager/live/:pharmacy_id/:id/period_user',
    { loading: true },
  ),

  getPeriodUserCount: signed<{ pharmacy_id: Id; id: Id; period_id?: Id }, { count?: Id; online_count?: Id }>(
    'get /api/v1/mp/manager/live/:pharmacy_id/:id/period_user/count',
  ),

  getPeriodRepeatUser: signed<ParticipantParams, Participant[]>(
    'get /api/v1/mp/manager/live/:pharmacy_id/:id/period_repeat_user',
    { loading: true },
  ),

  campLiveUnjoinUserList: signed<ParticipantParams, Participant[]>(
    'get /api/v1/mp/manager/live/:pharmacy_id/:id/period_user/unjoin',
  ),

  statisticsNewCampParticipants: signed<PeriodParams, NewTraineeCounts>(
    'get /api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id/:id/student_increase_count',
  ),
}
