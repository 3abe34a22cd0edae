import { ignore } from '@/utils/async'
import type { PermissionService } from '../device/permissions'

/** A browser asks by itself at the first use, and a page cannot open its settings. */
export const permissions: PermissionService = {
  request: () => Promise.resolve(true),
  openSettings: ignore,
}
