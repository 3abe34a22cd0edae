import { entry } from './entry'
import type { Id, PageParams } from './types/common'
import type { FamilyMember } from './types/family'

/** The members whom staff look after, and the people they buy medicine for. */
export const memberApi = {
  getMineVip: entry({ method: 'get', url: '/api/v1/mp/manager/marketing/viper', requireAuth: true, loading: true }),

  getMemberDetail: entry({ method: 'get', url: '/api/v1/mp/manager/marketing/viper/:id', requireAuth: true }),

  addMember: entry({ method: 'post', url: '/api/v1/mp/manager/marketing/viper', requireAuth: true }),

  editMemberDetail: entry({ method: 'put', url: '/api/v1/mp/manager/marketing/viper/:id', requireAuth: true }),

  editViper: entry({ method: 'put', url: '/api/v1/mp/manager/marketing/viper/:id', requireAuth: true }),

  completeViper: entry({ method: 'put', url: '/api/v1/mp/manager/live/viper/complete/:id', requireAuth: true }),

  delMember: entry({ method: 'delete', url: '/api/v1/mp/manager/marketing/viper/:id', requireAuth: true }),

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

  unbindMember: entry({ method: 'delete', url: '/api/v1/mp/manager/marketing/viper/binding/:id', requireAuth: true }),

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

  medicationPersonnelOrder: entry({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/viper/order',
    requireAuth: true,
    loading: true,
  }),

  getFamilyMemberRx: entry({ method: 'get', url: '/api/v1/mp/manager/marketing/family_member/rx', requireAuth: true }),
}
