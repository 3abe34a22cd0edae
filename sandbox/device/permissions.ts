import type { PermissionService } from '@/platform/device/permissions'
import { record } from './sheet'

let asking = false

/** Grants everything, unless session storage "sandbox-denied" names the permission. */
export const permissions: PermissionService = {
  async request(permission) {
    // Android answers a request that comes while another is open at once, and with nothing.
    if (asking) return false
    asking = true
    await record('permissions.request', { permission })
    asking = false
    return !sessionStorage.getItem('sandbox-denied')?.includes(permission)
  },

  openSettings: () => void record('permissions.openSettings'),
}
