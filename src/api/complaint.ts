import { entry, signed } from './entry'
import type { NoParams, PageParams } from './types/common'
import type { ComplaintOptions, ComplaintOrderRow, ComplaintRecord, NewComplaint } from './types/complaint'

/** Complaints and their handling. */
export const complaintApi = {
  getComplainOptions: signed<NoParams, ComplaintOptions>('get /api/v1/admin/user/complaint/problems'),

  getComplaintUserOrderList: entry<{ created_time_start: string; created_time_end: string }, ComplaintOrderRow[]>({
    method: 'get',
    url: '/api/v1/mp/user/complaint/order/list',
    isAuth: true,
  }),

  createComplaint: entry<NewComplaint>({ method: 'post', url: '/api/v1/mp/user/complaint/create', isAuth: true }),

  getMyComplainList: signed<PageParams & { search: string; search_field: 'wechat_user_id' }, ComplaintRecord[]>(
    'get /api/v1/mp/user/complaint/list',
  ),

  // Paths not confirmed with the server yet.
  getComplainList: signed('get /api/v1/admin/user/complaint'),

  editComplain: signed('put /api/v1/admin/user/complaint/:id'),
}
