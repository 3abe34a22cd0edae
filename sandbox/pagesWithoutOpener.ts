import type { Account } from './seed/account/users'

export interface PageLink {
  title: string
  /** The route with a query that fits the seed data. */
  to: string
  as?: Account
}

/** Pages that no screen of the app opens. /sandbox/ links them, by area. */
export const pagesWithoutOpener: Record<string, PageLink[]> = {
  Live: [],

  Rooms: [],

  Columns: [],

  Archives: [],

  Sales: [],

  Pharmacy: [],

  Workbench: [],
}
