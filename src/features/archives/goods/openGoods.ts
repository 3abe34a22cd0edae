import type { PackageRecord } from '@/api/types/packages'
import { MEDICINE_DETAIL_PATH, PACKAGE_DETAIL_PATH } from '@/features/shop/medicines/routes'
import { toPath } from '@/platform/navigation'
import type { CartItem } from '@/store/orderTargets'

/** The `canbuy` that opens the package page without its purchase bar. */
export const VIEW_ONLY = 2

export const viewPackage = ({ id, medicine_set_id }: PackageRecord) =>
  toPath(PACKAGE_DETAIL_PATH, { id, medicine_set_id, canbuy: VIEW_ONLY })

export const viewProduct = ({ medicine }: CartItem) => toPath(MEDICINE_DETAIL_PATH, { id: medicine?.id })
