import { entry } from './entry'
import type { Id, PageParams } from './types/common'
import type { ShareTable, ShareTableInfo, TableConfirmation } from './types/share'
import type { ShareReviewRecord } from './types/workbench'
import type { MemberShareRecord } from './types/member'

/** Share tables that staff send to customers, and their review. */
export const shareApi = {
  memberShare: entry<PageParams & { id: Id; search: string }, MemberShareRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/share',
    requireAuth: true,
    loading: true,
  }),

  getShareTableInfo: entry<{ id: Id }, ShareTableInfo>({
    method: 'get',
    url: '/api/v1/mp/manager/share/:id',
    requireAuth: true,
  }),

  getShareTableInfoPower: entry<{ id: Id }, ShareTableInfo>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/customer_info/:id',
    requireAuth: true,
  }),

  createShare: entry<ShareTable, { id: Id }>({ method: 'post', url: '/api/v1/mp/manager/share', requireAuth: true }),

  createdShare: entry<ShareTable, { id: Id }>({ method: 'post', url: '/api/v1/mp/manager/share', requireAuth: true }),

  editMemberShare: entry<{ id: Id; relation: number; info_json: string }>({
    method: 'put',
    url: '/api/v1/mp/manager/share/:id',
    requireAuth: true,
    loading: true,
  }),

  confirmShareTableInfo: entry<TableConfirmation, { family_member_id?: Id; address_id?: Id }>({
    method: 'post',
    url: '/api/v1/mp/manager/share/:id/confirm',
    requireAuth: true,
  }),

  cancelLastShare: entry<{ id: Id }>({ method: 'put', url: '/api/v1/mp/manager/share/cancel/:id', requireAuth: true }),

  obtainDesignatedShareReview: entry<{ id: Id }, ShareReviewRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/share/review/:id',
    requireAuth: true,
  }),

  shareReviewApproved: entry<{ id: Id; suggestion: string }>({
    method: 'post',
    url: '/api/v1/mp/manager/share/review/:id/approved',
    requireAuth: true,
  }),

  shareReviewRejected: entry<{ id: Id; suggestion: string }>({
    method: 'post',
    url: '/api/v1/mp/manager/share/review/:id/rejected',
    requireAuth: true,
  }),
}
