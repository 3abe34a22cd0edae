import { signed } from './entry'
import type { Figures, StatisticsPeriod } from './types/backOffice'
import type { Id } from './types/common'

/** Figures of the statistics dashboard and their exports. */
export const dashboardApi = {
  getDashboardTotalV2: signed<{ pharmacy_id: Id; column_id: Id }, Figures>(
    'get /api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/panel',
  ),

  getAnalysisOverviewV2: signed<StatisticsPeriod & { column_id: Id }, Figures>(
    'get /api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/overview',
  ),

  getFunnelData: signed<StatisticsPeriod, Figures>('get /api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/funnel'),

  // Path not confirmed with the server yet.
  getTop10Dealers: signed('get /api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/manager/top10'),

  // Path not confirmed with the server yet.
  getWatchData: signed('get /api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/watch'),

  // Path not confirmed with the server yet.
  getRedpacketData: signed('get /api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/redpacket'),

  // Path not confirmed with the server yet.
  getPlatformStatisticsListEport: signed('get /api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/platform/stat/export'),

  getDealerStatisticsListEport: signed<StatisticsPeriod>(
    'get /api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/manager/stat/export',
  ),

  getCustomerServiceDataEport: signed<StatisticsPeriod>(
    'get /api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/customer_service/stat/export',
  ),

  getWithdrawRecordsEport: signed<StatisticsPeriod>(
    'get /api/v1/mp/manager/live/:pharmacy_id/dashboard/v2/redpacket/stat/export',
  ),
}
