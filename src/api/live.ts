import { entry, signed } from './entry'
import type { Id, NoParams } from './types/common'
import type { EnrolledLesson } from './types/course'
import type {
  CourseAnswerResult,
  CourseAnswers,
  CourseQuizDetail,
  CourseVideoRecord,
  WatchedCourse,
  WatchProgress,
} from './types/courseRoom'
import type { BindingAnswer, LeadInLesson, LinkSource } from './types/enrolment'
import type { LiveRoomInfo, LiveSharerBinding, LiveWatchReport } from './types/live'
import type { LiveLikeCount, LivePinnedComment } from './types/liveAudience'
import type { BoundLiveRecord, FoundUser, LiveListParams } from './types/liveCentre'
import type { ShareTableInfo } from './types/share'

/** Watching a live or a lesson: the room, access, likes, progress, quizzes and offers. */
export const liveApi = {
  getLiveInfo: entry<WatchedCourse & LinkSource, LiveRoomInfo & CourseVideoRecord & LeadInLesson>({
    method: 'get',
    url: '/api/v1/mp/manager/live/info/:id',
    isAuth: true,
    reload: true,
  }),

  getBindLiveInfo: entry<{ id: Id; system?: string; sharer_id?: Id }, LiveRoomInfo>({
    method: 'get',
    url: '/api/v1/mp/manager/live/info/bind_live/:id',
    isAuth: true,
    reload: true,
  }),

  getOnLineInfo: entry<{ pharmacy_id: Id; id: Id }, LiveRoomInfo>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/:id',
    isAuth: true,
  }),

  appStartList: signed<NoParams, unknown[]>('get /api/v1/mp/manager/live/start_list'),

  appStudentLiveList: signed<LiveListParams, (EnrolledLesson & BoundLiveRecord)[]>(
    'get /api/v1/mp/manager/live/student_live_list',
    { loading: true },
  ),

  // Path not confirmed with the server yet.
  appCustomerLiveList: entry({ method: 'get', url: '/api/v1/mp/user/customer_live_list' }),

  getLiveRole: entry<LiveSharerBinding, BindingAnswer>({
    method: 'get',
    url: '/api/v1/mp/manager/live/bind_viper',
    isAuth: true,
    reload: true,
  }),

  postLiveAccess: entry<NoParams>({ method: 'post', url: '/api/v1/mp/manager/live/access', isAuth: true }),

  setLivepassword: entry<NoParams>({ method: 'post', url: '/api/v1/mp/manager/live/password', isAuth: true }),

  getEncryptUser: entry<{ phone: string; live_id: Id }, FoundUser[] | FoundUser>({
    method: 'get',
    url: '/api/v1/mp/manager/live/encrypt_user',
  }),

  addLiveShare: signed('post /api/v1/mp/manager/live/:pharmacy_id/:id/share'),

  getLivePinComment: entry<{ id: Id }, LivePinnedComment>({
    method: 'get',
    url: '/api/v1/mp/manager/live/pin_comment/:id',
    isAuth: true,
  }),

  getLiveLikeCount: entry<{ id: Id }, LiveLikeCount>({
    method: 'get',
    url: '/api/v1/mp/manager/live/like_count/:id',
    isAuth: true,
  }),

  postLiveLike: entry<{ live_id: Id; count: number }, LiveLikeCount>({
    method: 'post',
    url: '/api/v1/mp/manager/live/like',
    isAuth: true,
  }),

  postCheckinUserLive: signed<{ id: Id }>('post /api/v1/mp/manager/live/check_in/:id'),

  progressLive: entry<WatchedCourse, WatchProgress>({
    method: 'get',
    url: '/api/v1/mp/manager/live/progress/:id',
    isAuth: true,
  }),

  periodicdLive: entry<LiveWatchReport>({ method: 'post', url: '/api/v1/mp/manager/live/periodic', isAuth: true }),

  getLiveQuestionDetail: entry<WatchedCourse, CourseQuizDetail>({
    method: 'get',
    url: '/api/v1/mp/manager/live/question/exam/:id/mp',
    isAuth: true,
  }),

  postAnswer: entry<CourseAnswers, CourseAnswerResult>({
    method: 'post',
    url: '/api/v1/mp/manager/live/question/submit/:live_id',
    isAuth: true,
  }),

  getLiveQuote: signed<{ quote_id: Id; live_id: Id }, ShareTableInfo>(
    'get /api/v1/mp/manager/live/generate_health_table/:quote_id',
  ),

  getLiveQuoteDetail: signed<{ quote_id: Id }, { has_rx?: boolean; make_recipe?: boolean; medicine_set_id?: Id }>(
    'get /api/v1/mp/manager/live/quote/:quote_id',
  ),

  getQuoteOnLive: signed<{ id: Id; quote_id: Id }, number>('get /api/v1/mp/manager/live/quote_set/:id/:quote_id'),
}
