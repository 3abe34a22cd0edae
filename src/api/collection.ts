import { signed } from './entry'
import type { CollectionRow } from './types/collection'
import type { Id, NoParams, PageParams } from './types/common'

/** Favourites and browse history. */
export const collectionApi = {
  getCollectionList: signed<PageParams, CollectionRow[]>('get /api/v1/mp/manager/collection', { loading: true }),

  addCollection: signed<{ id: Id }>('post /api/v1/mp/manager/collection/:id'),

  delCollection: signed<NoParams>('delete /api/v1/mp/manager/collection'),

  getBrowseHistory: signed<PageParams, CollectionRow[]>('get /api/v1/mp/user/browse_history', { loading: true }),

  delBrowseHistory: signed<NoParams>('delete /api/v1/mp/user/browse_history'),
}
