import { entry } from './entry'
import type { Id, PageParams } from './types/common'
import type { LiveRoomCounters, LiveViewerBlockState } from './types/live'
import type { LiveBan, LiveBanType, LivePinnedComment, LiveUserSearch } from './types/liveAudience'
import type { PharmacyLiveRecord } from './types/liveCentre'

/** Running a live: its stream, audience, moderators, bans and quotes. */
export const broadcastApi = {
  getLiveList: entry<
    PageParams & { pharmacy_id: Id; search?: string; column_id?: Id; is_live?: boolean },
    PharmacyLiveRecord[]
  >({ method: 'get', url: '/api/v1/mp/manager/live/:pharmacy_id', requireAuth: true, loading: true }),

  // Path not confirmed with the server yet.
  createdLive: entry({ method: 'post', url: '/api/v1/mp/manager/live/:pharmacy_id/create', requireAuth: true }),

  // Path not confirmed with the server yet.
  putManagerLive: entry({ method: 'put', url: '/api/v1/mp/manager/live/:pharmacy_id/:id/info', requireAuth: true }),

  openLiveObs: entry<{ id: Id; room_id: string }>({
    method: 'put',
    url: '/api/v1/mp/manager/live/streaming/resume/:id',
    requireAuth: true,
  }),

  stopLiveObs: entry<{ id: Id; room_id?: string }>({
    method: 'put',
    url: '/api/v1/mp/manager/live/streaming/close/:id',
    requireAuth: true,
  }),

  liveStreamingWatchCount: entry<{ pharmacy_id: Id; id: Id }, LiveRoomCounters>({
    method: 'get',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/watch/:id/count',
    requireAuth: true,
  }),

  liveStreamingRoomUsers: entry<LiveUserSearch & PageParams & { pharmacy_id: Id; live_id: Id }>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/:live_id/user',
    requireAuth: true,
  }),

  liveStreamingLiveManagers: entry<LiveUserSearch & PageParams & { live_id: Id }>({
    method: 'get',
    url: '/api/v1/mp/manager/live/live_manager/:live_id',
    requireAuth: true,
  }),

  deleteLiveStreamingLiveManager: entry<{ id: Id }>({
    method: 'delete',
    url: '/api/v1/mp/manager/live/live_manager/:id',
    requireAuth: true,
  }),

  liveStreamingBlackCheck: entry<LiveUserSearch & { pharmacy_id: Id; id: Id; type: LiveBanType }>({
    method: 'get',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id',
    requireAuth: true,
  }),

  checkLiveStreamingBlack: entry<{ pharmacy_id: Id; id: Id; period_id?: Id; union_id?: string }, LiveViewerBlockState>({
    method: 'get',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id/check',
    requireAuth: true,
  }),

  liveStreamingBlackOp: entry<LiveBan>({
    method: 'post',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id',
    requireAuth: true,
  }),

  liveStreamingBlackOpPut: entry<LiveBan>({
    method: 'put',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  setBlackUser: entry({ method: 'post', url: '/api/v1/mp/manager/live/black_user', requireAuth: true }),

  postLivePinComment: entry<LivePinnedComment & { id: Id }>({
    method: 'post',
    url: '/api/v1/mp/manager/live/pin_comment/:id',
    requireAuth: true,
  }),

  deleteLivePinComment: entry<{ id: Id }>({
    method: 'delete',
    url: '/api/v1/mp/manager/live/pin_comment/:id',
    requireAuth: true,
  }),

  postCheckinLiveStreaming: entry<{ id: Id; room_id: string }>({
    method: 'post',
    url: '/api/v1/mp/manager/live/check_in/:id/start',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  getLiveLiveQuoteSet: entry({
    method: 'get',
    url: '/api/v1/mp/manager/live/live_quote/quote_set/list',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  postLiveLiveQuote: entry({ method: 'post', url: '/api/v1/mp/manager/live/live_quote', requireAuth: true }),

  // Path not confirmed with the server yet.
  putLiveLiveQuote: entry({ method: 'put', url: '/api/v1/mp/manager/live/live_quote/:id', requireAuth: true }),
}
