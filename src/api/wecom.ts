import { entry } from './entry'

/** Enterprise WeChat: its sign-in, external contacts and media. */
export const wecomApi = {
  // Path not confirmed with the server yet.
  getRedirectOauth2Link: entry({ method: 'get', url: '/api/v1/scrm/auth/oauth2/link' }),

  getOuath2: entry({ method: 'post', url: '/api/v1/scrm/auth/oauth2' }),

  getOuath2WithAuth: entry({ method: 'post', url: '/api/v1/scrm/auth/oauth2', requireAuth: true }),

  userLogoutSideBar: entry({ method: 'delete', url: '/api/v1/scrm/auth/oauth2?corp_id=:corp_id', requireAuth: true }),

  // Path not confirmed with the server yet.
  getJsApiTicket: entry({ method: 'get', url: '/api/v1/scrm/auth/jsapi_ticket' }),

  // Path not confirmed with the server yet.
  getCorpInfo: entry({ method: 'get', url: '/api/v1/scrm/corp/info', requireAuth: true }),

  // Path not confirmed with the server yet.
  getExternalUser: entry({ method: 'get', url: '/api/v1/scrm/external_user', requireAuth: true }),

  postExternalUser: entry({ method: 'post', url: '/api/v1/scrm/external_user', isAuth: true }),

  // Path not confirmed with the server yet.
  downLoadImgFromWecom: entry({ method: 'get', url: '/api/v1/scrm/media/download', requireAuth: true }),
}
