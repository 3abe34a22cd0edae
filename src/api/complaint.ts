import { entry } from './entry'
import type { NoParams, PageParams } from './types/common'
import type { ComplaintOptions, ComplaintOrderRow, ComplaintRecord, NewComplaint } from './types/complaint'

/** Complaints and their handling. */
export const complaintApi = {
  getComplainOptions: entry<NoParams, ComplaintOptions>({
    method: 'get',
    url: '/api/v1/admin/user/complaint/problems',
    requireAuth: true,
  }),

  getComplaintUserOrderList: entry<{ created_time_start: string; created_time_end: string }, ComplaintOrderRow[]>({
    method: 'get',
    url: '/api/v1/mp/user/complaint/order/list',
    isAuth: true,
  }),

  createComplaint: entry<NewComplaint>({ method: 'post', url: '/api/v1/mp/user/complaint/create', isAuth: true }),

  getMyComplainList: entry<PageParams & { search: string; search_field: 'wechat_user_id' }, ComplaintRecord[]>({
    method: 'get',
    url: '/api/v1/mp/user/complaint/list',
    requireAuth: true,
  }),

  // Paths not confirmed with the server yet.
  getComplainList: entry({ method: 'get', url: '/api/v1/admin/user/complaint', requireAuth: true }),

  editComplain: entry({ method: 'put', url: '/api/v1/admin/user/complaint/:id', requireAuth: true }),
}
