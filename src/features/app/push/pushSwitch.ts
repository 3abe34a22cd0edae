import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { isAndroid } from '@/platform/system'

const OFF = [undefined, false, 'false', 0, '0']

/** Push runs on Android only, which includes the HarmonyOS phones that run the Android package. */
export const isAndroidPlatform = () => isAndroid() || device.runtime.platform() === 'android'

export const isPushEnabled = () => !OFF.includes(storage.get('app_push_enabled'))

export const setPushEnabled = (enabled: boolean) => storage.set('app_push_enabled', enabled)
