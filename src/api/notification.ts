import { entry } from './entry'

/** The user's notifications and subscription templates. */
export const notificationApi = {
  getMessageCount: entry({ method: 'get', url: '/api/v1/mp/message/unread/count', requireAuth: true }),

  getMessage: entry({ method: 'get', url: '/api/v1/mp/message', requireAuth: true, loading: true }),

  readMessage: entry({ method: 'post', url: '/api/v1/mp/message/read', requireAuth: true }),

  delMessage: entry({ method: 'delete', url: '/api/v1/mp/message/:id', requireAuth: true }),

  getMsgtemplated: entry({ method: 'get', url: '/api/v1/mp/message/subscribe/template', isAuth: true }),
}
