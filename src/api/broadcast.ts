import { entry } from './entry'
import type { Id } from './types/common'
import type { LiveRoomCounters, LiveViewerBlockState } from './types/live'

/** Running a live: its stream, audience, moderators, bans and quotes. */
export const broadcastApi = {
  getLiveList: entry({ method: 'get', url: '/api/v1/mp/manager/live/:pharmacy_id', requireAuth: true, loading: true }),

  // Path not confirmed with the server yet.
  createdLive: entry({ method: 'post', url: '/api/v1/mp/manager/live/:pharmacy_id/create', requireAuth: true }),

  // Path not confirmed with the server yet.
  putManagerLive: entry({ method: 'put', url: '/api/v1/mp/manager/live/:pharmacy_id/:id/info', requireAuth: true }),

  openLiveObs: entry({ method: 'put', url: '/api/v1/mp/manager/live/streaming/resume/:id', requireAuth: true }),

  stopLiveObs: entry({ method: 'put', url: '/api/v1/mp/manager/live/streaming/close/:id', requireAuth: true }),

  liveStreamingWatchCount: entry<{ pharmacy_id: Id; id: Id }, LiveRoomCounters>({
    method: 'get',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/watch/:id/count',
    requireAuth: true,
  }),

  liveStreamingRoomUsers: entry({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/:live_id/user',
    requireAuth: true,
  }),

  liveStreamingLiveManagers: entry({
    method: 'get',
    url: '/api/v1/mp/manager/live/live_manager/:live_id',
    requireAuth: true,
  }),

  deleteLiveStreamingLiveManager: entry({
    method: 'delete',
    url: '/api/v1/mp/manager/live/live_manager/:id',
    requireAuth: true,
  }),

  liveStreamingBlackCheck: entry({
    method: 'get',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id',
    requireAuth: true,
  }),

  checkLiveStreamingBlack: entry<{ pharmacy_id: Id; id: Id; period_id?: Id; union_id?: string }, LiveViewerBlockState>({
    method: 'get',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id/check',
    requireAuth: true,
  }),

  liveStreamingBlackOp: entry({
    method: 'post',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id',
    requireAuth: true,
  }),

  liveStreamingBlackOpPut: entry({
    method: 'put',
    url: '/api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  setBlackUser: entry({ method: 'post', url: '/api/v1/mp/manager/live/black_user', requireAuth: true }),

  postLivePinComment: entry({ method: 'post', url: '/api/v1/mp/manager/live/pin_comment/:id', requireAuth: true }),

  deleteLivePinComment: entry({ method: 'delete', url: '/api/v1/mp/manager/live/pin_comment/:id', requireAuth: true }),

  postCheckinLiveStreaming: entry({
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
