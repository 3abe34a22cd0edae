import { entry } from './entry'

/** Favourites and browse history. */
export const collectionApi = {
  getCollectionList: entry({ method: 'get', url: '/api/v1/mp/manager/collection', requireAuth: true, loading: true }),

  addCollection: entry({ method: 'post', url: '/api/v1/mp/manager/collection/:id', requireAuth: true }),

  delCollection: entry({ method: 'delete', url: '/api/v1/mp/manager/collection', requireAuth: true }),

  getBrowseHistory: entry({ method: 'get', url: '/api/v1/mp/user/browse_history', requireAuth: true, loading: true }),

  delBrowseHistory: entry({ method: 'delete', url: '/api/v1/mp/user/browse_history', requireAuth: true }),
}
