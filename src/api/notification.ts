import { entry } from './entry'
import type { Id, NoParams, PageParams } from './types/common'
import type { Notice } from './types/notice'

/** The user's notifications and subscription templates. */
export const notificationApi = {
  getMessageCount: entry<NoParams, number>({
    method: 'get',
    url: '/api/v1/mp/message/unread/count',
    requireAuth: true,
  }),

  getMessage: entry<PageParams & { is_read: boolean }, Notice[]>({
    method: 'get',
    url: '/api/v1/mp/message',
    requireAuth: true,
    loading: true,
  }),

  readMessage: entry<NoParams>({ method: 'post', url: '/api/v1/mp/message/read', requireAuth: true }),

  delMessage: entry<{ id: Id }>({ method: 'delete', url: '/api/v1/mp/message/:id', requireAuth: true }),

  getMsgtemplated: entry({ method: 'get', url: '/api/v1/mp/message/subscribe/template', isAuth: true }),
}
