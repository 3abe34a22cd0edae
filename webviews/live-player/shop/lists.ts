/*
 * Loads the product rows for the manage panel's two modes. Both lists share one loader, which
 * guards against late answers and records loading and failure; they differ in the request and in
 * which rows they let through. Each list has its own keyword and its own order of requests, so
 * loading one never overtakes the other.
 */
import { shallowReactive } from 'vue'
import type { LiveProductRecord } from '@/api/types/liveProduct'
import { createLatest } from '@/utils/async'
import { toast } from '../../shared/feedback'
import { liveAppRequest } from '../bridge'
import { log, type LiveProductShopContext } from './context'
import { toManageListRow, type ManageListRow } from './manageRow'
import { hasId, pickMallProductList } from './product'

const PACKAGE_MANAGE_PAGE_SIZE = 99
const LIVE_PRODUCT_MANAGE_PAGE_SIZE = 999

export type ManageLists = ReturnType<typeof createManageLists>

/** The panel's two lists, by mode. Each is one page, and keeps its rows on view while it loads. */
export function createManageLists({ room, checkIsLiveManager, getPackageListPharmacyId }: LiveProductShopContext) {
  const firstPage = (keyword: string) => ({
    live_id: room.liveId,
    page: 1,
    noMessage: true,
    ...(keyword && { name: keyword }),
  })
  // Products without an id are dropped before they become rows.
  const toRows = (products: LiveProductRecord[]) => products.filter(hasId).map(toManageListRow)

  async function fetchCivilianManageRows(keyword: string) {
    const answer = await liveAppRequest('getMallProduct', {
      ...firstPage(keyword),
      page_size: PACKAGE_MANAGE_PAGE_SIZE,
      pharmacy_id: room.livePharmacyId,
      status: 'on_sale',
    })
    return toRows(pickMallProductList(answer))
  }

  async function fetchCivilianLiveManageRows(keyword: string) {
    // Read once before the request, so the query and the row filter below agree even if the role
    // changes meanwhile.
    const isManager = checkIsLiveManager()
    const answer = await liveAppRequest('getMallUserProduct', {
      ...firstPage(keyword),
      page_size: LIVE_PRODUCT_MANAGE_PAGE_SIZE,
      ...(!isManager && { is_online: true }),
    })
    // Viewers who are not managers lose rows with a hidden price only after the page has arrived,
    // so they may see fewer rows than were fetched.
    return toRows(pickMallProductList(answer)).filter((row) => isManager || !row.hide_price)
  }

  function createList(fetchRows: (keyword: string) => Promise<ManageListRow[]>, logLabel: string) {
    const loads = createLatest()
    const list = shallowReactive({ rows: [] as ManageListRow[], loading: false, failed: false, keyword: '', load })

    /** Without a keyword it repeats the last search. */
    async function load(keyword?: string): Promise<void> {
      // Returning this early leaves the rows, keyword and flags untouched.
      if (!getPackageListPharmacyId() || !room.liveId) return toast('缺少药店或直播信息')

      const isLatest = loads.begin()
      // Only a missing keyword falls back to the last one: after a search for "tea", load()
      // repeats it, while a keyword of spaces clears it.
      list.keyword = keyword?.trim() ?? list.keyword
      list.loading = true
      const rows = await fetchRows(list.keyword).catch((error) => log.warn(logLabel, error))
      // An overtaken load changes nothing here, so loading stays true until the latest one
      // settles. If that one fails, the old rows give way to an empty list marked as failed.
      if (isLatest()) Object.assign(list, { rows: rows ?? [], loading: false, failed: !rows })
    }

    return list
  }

  return {
    package: createList(fetchCivilianManageRows, 'fetchCivilianManageRows'),
    live: createList(fetchCivilianLiveManageRows, 'fetchCivilianLiveManageRows'),
  }
}
