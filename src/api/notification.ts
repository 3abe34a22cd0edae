import { entry, signed } from './entry'
import type { Id, NoParams, PageParams } from './types/common'
import type { Notice } from './types/notice'

/** The user's notifications and subscription templates. */
export const notificationApi = {
  getMessageCount: signed<NoParams, number>('get /api/v1/mp/message/unread/count'),

  getMessage: signed<PageParams & { is_read: boolean }, Notice[]>('get /api/v1/mp/message', { loading: true }),

  readMessage: signed<NoParams>('post /api/v1/mp/message/read'),

  delMessage: signed<{ id: Id }>('delete /api/v1/mp/message/:id'),

  getMsgtemplated: entry({ method: 'get', url: '/api/v1/mp/message/subscribe/template', isAuth: true }),
}
