import { signed } from './entry'
import type { Id, PageParams } from './types/common'
import type { ShareTable, ShareTableInfo, TableConfirmation } from './types/share'
import type { ShareReviewRecord } from './types/workbench'
import type { MemberShareRecord } from './types/member'

/** Share tables that staff send to customers, and their review. */
export const shareApi = {
  memberShare: signed<PageParams & { id: Id; search: string }, MemberShareRecord[]>('get /api/v1/mp/manager/share', {
    loading: true,
  }),

  getShareTableInfo: signed<{ id: Id }, ShareTableInfo>('get /api/v1/mp/manager/share/:id'),

  getShareTableInfoPower: signed<{ id: Id }, ShareTableInfo>('get /api/v1/mp/manager/marketing/customer_info/:id'),

  createShare: signed<ShareTable, { id: Id }>('post /api/v1/mp/manager/share'),

  createdShare: signed<ShareTable, { id: Id }>('post /api/v1/mp/manager/share'),

  editMemberShare: signed<{ id: Id; relation: number; info_json: string }>('put /api/v1/mp/manager/share/:id', {
    loading: true,
  }),

  confirmShareTableInfo: signed<TableConfirmation, { family_member_id?: Id; address_id?: Id }>(
    'post /api/v1/mp/manager/share/:id/confirm',
  ),

  cancelLastShare: signed<{ id: Id }>('put /api/v1/mp/manager/share/cancel/:id'),

  obtainDesignatedShareReview: signed<{ id: Id }, ShareReviewRecord>('get /api/v1/mp/manager/share/review/:id'),

  shareReviewApproved: signed<{ id: Id; suggestion: string }>('post /api/v1/mp/manager/share/review/:id/approved'),

  shareReviewRejected: signed<{ id: Id; suggestion: string }>('post /api/v1/mp/manager/share/review/:id/rejected'),
}
