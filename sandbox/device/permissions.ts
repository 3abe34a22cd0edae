import type { PermissionService } from '@/platform/device/permissions'
import { record } from './sheet'

/** Grants everything, unless session storage "sandbox-denied" names the permission. */
export const permissions: PermissionService = {
  async request(permission) {
    await record('permissions.request', { permission })
    return !sessionStorage.getItem('sandbox-denied')?.includes(permission)
  },

  openSettings: () => void record('permissions.openSettings'),
}
