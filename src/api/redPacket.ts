import type { Fen } from '@/utils/money'
import { entry, signed } from './entry'
import type { RedPacketRechargeRequest, TeamKey } from './types/backOffice'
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

  getPeriodManagerRedPacket: signed<PeriodParams, PeriodRedPacketRule>(
    'get /api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id/:id/red_packet',
  ),

  changePeriodManagerRedPacket: signed<PeriodParams & { enable: boolean; manager_id: Id; amount: number }>(
    'post /api/v1/mp/manager/live/:pharmacy_id/column_period/:column_id/:id/manager/change_red_packet',
  ),

  getRedPacketMchDetail: signed<{ pharmacy_id: Id; id: Id }, { status?: string; test_failed_reason?: string }>(
    'get /api/v1/admin/pharmacy/:pharmacy_id/red_packet_mch/:id',
  ),

  testRedPacketMch: signed<{ pharmacy_id: Id; id: Id; need_transfer: boolean }, RedPacketWithdrawTicket>(
    'post /api/v1/admin/pharmacy/:pharmacy_id/red_packet_mch/:id/test',
    { queryMode: true },
  ),

  getAmountOverview: signed<TeamKey & { mch_type: string }, { balance?: Fen; unconfirm_amount?: Fen }>(
    'get /api/v1/admin/pharmacy/:pharmacy_id/red_packet_mch/account/overview',
  ),

  getRedPacketMchData: signed<TeamKey & { amount: Fen }, { amount?: Fen; handling_fee_percentage?: number }>(
    'get /api/v1/admin/pharmacy/:pharmacy_id/red_packet_mch/account/:manager_id/recharge/info',
  ),

  rechargePacketMch: signed<RedPacketRechargeRequest, { url?: string; pre_pay_tn?: string }>(
    'post /api/v1/admin/pharmacy/:pharmacy_id/red_packet_mch/account/:manager_id/recharge',
  ),
}
