import { entry } from './entry'

/** The user's own profile, default pharmacy, bound accounts and account deletion. */
export const accountApi = {
  getUserInfo: entry({ method: 'get', url: '/api/v1/mp/user/info/me', requireAuth: true }),

  getUserInfoNA: entry({ method: 'put', url: '/api/v1/mp/user/info', isAuth: true }),

  updateUserNA: entry({ method: 'put', url: '/api/v1/mp/user/info_v2', isAuth: true }),

  getWechatInfo: entry({ method: 'get', url: '/api/v1/mp/user/wechat_info', isAuth: true }),

  getMyoverview: entry({ method: 'get', url: '/api/v1/mp/user/overview', requireAuth: true }),

  modifyPhone: entry({ method: 'put', url: '/api/v1/mp/user/change/phone', requireAuth: true }),

  getDefaultPharmacy: entry({ method: 'get', url: '/api/v1/mp/user/default_pharmacy', requireAuth: true }),

  setDefaultPharmacy: entry({ method: 'put', url: '/api/v1/mp/user/default_pharmacy', requireAuth: true }),

  getBindAccountList: entry({ method: 'get', url: '/api/v1/mp/user/bind/account', requireAuth: true }),

  postBindAccount: entry({ method: 'post', url: '/api/v1/mp/user/bind/account', requireAuth: true }),

  switchBindAccount: entry({ method: 'put', url: '/api/v1/mp/user/bind/account/switch', requireAuth: true }),

  unBindAccount: entry({ method: 'delete', url: '/api/v1/mp/user/bind/account', requireAuth: true }),

  getDestroyUserStatus: entry({ method: 'get', url: '/api/v1/mp/user/destroy', requireAuth: true }),

  destroyUser: entry({ method: 'post', url: '/api/v1/mp/user/destroy', requireAuth: true }),

  cancelDestroyUser: entry({ method: 'delete', url: '/api/v1/mp/user/destroy', requireAuth: true }),
}
