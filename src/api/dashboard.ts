import { entry } from './entry'
import type { Figures, StatisticsPeriod } from './types/backOffice'
import type { Id } from './types/common'

/** Figures of the statistics dashboard and their exports. */
export const dashboardApi = {
  getDashboardTotalV2: entry<{ pharmacy_id: Id; column_id: Id }, Figures>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/panel',
    requireAuth: true,
  }),

  getAnalysisOverviewV2: entry<StatisticsPeriod & { column_id: Id }, Figures>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/overview',
    requireAuth: true,
  }),

  getFunnelData: entry<StatisticsPeriod, Figures>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/funnel',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  getTop10Dealers: entry({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/manager/top10',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  getWatchData: entry({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/watch',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  getRedpacketData: entry({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/redpacket',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  getPlatformStatisticsListEport: entry({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/platform/stat/export',
    requireAuth: true,
  }),

  getDealerStatisticsListEport: entry<StatisticsPeriod>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/manager/stat/export',
    requireAuth: true,
  }),

  getCustomerServiceDataEport: entry<StatisticsPeriod>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/customer_service/stat/export',
    requireAuth: true,
  }),

  getWithdrawRecordsEport: entry<StatisticsPeriod>({
    method: 'get',
    url: '/api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/redpacket/stat/export',
    requireAuth: true,
  }),
}
