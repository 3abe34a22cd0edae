/*
 * Narrows the page to what the shop code needs and gives it one shared logger.
 */
import { createLogger } from '@/utils/logger'
import type { LivePlayerPage } from '../page/createLivePlayerPage'

export type LiveProductShopContext = Pick<
  LivePlayerPage,
  'room' | 'clock' | 'events' | 'checkIsLiveManager' | 'getPackageListPharmacyId'
>

export const log = createLogger('live-product-shop')
