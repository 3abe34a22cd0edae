import { entry } from './entry'
import type { AccountInGroup, BoundAccount, DeletionStatus, PhoneChange } from './types/auth'
import type { Id, NoParams } from './types/common'
import type { UserOverview, UserRecord } from './types/user'

/** The user's own profile, default pharmacy, bound accounts and account deletion. */
export const accountApi = {
  getUserInfo: entry<NoParams, UserRecord>({ method: 'get', url: '/api/v1/mp/user/info/me', requireAuth: true }),

  getUserInfoNA: entry({ method: 'put', url: '/api/v1/mp/user/info', isAuth: true }),

  updateUserNA: entry<{ nickname: string; avatar: string }>({
    method: 'put',
    url: '/api/v1/mp/user/info_v2',
    isAuth: true,
  }),

  getWechatInfo: entry({ method: 'get', url: '/api/v1/mp/user/wechat_info', isAuth: true }),

  getMyoverview: entry<NoParams, UserOverview>({ method: 'get', url: '/api/v1/mp/user/overview', requireAuth: true }),

  modifyPhone: entry<PhoneChange>({ method: 'put', url: '/api/v1/mp/user/change/phone', requireAuth: true }),

  getDefaultPharmacy: entry<NoParams, { id?: Id }>({
    method: 'get',
    url: '/api/v1/mp/user/default_pharmacy',
    requireAuth: true,
  }),

  setDefaultPharmacy: entry<{ pharmacy_id: Id }>({
    method: 'put',
    url: '/api/v1/mp/user/default_pharmacy',
    requireAuth: true,
  }),

  getBindAccountList: entry<{ group_id: Id }, BoundAccount[]>({
    method: 'get',
    url: '/api/v1/mp/user/bind/account',
    requireAuth: true,
  }),

  postBindAccount: entry<AccountInGroup, { group_id?: Id }>({
    method: 'post',
    url: '/api/v1/mp/user/bind/account',
    requireAuth: true,
  }),

  switchBindAccount: entry<AccountInGroup, UserRecord>({
    method: 'put',
    url: '/api/v1/mp/user/bind/account/switch',
    requireAuth: true,
  }),

  unBindAccount: entry<AccountInGroup>({ method: 'delete', url: '/api/v1/mp/user/bind/account', requireAuth: true }),

  getDestroyUserStatus: entry<NoParams, { status?: DeletionStatus }>({
    method: 'get',
    url: '/api/v1/mp/user/destroy',
    requireAuth: true,
  }),

  destroyUser: entry<{ reason: string }>({ method: 'post', url: '/api/v1/mp/user/destroy', requireAuth: true }),

  cancelDestroyUser: entry<NoParams>({ method: 'delete', url: '/api/v1/mp/user/destroy', requireAuth: true }),
}
