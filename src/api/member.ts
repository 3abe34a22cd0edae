import { signed } from './entry'
import type { Id, PageParams } from './types/common'
import type { FamilyMember } from './types/family'
import type { MemberBody, MemberListParams, MemberRecord } from './types/member'
import type { SalesOrderRecord } from './types/sales'

/** The members whom staff look after, and the people they buy medicine for. */
export const memberApi = {
  getMineVip: signed<MemberListParams, MemberRecord[]>('get /api/v1/mp/manager/marketing/viper', { loading: true }),

  getMemberDetail: signed<{ id: Id }, MemberRecord>('get /api/v1/mp/manager/marketing/viper/:id'),

  addMember: signed<MemberBody>('post /api/v1/mp/manager/marketing/viper'),

  editMemberDetail: signed<MemberBody>('put /api/v1/mp/manager/marketing/viper/:id'),

  editViper: signed<MemberBody>('put /api/v1/mp/manager/marketing/viper/:id'),

  completeViper: signed<MemberBody>('put /api/v1/mp/manager/live/viper/complete/:id'),

  delMember: signed<{ id: Id }>('delete /api/v1/mp/manager/marketing/viper/:id'),

  bindMember: signed<{ id: Id; sharer_id?: Id }>('post /api/v1/mp/manager/marketing/viper/binding/:id'),

  bindMemberNoId: signed<{ sharer_id?: Id }>('post /api/v1/mp/manager/marketing/viper/binding'),

  unbindMember: signed<{ id: Id }>('delete /api/v1/mp/manager/marketing/viper/binding/:id'),

  medicationPersonnel: signed<PageParams & { user_id?: Id }, FamilyMember[]>(
    'get /api/v1/mp/manager/marketing/family_member',
  ),

  medicationPersonnelDetail: signed<{ id: Id }, FamilyMember>('get /api/v1/mp/manager/marketing/family_member/:id'),

  medicationPersonnelOrder: signed<MemberListParams, SalesOrderRecord[]>(
    'get /api/v1/mp/manager/marketing/viper/order',
    { loading: true },
  ),

  getFamilyMemberRx: signed<{ user_id: Id; is_rx: boolean }, FamilyMember>(
    'get /api/v1/mp/manager/marketing/family_member/rx',
  ),
}
