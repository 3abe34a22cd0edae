/*
 * Merges the call definitions of the areas into one object and derives from it the types that
 * callers use. Parameter and answer types are read back from each entry, so they are declared
 * once, in the area file. A new area takes effect only when it is imported and spread here. Where
 * two areas share a name, the later spread replaces the earlier one without a compile error, so
 * names must be unique across areas.
 */
import { accountApi } from './account'
import { addressApi } from './address'
import { afterSaleApi } from './afterSale'
import { archiveApi } from './archive'
import { authApi } from './auth'
import { broadcastApi } from './broadcast'
import { cartApi } from './cart'
import { collectionApi } from './collection'
import { complaintApi } from './complaint'
import { courseApi } from './course'
import { dashboardApi } from './dashboard'
import { doctorApi } from './doctor'
import type { ApiEntry } from './entry'
import { familyApi } from './family'
import { homeApi } from './home'
import { imApi } from './im'
import { labelApi } from './label'
import { linksApi } from './links'
import { liveApi } from './live'
import { liveMarketingApi } from './liveMarketing'
import { mallCounterApi } from './mallCounter'
import { mallOrderApi } from './mallOrder'
import { mallProductApi } from './mallProduct'
import { medicineApi } from './medicine'
import { memberApi } from './member'
import { notificationApi } from './notification'
import { orderApi } from './order'
import { packagesApi } from './packages'
import { pharmacyApi } from './pharmacy'
import { redPacketApi } from './redPacket'
import { salesApi } from './sales'
import { shareApi } from './share'
import { studentApi } from './student'
import { systemApi } from './system'
import { wecomApi } from './wecom'

/** Every call that the app can make, by name. Screens name an entry and never write a server path. */
export const apiCatalog = {
  ...accountApi,
  ...addressApi,
  ...afterSaleApi,
  ...archiveApi,
  ...authApi,
  ...broadcastApi,
  ...cartApi,
  ...collectionApi,
  ...complaintApi,
  ...courseApi,
  ...dashboardApi,
  ...doctorApi,
  ...familyApi,
  ...homeApi,
  ...imApi,
  ...labelApi,
  ...linksApi,
  ...liveApi,
  ...liveMarketingApi,
  ...mallCounterApi,
  ...mallOrderApi,
  ...mallProductApi,
  ...medicineApi,
  ...memberApi,
  ...notificationApi,
  ...orderApi,
  ...packagesApi,
  ...pharmacyApi,
  ...redPacketApi,
  ...salesApi,
  ...shareApi,
  ...studentApi,
  ...systemApi,
  ...wecomApi,
}

/**
 * Follows the keys of the merged object, so renaming an entry in its area file makes typed uses of
 * the old name fail to compile.
 */
export type ApiName = keyof typeof apiCatalog

/** What a caller hands to the entry `N`. */
export type ApiParams<N extends ApiName> = (typeof apiCatalog)[N] extends ApiEntry<infer P, unknown> ? P : never

/** The `data` with which the server answers the entry `N`. */
export type ApiData<N extends ApiName> = (typeof apiCatalog)[N] extends ApiEntry<infer _P, infer D> ? D : never

export function isApiName(value: unknown): value is ApiName {
  // Looks at own properties only, since `in` would also accept inherited names such as
  // `constructor`. A true answer narrows the value, so it can then index `apiCatalog`.
  return typeof value === 'string' && Object.prototype.hasOwnProperty.call(apiCatalog, value)
}
