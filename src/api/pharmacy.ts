import { entry } from './entry'
import type { ShipRequest, StoreOrderDetail, StoreOrderParams } from './types/backOffice'
import type { Id, PageParams } from './types/common'
import type { MedicineOrderRecord } from './types/order'
import type {
  LicencePictureField,
  MyPharmaciesParams,
  PharmacyListing,
  PharmacyProfile,
  PharmacyRecord,
  PharmacySetting,
} from './types/pharmacy'

/** Pharmacies, their settings and settlement, and the medicine orders that they handle. */
export const pharmacyApi = {
  getAllShop: entry<PageParams & { search: string }, PharmacyListing[]>({
    method: 'get',
    url: '/api/v1/mp/cms/items/pharmacy',
    requireAuth: true,
    loading: true,
  }),

  getMeStore: entry<MyPharmaciesParams, PharmacyRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/me',
    requireAuth: true,
  }),

  getPharmacyInfo: entry<{ pharmacy_id: Id }, PharmacyProfile>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/:pharmacy_id',
    requireAuth: true,
  }),

  getStoreDetailAll: entry<{ id: Id }, PharmacyProfile>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/:id',
    isAuth: true,
  }),

  getCrossPharmacy: entry<PageParams & { search: string }, PharmacyRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/cross',
    requireAuth: true,
  }),

  getPharmacySet: entry<{ pharmacy_id: Id }, PharmacySetting>({
    method: 'get',
    url: '/api/v1/admin/pharmacy/:pharmacy_id/setting',
    requireAuth: true,
  }),

  getSettledToken: entry({ method: 'post', url: '/auth/login', cms: true }),

  addStoreSettled: entry({ method: 'post', url: '/items/pharmacy', requireAuth: true, cms: true }),

  uploadStoreAptitude: entry<{ pharmacy_id: Id } & Partial<Record<LicencePictureField, Id>>>({
    method: 'post',
    url: '/api/v1/mp/manager/pharmacy/:pharmacy_id/image',
    requireAuth: true,
  }),

  getStoreOrder: entry<StoreOrderParams, MedicineOrderRecord[]>({
    method: 'get',
    url: '/api/v1/mp/manager/order',
    requireAuth: true,
    loading: true,
  }),

  getStoreDetail: entry<{ id: Id }, StoreOrderDetail>({
    method: 'get',
    url: '/api/v1/mp/manager/order/:id',
    requireAuth: true,
  }),

  getDrugstoreDetail: entry({ method: 'get', url: '/api/v1/mp/manager/order/:id', requireAuth: true }),

  // With the id alone it confirms the order, and with a ship request it ships it.
  editStoreOrderState: entry<{ id: Id } & Partial<ShipRequest>, { hasSync?: boolean }>({
    method: 'put',
    url: '/api/v1/mp/manager/order/delivery/:id',
    requireAuth: true,
  }),

  replaceUserConfirm: entry<{ id: Id; pharmacy_id: Id }>({
    method: 'put',
    url: '/api/v1/admin/pharmacy/order/confirm/:pharmacy_id/:id',
    requireAuth: true,
  }),

  cancelStoreOrder: entry({ method: 'put', url: '/api/v1/mp/user_order/cancel/:id', requireAuth: true }),

  cancelStoreOrder2: entry<{ id: Id; cancel_reason: string }>({
    method: 'put',
    url: '/api/v1/admin/pharmacy/order/cancel/:id',
    requireAuth: true,
  }),
}
