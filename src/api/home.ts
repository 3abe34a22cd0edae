import { entry } from './entry'
import type { Id, NoParams, PageParams } from './types/common'
import type {
  BannerRecord,
  KingkongRecord,
  KnowledgeListParams,
  KnowledgeRecord,
  KnowledgeType,
  ScienceLiveRow,
} from './types/home'
import type { Category } from './types/medicine'

/** Sections of the home page and the health articles behind them. */
export const homeApi = {
  getHomePage: entry<NoParams, { background_color?: string }[]>({ method: 'get', url: '/api/v1/mp/cms/items/index' }),

  getCategorys: entry({ method: 'get', url: '/api/v1/mp/cms/items/index' }),

  getHomePageBanner: entry<NoParams, BannerRecord[]>({ method: 'get', url: '/api/v1/mp/user/app_homepage/banner' }),

  getHomePageKingkong: entry<NoParams, KingkongRecord[]>({ method: 'get', url: '/api/v1/mp/user/app_homepage/zone' }),

  getHomePageKnowledgeCategoryList: entry<{ type: KnowledgeType }, Category[]>({
    method: 'get',
    url: '/api/v1/mp/user/app_homepage/categories',
  }),

  getHomePagePopularScienceListByCategoryId: entry<KnowledgeListParams, KnowledgeRecord[]>({
    method: 'get',
    url: '/api/v1/mp/user/app_homepage/popular_science',
  }),

  getHomePageLectureHallListByCategoryId: entry<KnowledgeListParams, KnowledgeRecord[]>({
    method: 'get',
    url: '/api/v1/mp/user/app_homepage/lecture_hall',
  }),

  popularScienceCommonLive: entry<Partial<PageParams>, ScienceLiveRow[]>({
    method: 'get',
    url: '/api/v1/mp/manager/popular_science/common/live',
  }),

  // Path not confirmed with the server yet.
  getKnowledgeCategoryList: entry({ method: 'get', url: '/api/v1/mp/manager/popular_science/category/list' }),

  getKnowledgeList: entry<KnowledgeListParams, KnowledgeRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/popular_science',
  }),

  getKnowledgeDetail: entry<{ id: Id }, KnowledgeRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/popular_science/:id',
  }),

  // Path not confirmed with the server yet.
  getLicense: entry({ method: 'get', url: '/api/v1/mp/cms/items/license' }),
}
