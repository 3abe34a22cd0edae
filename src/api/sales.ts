import { entry } from './entry'
import type { CustomerServiceQuery, CustomerServiceRecord } from './types/student'

/** Sales managers and customer-service staff, with their orders, visitors and tasks. */
export const salesApi = {
  getPharmacyManager: entry({ method: 'get', url: '/api/v1/admin/pharmacy/:pharmacy_id/manager', requireAuth: true }),

  getSaleManager: entry({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager',
    requireAuth: true,
  }),

  addSaleManager: entry({
    method: 'post',
    url: '/api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager',
    requireAuth: true,
  }),

  customerConnect: entry({ method: 'put', url: '/api/v1/mp/manager/marketing/pharmacy/manager', requireAuth: true }),

  getSaleCustomerService: entry({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/pharmacy/:pharmacy_id/manager/:manager_id/customer_service',
    requireAuth: true,
    loading: true,
  }),

  getSaleOrderService: entry({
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

  getServiceList: entry({
    method: 'get',
    url: '/api/v1/mp/manager/customer_service/team',
    requireAuth: true,
    loading: true,
  }),

  getServiceList2: entry({
    method: 'get',
    url: '/api/v1/mp/manager/customer_service',
    requireAuth: true,
    loading: true,
  }),

  getServiceInfo: entry({ method: 'get', url: '/api/v1/mp/manager/customer_service/:id', requireAuth: true }),

  addService: entry({ method: 'post', url: '/api/v1/mp/manager/customer_service', requireAuth: true }),

  editService: entry({ method: 'put', url: '/api/v1/mp/manager/customer_service/:id', requireAuth: true }),

  // Path not confirmed with the server yet.
  bindQrConde: entry({ method: 'post', url: '/api/v1/mp/manager/customer_service/:id/qrcode', requireAuth: true }),

  getAllOverview: entry({ method: 'get', url: '/api/v1/mp/manager/marketing/overview', requireAuth: true }),

  getMarketingList: entry({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/order',
    requireAuth: true,
    loading: true,
  }),

  getVisterLog: entry({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/access_history',
    requireAuth: true,
    loading: true,
  }),

  getMarketingTask: entry({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/task',
    requireAuth: true,
    loading: true,
  }),

  getMarketingTaskDetail: entry({ method: 'get', url: '/api/v1/mp/manager/marketing/task/:id/log', requireAuth: true }),
}
