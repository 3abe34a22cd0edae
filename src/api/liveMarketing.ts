import { entry } from './entry'
import type { Id, PageParams } from './types/common'
import type {
  LiveCoupon,
  LiveCouponClaim,
  LiveLottery,
  LiveRedPacket,
  LiveRedPacketResult,
  LuckRankRow,
  OngoingMarketing,
} from './types/liveMarketing'
import type { RedPacketWithdrawTicket } from './types/withdrawal'

/** Marketing activities, lotteries, red packets and coupons of a live. */
export const liveMarketingApi = {
  getMarketingOngoing: entry<{ live_id: Id }, OngoingMarketing>({
    method: 'get',
    url: '/api/v1/mall/user/marketing/ongoing',
    isAuth: true,
  }),

  getMarketingActivityList: entry<{ pharmacy_id: Id }>({
    method: 'get',
    url: '/api/v1/mall/user/marketing/activity',
    isAuth: true,
    loading: true,
  }),

  getMarketingActivityDetail: entry<{ id: Id; live_id: Id }>({
    method: 'get',
    url: '/api/v1/mall/user/marketing/activity/:id',
    isAuth: true,
    loading: true,
  }),

  postMarketingActivityDraw: entry<{ id: Id; live_id: Id }>({
    method: 'post',
    url: '/api/v1/mall/marketing/activity/:id/draw',
    isAuth: true,
    loading: true,
  }),

  postMarketingActivityDrawEnd: entry({
    method: 'post',
    url: '/api/v1/mall/marketing/activity/:id/draw/end',
    isAuth: true,
    loading: true,
  }),

  postMarketingActivityUserDraw: entry<{ id: Id; live_id: Id }>({
    method: 'post',
    url: '/api/v1/mall/user/marketing/activity/:id/draw',
    isAuth: true,
  }),

  getMarketingActivityRecords: entry<{ id: Id; live_id: Id }>({
    method: 'get',
    url: '/api/v1/mall/user/marketing/activity/:id/records',
    isAuth: true,
    loading: true,
  }),

  getMarketingUserPrizes: entry<{ live_id: Id }>({
    method: 'get',
    url: '/api/v1/mall/user/marketing/prizes',
    isAuth: true,
    loading: true,
  }),

  postMarketingRecordClaim: entry<{ id: Id }>({
    method: 'post',
    url: '/api/v1/mall/user/marketing/record/:id/claim',
    isAuth: true,
    loading: true,
  }),

  getLiveLottery: entry<{ live_id: Id }, LiveLottery[]>({
    method: 'get',
    url: '/api/v1/mall/live/lottery',
    isAuth: true,
  }),

  getLiveLotteryDetail: entry<{ live_id: Id; activity_id: Id }, LiveLottery>({
    method: 'get',
    url: '/api/v1/mall/live/lottery/detail',
    isAuth: true,
  }),

  getLiveRedPacket: entry({ method: 'get', url: '/api/v1/mall/live/red_packet', isAuth: true }),

  getMarketingUserLiveRedPacketList: entry<{ live_id: Id }, LiveRedPacket[]>({
    method: 'get',
    url: '/api/v1/mall/user/marketing/live_red_packet',
    isAuth: true,
  }),

  getMarketingLiveRedPacketDetail: entry<{ id: Id; live_id: Id }, LiveRedPacketResult>({
    method: 'get',
    url: '/api/v1/mall/user/marketing/live_red_packet/:id',
    isAuth: true,
  }),

  postMarketingLiveRedPacketParticipate: entry<{ id: Id; live_id: Id }, unknown>({
    method: 'post',
    url: '/api/v1/mall/user/marketing/live_red_packet/:id/participate',
    isAuth: true,
  }),

  getLiveRedPacketLuckRank: entry<PageParams & { id: Id }, LuckRankRow[]>({
    method: 'get',
    url: '/api/v1/mall/live/red_packet/:id/luck_rank',
    isAuth: true,
  }),

  postUserRedPacketWithdraw: entry<{ id: Id }, RedPacketWithdrawTicket>({
    method: 'post',
    url: '/api/v1/mall/user/red_packet/:id/withdraw',
    isAuth: true,
    loading: true,
  }),

  getMallUserLiveCouponList: entry<{ live_id: Id }, LiveCoupon[]>({
    method: 'get',
    url: '/api/v1/mall/user/live/:live_id/coupon',
    isAuth: true,
  }),

  postMallUserLiveCouponClaim: entry<{ id: Id }, LiveCouponClaim>({
    method: 'post',
    url: '/api/v1/mall/user/live_coupon/:id/claim',
    isAuth: true,
  }),

  getMallUserLiveCouponResult: entry<{ id: Id }, LiveCoupon>({
    method: 'get',
    url: '/api/v1/mall/user/live_coupon/:id/result',
    isAuth: true,
  }),
}
