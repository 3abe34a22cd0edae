import { entry, signed } from './entry'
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

  getSaleCustomerService: entry<TeamKey, TeamMember[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager/:manager_id/customer_service',
    requireAuth: true,
    loading: true,
  }),

  getSaleOrderService: entry<TeamKey & PageParams, MedicineOrderRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager/:manager_id/order',
    requireAuth: true,
    loading: true,
  }),

  getPharmacyCustomerService: signed<CustomerServiceQuery, CustomerServiceRecord[]>(
    'get /api/v1/admin/pharmacy/:pharmacy_id/customer_service',
  ),

  getServiceList: entry<{ pharmacy_id?: Id }, ServiceAccount[]>({
    method: 'get',
    url: '/api/v1/mp/manager/customer_service/team',
    requireAuth: true,
    loading: true,
  }),

  getServiceList2: entry<{ phone: string; pharmacy_id?: Id }, ServiceAccount[]>({
    method: 'get',
    url: '/api/v1/mp/manager/customer_service',
    requireAuth: true,
    loading: true,
  }),

  getServiceInfo: signed<{ id: Id; pharmacy_id?: Id }, ServiceAccount>('get /api/v1/mp/manager/customer_service/:id'),

  addService: signed<ServiceAccountBody>('post /api/v1/mp/manager/customer_service'),

  editService: signed<ServiceAccountBody & { id: Id }>('put /api/v1/mp/manager/customer_service/:id'),

  // Path not confirmed with the server yet.
  bindQrConde: signed('post /api/v1/mp/manager/customer_service/:id/qrcode'),

  getAllOverview: signed<{ pharmacy_id?: Id }, MarketingOverview>('get /api/v1/mp/manager/marketing/overview'),

  getMarketingList: entry<SalesOrderParams, SalesOrderRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/order',
    requireAuth: true,
    loading: true,
  }),

  getVisterLog: entry<PageParams & { pharmacy_id?: Id }, VisitorRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/access_history',
    requireAuth: true,
    loading: true,
  }),

  getMarketingTask: entry<PageParams & { status: string; search?: string; pharmacy_id?: Id }, MarketingTaskRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/task',
    requireAuth: true,
    loading: true,
  }),

  getMarketingTaskDetail: signed<{ id: Id }, MarketingTaskLogRecord[]>('get /api/v1/mp/manager/marketing/task/:id/log'),
}
