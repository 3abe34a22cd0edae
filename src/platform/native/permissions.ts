/*
 * Asks Android for one permission at a time, after translating the app's name for it into the
 * system's.
 */
import { ignore } from '@/utils/async'
import { callUni } from '../callUni'
import type { Permission, PermissionService } from '../device/permissions'

const ANDROID_13 = 33

function androidName(permission: Permission) {
  if (permission === 'camera') return 'android.permission.CAMERA'
  if (permission === 'microphone') return 'android.permission.RECORD_AUDIO'
  // An unknown level counts as 0 and so gets the older storage permission; 33 and above get the
  // one for images.
  const { osAndroidAPILevel: level = 0 } = uni.getSystemInfoSync() as { osAndroidAPILevel?: number }
  return level >= ANDROID_13 ? 'android.permission.READ_MEDIA_IMAGES' : 'android.permission.READ_EXTERNAL_STORAGE'
}

export const permissions: PermissionService = {
  async request(permission) {
    const { granted = [] } = await callUni<{ granted?: string[] }>(({ success, fail }) =>
      plus.android.requestPermissions([androidName(permission)], success, fail),
    )
    // Only one permission was requested, so a single entry means yes. A refusal resolves with
    // false rather than rejecting.
    return granted.length > 0
  },

  openSettings: () => uni.openAppAuthorizeSetting({ fail: ignore }),
}
