import { entry, signed } from './entry'
import type { Id, PageParams } from './types/common'
import type { PackageListParams, PackageRecord, PackageRequest } from './types/packages'
import type { FamilyMember } from './types/family'
import type { PharmacyRecord } from './types/pharmacy'

/** Packages of medicines and product links. */
export const packagesApi = {
  getSetMealList: entry<PageParams, PackageRecord[]>({
    method: 'get',
    url: '/api/v1/mp/user/quote_set',
    isAuth: true,
    loading: true,
  }),

  getComboList: signed<PackageListParams, PackageRecord[]>('get /api/v1/mp/manager/quote_set', { loading: true }),

  comboDetail: signed<{ id: Id; medicine_set_id?: Id }, PackageRecord>('get /api/v1/mp/manager/quote_set/:id'),

  addCombo: signed<PackageRequest>('post /api/v1/mp/manager/quote_set'),

  editCombo: signed<PackageRequest>('put /api/v1/mp/manager/quote_set/:id'),

  getMarketingQuote: signed<Partial<PageParams> & { pharmacy_id: Id }, PackageRecord[]>(
    'get /api/v1/mp/manager/marketing/quote_set',
    { loading: true },
  ),

  sharePackage: signed<{ quote_id: number; quote_num: number; price: number }, Id>(
    'post /api/v1/mp/manager/marketing/share/quote_set',
  ),

  getPharmacyList: signed<{ pharmacy_id: Id; search: string }, PharmacyRecord[]>(
    'get /api/v1/mp/manager/pharmacy/:pharmacy_id/product_link',
  ),

  getProductLink: signed<{ quote_id: number }, Partial<FamilyMember>>('get /api/v1/mp/user/family_member/product_link'),
}
