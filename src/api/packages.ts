import { entry } from './entry'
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

  getComboList: entry<PackageListParams, PackageRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/quote_set',
    requireAuth: true,
    loading: true,
  }),

  comboDetail: entry<{ id: Id; medicine_set_id?: Id }, PackageRecord>({
    method: 'get',
    url: '/api/v1/mp/manager/quote_set/:id',
    requireAuth: true,
  }),

  addCombo: entry<PackageRequest>({ method: 'post', url: '/api/v1/mp/manager/quote_set', requireAuth: true }),

  editCombo: entry<PackageRequest>({ method: 'put', url: '/api/v1/mp/manager/quote_set/:id', requireAuth: true }),

  getMarketingQuote: entry<Partial<PageParams> & { pharmacy_id: Id }, PackageRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/marketing/quote_set',
    requireAuth: true,
    loading: true,
  }),

  sharePackage: entry<{ quote_id: number; quote_num: number; price: number }, Id>({
    method: 'post',
    url: '/api/v1/mp/manager/marketing/share/quote_set',
    requireAuth: true,
  }),

  getPharmacyList: entry<{ pharmacy_id: Id; search: string }, PharmacyRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/:pharmacy_id/product_link',
    requireAuth: true,
  }),

  getProductLink: entry<{ quote_id: number }, Partial<FamilyMember>>({
    method: 'get',
    url: '/api/v1/mp/user/family_member/product_link',
    requireAuth: true,
  }),
}
