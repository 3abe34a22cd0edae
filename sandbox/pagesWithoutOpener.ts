import type { Account } from './seed/account/users'

export interface PageLink {
  title: string
  /** The route with a query that fits the seed data. */
  to: string
  as?: Account
}

/** Pages that no screen of the app opens. /sandbox/ links them, by area. */
export const pagesWithoutOpener: Record<string, PageLink[]> = {
  Live: [
    { title: '课程列表', to: '/pages/classList/index', as: 'admin' },
    { title: '课程列表（销售）', to: '/pages/salesManage/liveStreaming/index', as: 'manager' },
  ],

  Rooms: [],

  Columns: [],

  Archives: [],

  Sales: [],

  Pharmacy: [],

  Workbench: [],
}
