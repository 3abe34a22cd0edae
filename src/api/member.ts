import { entry } from './entry'
import type { Id, PageParams } from './types/common'
import type { FamilyMember } from './types/family'
import type { MemberBody, MemberListParams, MemberRecord } from './types/member'
import type { SalesOrderRecord } from './types/sales'

/** The members whom staff look after, and the people they buy medicine for. */
export const memberApi = {
  getMineVip: entry<MemberListParams, MemberRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/viper',
    requireAuth: true,
    loading: true,
  }),

  getMemberDetail: entry<{ id: Id }, MemberRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/viper/:id',
    requireAuth: true,
  }),

  addMember: entry<MemberBody>({ method: 'post', url: '/api/v1/mp/manager/marketing/viper', requireAuth: true }),

  editMemberDetail: entry<MemberBody>({
    method: 'put',
    url: '/api/v1/mp/manager/marketing/viper/:id',
    requireAuth: true,
  }),

  editViper: entry<MemberBody>({ method: 'put', url: '/api/v1/mp/manager/marketing/viper/:id', requireAuth: true }),

  completeViper: entry<MemberBody>({
    method: 'put',
    url: '/api/v1/mp/manager/live/viper/complete/:id',
    requireAuth: true,
  }),

  delMember: entry<{ id: Id }>({ method: 'delete', url: '/api/v1/mp/manager/marketing/viper/:id', requireAuth: true }),

  bindMember: entry<{ id: Id; sharer_id?: Id }>({
    method: 'post',
    url: '/api/v1/mp/manager/marketing/viper/binding/:id',
    requireAuth: true,
  }),

  bindMemberNoId: entry<{ sharer_id?: Id }>({
    method: 'post',
    url: '/api/v1/mp/manager/marketing/viper/binding',
    requireAuth: true,
  }),

  unbindMember: entry<{ id: Id }>({
    method: 'delete',
    url: '/api/v1/mp/manager/marketing/viper/binding/:id',
    requireAuth: true,
  }),

  medicationPersonnel: entry<PageParams & { user_id?: Id }, FamilyMember[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/family_member',
    requireAuth: true,
  }),

  medicationPersonnelDetail: entry<{ id: Id }, FamilyMember>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/family_member/:id',
    requireAuth: true,
  }),

  medicationPersonnelOrder: entry<MemberListParams, SalesOrderRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/viper/order',
    requireAuth: true,
    loading: true,
  }),

  getFamilyMemberRx: entry<{ user_id: Id; is_rx: boolean }, FamilyMember>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/family_member/rx',
    requireAuth: true,
  }),
}
