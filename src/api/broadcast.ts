import { signed } from './entry'
import type { Id, PageParams } from './types/common'
import type { LiveRoomCounters, LiveViewerBlockState } from './types/live'
import type { LiveBan, LiveBanType, LivePinnedComment, LiveUserSearch } from './types/liveAudience'
import type { PharmacyLiveRecord } from './types/liveCentre'

/** Running a live: its stream, audience, moderators, bans and quotes. */
export const broadcastApi = {
  getLiveList: signed<
    PageParams & { pharmacy_id: Id; search?: string; column_id?: Id; is_live?: boolean },
    PharmacyLiveRecord[]
  >('get /api/v1/mp/manager/live/:pharmacy_id', { loading: true }),

  // Path not confirmed with the server yet.
  createdLive: signed('post /api/v1/mp/manager/live/:pharmacy_id/create'),

  // Path not confirmed with the server yet.
  putManagerLive: signed('put /api/v1/mp/manager/live/:pharmacy_id/:id/info'),

  openLiveObs: signed<{ id: Id; room_id: string }>('put /api/v1/mp/manager/live/streaming/resume/:id'),

  stopLiveObs: signed<{ id: Id; room_id?: string }>('put /api/v1/mp/manager/live/streaming/close/:id'),

  liveStreamingWatchCount: signed<{ pharmacy_id: Id; id: Id }, LiveRoomCounters>(
    'get /api/v1/mp/manager/live/streaming/:pharmacy_id/watch/:id/count',
  ),

  liveStreamingRoomUsers: signed<LiveUserSearch & PageParams & { pharmacy_id: Id; live_id: Id }>(
    'get /api/v1/mp/manager/live/:pharmacy_id/:live_id/user',
  ),

  liveStreamingLiveManagers: signed<LiveUserSearch & PageParams & { live_id: Id }>(
    'get /api/v1/mp/manager/live/live_manager/:live_id',
  ),

  deleteLiveStreamingLiveManager: signed<{ id: Id }>('delete /api/v1/mp/manager/live/live_manager/:id'),

  liveStreamingBlackCheck: signed<LiveUserSearch & { pharmacy_id: Id; id: Id; type: LiveBanType }>(
    'get /api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id',
  ),

  checkLiveStreamingBlack: signed<{ pharmacy_id: Id; id: Id; period_id?: Id; union_id?: string }, LiveViewerBlockState>(
    'get /api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id/check',
  ),

  liveStreamingBlackOp: signed<LiveBan>('post /api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id'),

  liveStreamingBlackOpPut: signed<LiveBan>('put /api/v1/mp/manager/live/streaming/:pharmacy_id/black/:id'),

  // Path not confirmed with the server yet.
  setBlackUser: signed('post /api/v1/mp/manager/live/black_user'),

  postLivePinComment: signed<LivePinnedComment & { id: Id }>('post /api/v1/mp/manager/live/pin_comment/:id'),

  deleteLivePinComment: signed<{ id: Id }>('delete /api/v1/mp/manager/live/pin_comment/:id'),

  postCheckinLiveStreaming: signed<{ id: Id; room_id: string }>('post /api/v1/mp/manager/live/check_in/:id/start'),

  // Path not confirmed with the server yet.
  getLiveLiveQuoteSet: signed('get /api/v1/mp/manager/live/live_quote/quote_set/list'),

  // Path not confirmed with the server yet.
  postLiveLiveQuote: signed('post /api/v1/mp/manager/live/live_quote'),

  // Path not confirmed with the server yet.
  putLiveLiveQuote: signed('put /api/v1/mp/manager/live/live_quote/:id'),
}
