import { entry, signed } from './entry'
import type { Id, NoParams } from './types/common'
import type { FamilyMember, FamilyMemberBody, HistoryOption } from './types/family'

/** The family members for whom a customer buys, and the medical-history choices. */
export const familyApi = {
  familyMemberList: signed<NoParams, FamilyMember[]>('get /api/v1/mp/user/family_member'),

  getFamilyMember: signed<{ id: Id }, FamilyMember>('get /api/v1/mp/user/family_member/:id'),

  getFamilyMe: signed<NoParams, FamilyMember>('get /api/v1/mp/user/family_member/me'),

  addFamilyMember: signed<FamilyMemberBody, FamilyMember>('post /api/v1/mp/user/family_member'),

  postFamilyMember: signed<FamilyMemberBody, FamilyMember>('post /api/v1/mp/user/family_member'),

  putFamilyMember: signed<FamilyMemberBody, FamilyMember>('put /api/v1/mp/user/family_member/:id'),

  editFamilyMemberDefault: signed<{ id: Id; is_default: boolean }>('put /api/v1/mp/user/family_member/default/:id'),

  // Path not confirmed with the server yet.
  delFamilyMember: signed('delete /api/v1/mp/user/family_member/:id'),

  getAHistoryList: entry<NoParams, HistoryOption[]>({ method: 'get', url: '/items/allergy_history', cms: true }),

  getBHistoryList: entry<NoParams, HistoryOption[]>({ method: 'get', url: '/items/family_medical_history', cms: true }),

  getCHistoryList: entry<NoParams, HistoryOption[]>({ method: 'get', url: '/items/past_medical_history', cms: true }),
}
