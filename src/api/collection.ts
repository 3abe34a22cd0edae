import { entry } from './entry'
import type { Id, NoParams } from './types/common'

/** Favourites and browse history. */
export const collectionApi = {
  getCollectionList: entry({ method: 'get', url: '/api/v1/mp/manager/collection', requireAuth: true, loading: true }),

  addCollection: entry<{ id: Id }>({ method: 'post', url: '/api/v1/mp/manager/collection/:id', requireAuth: true }),

  delCollection: entry<NoParams>({ method: 'delete', url: '/api/v1/mp/manager/collection', requireAuth: true }),

  getBrowseHistory: entry({ method: 'get', url: '/api/v1/mp/user/browse_history', requireAuth: true, loading: true }),

  delBrowseHistory: entry({ method: 'delete', url: '/api/v1/mp/user/browse_history', requireAuth: true }),
}
