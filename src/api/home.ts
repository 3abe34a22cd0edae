import { entry } from './entry'

/** Sections of the home page and the health articles behind them. */
export const homeApi = {
  getHomePage: entry({ method: 'get', url: '/api/v1/mp/cms/items/index' }),

  getCategorys: entry({ method: 'get', url: '/api/v1/mp/cms/items/index' }),

  getHomePageBanner: entry({ method: 'get', url: '/api/v1/mp/user/app_homepage/banner' }),

  getHomePageKingkong: entry({ method: 'get', url: '/api/v1/mp/user/app_homepage/zone' }),

  getHomePageKnowledgeCategoryList: entry({ method: 'get', url: '/api/v1/mp/user/app_homepage/categories' }),

  getHomePagePopularScienceListByCategoryId: entry({
    method: 'get',
    url: '/api/v1/mp/user/app_homepage/popular_science',
  }),

  getHomePageLectureHallListByCategoryId: entry({ method: 'get', url: '/api/v1/mp/user/app_homepage/lecture_hall' }),

  popularScienceCommonLive: entry({ method: 'get', url: '/api/v1/mp/manager/popular_science/common/live' }),

  // Path not confirmed with the server yet.
  getKnowledgeCategoryList: entry({ method: 'get', url: '/api/v1/mp/manager/popular_science/category/list' }),

  getKnowledgeList: entry({ method: 'get', url: '/api/v1/mp/manager/popular_science' }),

  getKnowledgeDetail: entry({ method: 'get', url: '/api/v1/mp/manager/popular_science/:id' }),

  // Path not confirmed with the server yet.
  getLicense: entry({ method: 'get', url: '/api/v1/mp/cms/items/license' }),
}
