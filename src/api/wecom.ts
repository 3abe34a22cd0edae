import { entry } from './entry'

/** Enterprise WeChat: its sign-in, external contacts and media. */
export const wecomApi = {
  getOuath2: entry({ method: 'post', url: '/api/v1/scrm/auth/oauth2' }),

  getOuath2WithAuth: entry({ method: 'post', url: '/api/v1/scrm/auth/oauth2', requireAuth: true }),

  userLogoutSideBar: entry({ method: 'delete', url: '/api/v1/scrm/auth/oauth2?corp_id=:corp_id', requireAuth: true }),

  postExternalUser: entry({ method: 'post', url: '/api/v1/scrm/external_user', isAuth: true }),

  // Paths not confirmed with the server yet.
  getRedirectOauth2Link: entry({ method: 'get', url: '/api/v1/scrm/auth/oauth2/link' }),

  getJsApiTicket: entry({ method: 'get', url: '/api/v1/scrm/auth/jsapi_ticket' }),

  getCorpInfo: entry({ method: 'get', url: '/api/v1/scrm/corp/info', requireAuth: true }),

  getExternalUser: entry({ method: 'get', url: '/api/v1/scrm/external_user', requireAuth: true }),

  downLoadImgFromWecom: entry({ method: 'get', url: '/api/v1/scrm/media/download', requireAuth: true }),
}
