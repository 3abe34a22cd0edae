import { entry, signed } from './entry'

/** Enterprise WeChat: its sign-in, external contacts and media. */
export const wecomApi = {
  getOuath2: entry({ method: 'post', url: '/api/v1/scrm/auth/oauth2' }),

  getOuath2WithAuth: signed('post /api/v1/scrm/auth/oauth2'),

  userLogoutSideBar: signed('delete /api/v1/scrm/auth/oauth2?corp_id=:corp_id'),

  postExternalUser: entry({ method: 'post', url: '/api/v1/scrm/external_user', isAuth: true }),

  // Paths not confirmed with the server yet.
  getRedirectOauth2Link: entry({ method: 'get', url: '/api/v1/scrm/auth/oauth2/link' }),

  getJsApiTicket: entry({ method: 'get', url: '/api/v1/scrm/auth/jsapi_ticket' }),

  getCorpInfo: signed('get /api/v1/scrm/corp/info'),

  getExternalUser: signed('get /api/v1/scrm/external_user'),

  downLoadImgFromWecom: signed('get /api/v1/scrm/media/download'),
}
