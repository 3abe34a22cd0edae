import { entry } from './entry'
import type { CollectionRow } from './types/collection'
import type { Id, NoParams, PageParams } from './types/common'

/** Favourites and browse history. */
export const collectionApi = {
  getCollectionList: entry<PageParams, CollectionRow[]>({
    method: 'get',
    url: '/api/v1/mp/manager/collection',
    requireAuth: true,
    loading: true,
  }),

  addCollection: entry<{ id: Id }>({ method: 'post', url: '/api/v1/mp/manager/collection/:id', requireAuth: true }),

  delCollection: entry<NoParams>({ method: 'delete', url: '/api/v1/mp/manager/collection', requireAuth: true }),

  getBrowseHistory: entry<PageParams, CollectionRow[]>({
    method: 'get',
    url: '/api/v1/mp/user/browse_history',
    requireAuth: true,
    loading: true,
  }),

  delBrowseHistory: entry<NoParams>({ method: 'delete', url: '/api/v1/mp/user/browse_history', requireAuth: true }),
}
