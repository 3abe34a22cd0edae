import { entry } from './entry'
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
  getPharmacyManager: entry<
    { pharmacy_id: Id; search: string; order_field: string; order_by: string },
    { id?: Id; red_packet_mch_type?: string }[]
  >({ method: 'get', url: '/api/v1/admin/pharmacy/:pharmacy_id/manager', requireAuth: true }),

  getSaleManager: entry<{ pharmacy_id: Id }, SalesTeam[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager',
    requireAuth: true,
  }),

  addSaleManager: entry<{ pharmacy_id: Id; name: string; phone: string; team_name: string }>({
    method: 'post',
    url: '/api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager',
    requireAuth: true,
  }),

  customerConnect: entry<{ resignation_phone: string; successor_phone: string; customer_id: Id[] }>({
    method: 'put',
    url: '/api/v1/mp/manager/marketing/pharmacy/manager',
    requireAuth: true,
  }),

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

  getPharmacyCustomerService: entry<CustomerServiceQuery, CustomerServiceRecord[]>({
    method: 'get',
    url: '/api/v1/admin/pharmacy/:pharmacy_id/customer_service',
    requireAuth: true,
  }),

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

  getServiceInfo: entry<{ id: Id; pharmacy_id?: Id }, ServiceAccount>({
    method: 'get',
    url: '/api/v1/mp/manager/customer_service/:id',
    requireAuth: true,
  }),

  addService: entry<ServiceAccountBody>({
    method: 'post',
    url: '/api/v1/mp/manager/customer_service',
    requireAuth: true,
  }),

  editService: entry<ServiceAccountBody & { id: Id }>({
    method: 'put',
    url: '/api/v1/mp/manager/customer_service/:id',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  bindQrConde: entry({ method: 'post', url: '/api/v1/mp/manager/customer_service/:id/qrcode', requireAuth: true }),

  getAllOverview: entry<{ pharmacy_id?: Id }, MarketingOverview>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/overview',
    requireAuth: true,
  }),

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

  getMarketingTaskDetail: entry<{ id: Id }, MarketingTaskLogRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/task/:id/log',
    requireAuth: true,
  }),
}
