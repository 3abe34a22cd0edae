import { entry, signed } from './entry'
import type { AccountInGroup, BoundAccount, DeletionStatus, PhoneChange } from './types/auth'
import type { Id, NoParams } from './types/common'
import type { UserOverview, UserRecord } from './types/user'

/** The user's own profile, default pharmacy, bound accounts and account deletion. */
export const accountApi = {
  getUserInfo: signed<NoParams, UserRecord>('get /api/v1/mp/user/info/me'),

  getUserInfoNA: entry({ method: 'put', url: '/api/v1/mp/user/info', isAuth: true }),

  updateUserNA: entry<{ nickname: string; avatar: string }>({
    method: 'put',
    url: '/api/v1/mp/user/info_v2',
    isAuth: true,
  }),

  getWechatInfo: entry({ method: 'get', url: '/api/v1/mp/user/wechat_info', isAuth: true }),

  getMyoverview: signed<NoParams, UserOverview>('get /api/v1/mp/user/overview'),

  modifyPhone: signed<PhoneChange>('put /api/v1/mp/user/change/phone'),

  getDefaultPharmacy: signed<NoParams, { id?: Id }>('get /api/v1/mp/user/default_pharmacy'),

  setDefaultPharmacy: signed<{ pharmacy_id: Id }>('put /api/v1/mp/user/default_pharmacy'),

  getBindAccountList: signed<{ group_id: Id }, BoundAccount[]>('get /api/v1/mp/user/bind/account'),

  postBindAccount: signed<AccountInGroup, { group_id?: Id }>('post /api/v1/mp/user/bind/account'),

  switchBindAccount: signed<AccountInGroup, UserRecord>('put /api/v1/mp/user/bind/account/switch'),

  unBindAccount: signed<AccountInGroup>('delete /api/v1/mp/user/bind/account'),

  getDestroyUserStatus: signed<NoParams, { status?: DeletionStatus }>('get /api/v1/mp/user/destroy'),

  destroyUser: signed<{ reason: string }>('post /api/v1/mp/user/destroy'),

  cancelDestroyUser: signed<NoParams>('delete /api/v1/mp/user/destroy'),
}
