import { entry } from './entry'
import type { Id, PageParams } from './types/common'
import type { PeriodParams, PeriodRedPacketRule } from './types/course'
import type { CourseRedPacketRecord, RedPacketWithdrawTicket } from './types/withdrawal'

/** Red packets of lessons and the merchant accounts that fund them. */
export const redPacketApi = {
  getRedPacket: entry<PageParams & Pick<CourseRedPacketRecord, 'status'>, CourseRedPacketRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/live/red_packet/me',
    isAuth: true,
  }),

  withdrawRedPacket: entry<{ id: Id }, RedPacketWithdrawTicket>({
    method: 'post',
    url: '/api/v1/mp/manager/live/red_packet/:id/withdraw',
    isAuth: true,
  }),

  getPeriodManagerRedPacket: entry<PeriodParams, PeriodRedPacketRule>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id/:id/red_packet',
    requireAuth: true,
  }),

  changePeriodManagerRedPacket: entry<PeriodParams & { enable: boolean; manager_id: Id; amount: number }>({
    method: 'post',
    url: '/api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id/:id/manager/change_red_packet',
    requireAuth: true,
  }),

  getRedPacketMchDetail: entry({
    method: 'get',
    url: '/api/v1/admin/pharmacy/:pharmacy_id/red_packet_mch/:id',
    requireAuth: true,
  }),

  testRedPacketMch: entry({
    method: 'post',
    url: '/api/v1/admin/pharmacy/:pharmacy_id/red_packet_mch/:id/test',
    requireAuth: true,
    queryMode: true,
  }),

  getAmountOverview: entry({
    method: 'get',
    url: '/api/v1/admin/pharmacy/:pharmacy_id/red_packet_mch/account/overview',
    requireAuth: true,
  }),

  getRedPacketMchData: entry({
    method: 'get',
    url: '/api/v1/admin/pharmacy/:pharmacy_id/red_packet_mch/account/:manager_id/recharge/info',
    requireAuth: true,
  }),

  rechargePacketMch: entry({
    method: 'post',
    url: '/api/v1/admin/pharmacy/:pharmacy_id/red_packet_mch/account/:manager_id/recharge',
    requireAuth: true,
  }),
}
