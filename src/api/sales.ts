import { signed } from './entry'
import type { SalesTeam, TeamKey, TeamMember } from './types/backOffice'
import type { CustomerServiceQuery, CustomerServiceRecord } from './types/student'
import type { Id, PageParams } from './types/common'
import type { MedicineOrderRecord } from './types/order'
import type {
  MarketingOverview,
  MarketingTaskLogRecord,
  MarketingTaskRecord,
  SalesOrderParams,
  SalesOrderRecord,
  ServiceAccount,
  ServiceAccountBody,
  VisitorRecord,
} from './types/sales'

/** Sales managers and customer-service staff, with their orders, visitors and tasks. */
export const salesApi = {
  getPharmacyManager: signed<
    { pharmacy_id: Id; search: string; order_field: string; order_by: string },
    { id?: Id; red_packet_mch_type?: string }[]
  >('get /api/v1/admin/pharmacy/:pharmacy_id/manager'),

  getSaleManager: signed<{ pharmacy_id: Id }, SalesTeam[]>(
    'get /api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager',
  ),

  addSaleManager: signed<{ pharmacy_id: Id; name: string; phone: string; team_name: string }>(
    'post /api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager',
  ),

  customerConnect: signed<{ resignation_phone: string; successor_phone: string; customer_id: Id[] }>(
    'put /api/v1/mp/manager/marketing/pharmacy/manager',
  ),

  getSaleCustomerService: signed<TeamKey, TeamMember[]>(
    'get /api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager/:manager_id/customer_service',
    { loading: true },
  ),

  getSaleOrderService: signed<TeamKey & PageParams, MedicineOrderRecord[]>(
    'get /api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager/:manager_id/order',
    { loading: true },
  ),

  getPharmacyCustomerService: signed<CustomerServiceQuery, CustomerServiceRecord[]>(
    'get /api/v1/admin/pharmacy/:pharmacy_id/customer_service',
  ),

  getServiceList: signed<{ pharmacy_id?: Id }, ServiceAccount[]>('get /api/v1/mp/manager/customer_service/team', {
    loading: true,
  }),

  getServiceList2: signed<{ phone: string; pharmacy_id?: Id }, ServiceAccount[]>(
    'get /api/v1/mp/manager/customer_service',
    { loading: true },
  ),

  getServiceInfo: signed<{ id: Id; pharmacy_id?: Id }, ServiceAccount>('get /api/v1/mp/manager/customer_service/:id'),

  addService: signed<ServiceAccountBody>('post /api/v1/mp/manager/customer_service'),

  editService: signed<ServiceAccountBody & { id: Id }>('put /api/v1/mp/manager/customer_service/:id'),

  // Path not confirmed with the server yet.
  bindQrConde: signed('post /api/v1/mp/manager/customer_service/:id/qrcode'),

  getAllOverview: signed<{ pharmacy_id?: Id }, MarketingOverview>('get /api/v1/mp/manager/marketing/overview'),

  getMarketingList: signed<SalesOrderParams, SalesOrderRecord[]>('get /api/v1/mp/manager/marketing/order', {
    loading: true,
  }),

  getVisterLog: signed<PageParams & { pharmacy_id?: Id }, VisitorRecord[]>(
    'get /api/v1/mp/manager/marketing/access_history',
    { loading: true },
  ),

  getMarketingTask: signed<PageParams & { status: string; search?: string; pharmacy_id?: Id }, MarketingTaskRecord[]>(
    'get /api/v1/mp/manager/marketing/task',
    { loading: true },
  ),

  getMarketingTaskDetail: signed<{ id: Id }, MarketingTaskLogRecord[]>('get /api/v1/mp/manager/marketing/task/:id/log'),
}
