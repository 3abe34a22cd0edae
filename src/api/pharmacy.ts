import { entry, signed } from './entry'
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
  getAllShop: signed<PageParams & { search: string }, PharmacyListing[]>('get /api/v1/mp/cms/items/pharmacy', {
    loading: true,
  }),

  getMeStore: signed<MyPharmaciesParams, PharmacyRecord[]>('get /api/v1/mp/manager/pharmacy/me'),

  getPharmacyInfo: signed<{ pharmacy_id: Id }, PharmacyProfile>('get /api/v1/mp/manager/pharmacy/:pharmacy_id'),

  getStoreDetailAll: entry<{ id: Id }, PharmacyProfile>({
    method: 'get',
    url: '/api/v1/mp/manager/pharmacy/:id',
    isAuth: true,
  }),

  getCrossPharmacy: signed<PageParams & { search: string }, PharmacyRecord[]>('get /api/v1/mp/manager/pharmacy/cross'),

  getPharmacySet: signed<{ pharmacy_id: Id }, PharmacySetting>('get /api/v1/admin/pharmacy/:pharmacy_id/setting'),

  getSettledToken: entry({ method: 'post', url: '/auth/login', cms: true }),

  addStoreSettled: signed('post /items/pharmacy', { cms: true }),

  uploadStoreAptitude: signed<{ pharmacy_id: Id } & Partial<Record<LicencePictureField, Id>>>(
    'post /api/v1/mp/manager/pharmacy/:pharmacy_id/image',
  ),

  getStoreOrder: signed<StoreOrderParams, MedicineOrderRecord[]>('get /api/v1/mp/manager/order', { loading: true }),

  getStoreDetail: signed<{ id: Id }, StoreOrderDetail>('get /api/v1/mp/manager/order/:id'),

  getDrugstoreDetail: signed('get /api/v1/mp/manager/order/:id'),

  // With the id alone it confirms the order, and with a ship request it ships it.
  editStoreOrderState: signed<{ id: Id } & Partial<ShipRequest>, { hasSync?: boolean }>(
    'put /api/v1/mp/manager/order/delivery/:id',
  ),

  replaceUserConfirm: signed<{ id: Id; pharmacy_id: Id }>('put /api/v1/admin/pharmacy/order/confirm/:pharmacy_id/:id'),

  cancelStoreOrder: signed('put /api/v1/mp/user_order/cancel/:id'),

  cancelStoreOrder2: signed<{ id: Id; cancel_reason: string }>('put /api/v1/admin/pharmacy/order/cancel/:id'),
}
