import { entry } from './entry'
import type { Id, NoParams } from './types/common'
import type { FamilyMember, FamilyMemberBody, HistoryOption } from './types/family'

/** The family members for whom a customer buys, and the medical-history choices. */
export const familyApi = {
  familyMemberList: entry<NoParams, FamilyMember[]>({
    method: 'get',
    url: '/api/v1/mp/user/family_member',
    requireAuth: true,
  }),

  getFamilyMember: entry<{ id: Id }, FamilyMember>({
    method: 'get',
    url: '/api/v1/mp/user/family_member/:id',
    requireAuth: true,
  }),

  getFamilyMe: entry<NoParams, FamilyMember>({
    method: 'get',
    url: '/api/v1/mp/user/family_member/me',
    requireAuth: true,
  }),

  addFamilyMember: entry<FamilyMemberBody, FamilyMember>({
    method: 'post',
    url: '/api/v1/mp/user/family_member',
    requireAuth: true,
  }),

  postFamilyMember: entry<FamilyMemberBody, FamilyMember>({
    method: 'post',
    url: '/api/v1/mp/user/family_member',
    requireAuth: true,
  }),

  putFamilyMember: entry<FamilyMemberBody, FamilyMember>({
    method: 'put',
    url: '/api/v1/mp/user/family_member/:id',
    requireAuth: true,
  }),

  editFamilyMemberDefault: entry<{ id: Id; is_default: boolean }>({
    method: 'put',
    url: '/api/v1/mp/user/family_member/default/:id',
    requireAuth: true,
  }),

  // Path not confirmed with the server yet.
  delFamilyMember: entry({ method: 'delete', url: '/api/v1/mp/user/family_member/:id', requireAuth: true }),

  getAHistoryList: entry<NoParams, HistoryOption[]>({ method: 'get', url: '/items/allergy_history', cms: true }),

  getBHistoryList: entry<NoParams, HistoryOption[]>({ method: 'get', url: '/items/family_medical_history', cms: true }),

  getCHistoryList: entry<NoParams, HistoryOption[]>({ method: 'get', url: '/items/past_medical_history', cms: true }),
}
