/*
 * Decides whether a spreadsheet export may be asked for, and builds the address, headers and file
 * name of its download. `exportRefusal` has to come first: `exportRequest` takes the pharmacy and
 * the token for granted.
 */
import { apiCatalog } from '@/api/catalog'
import { getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { prepareRequest } from '@/common/request/prepare'
import { storage } from '@/platform/storage'
import { formatDate, type DateRange } from '@/utils/date'
import { firstText } from '@/utils/loose'
import { withQuery } from '@/utils/url'
import { periodOf } from './figures'

/**
 * `as const` keeps each `name` a literal type, which lets it index `apiCatalog`.
 */
export const EXPORT_KINDS = [
  { title: '经销商统计', name: 'getDealerStatisticsListEport' },
  { title: '客服统计', name: 'getCustomerServiceDataEport' },
  { title: '红包记录', name: 'getWithdrawRecordsEport' },
] as const

export interface ExportOrder {
  kind: (typeof EXPORT_KINDS)[number]
  /**
   * Goes into the file name alone; the period that is sent comes from `range`.
   */
  rhythm: '每日' | '每月'
  range: DateRange
}

const storedToken = () => firstText(storage.get('Authorization'), storage.get('token'))

/**
 * The first obstacle gives the text; undefined means that the export may go ahead.
 */
export function exportRefusal({ range }: ExportOrder) {
  if (!range.start || !range.end) return '请选择日期范围'
  if (!getCurrentPharmacyId()) return '缺少药店信息'
  return storedToken() ? undefined : '请先登录'
}

/** A download does not go through the request function, but carries the same headers. */
export function exportRequest({ kind: { name, title }, rhythm, range }: ExportOrder) {
  const pharmacy_id = getCurrentPharmacyId()
  // The optional group also matches nothing at the start, so "abc" and "Bearer abc" both become
  // "Bearer abc".
  const _requestHeaders = { Authorization: storedToken().replace(/^(Bearer )?/, 'Bearer '), pharmacyid: pharmacy_id }
  const { url, header } = prepareRequest({ name, entry: apiCatalog[name], params: { pharmacy_id, _requestHeaders } })
  return {
    url: withQuery(url, periodOf(range)),
    header: Object.fromEntries(Object.entries(header).filter(([, value]) => value !== '')),
    fileName: `${title}_${rhythm}_${formatDate(new Date())}.xlsx`,
  }
}
