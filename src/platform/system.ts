import { ignore } from '@/utils/async'
import { isTrue } from '@/utils/loose'
import { device } from './device'
import { emit } from './events'
import { storage } from './storage'

export const isAndroid = () => device.system.os() === 'android'
export const isIosDevice = () => device.system.os() === 'ios'
export const isHarmonyOS = () => device.system.os() === 'harmony'

/** The system's name as the server knows it; a browser counts as Android. */
export function getPlatformName() {
  const os = device.system.os()
  return os === 'web' ? 'android' : os
}

export function isInEnterpriseWechat() {
  try {
    return (uni.getSystemInfoSync() as { environment?: string }).environment === 'wxwork'
  } catch {
    return false
  }
}

export function isTablet() {
  try {
    return uni.getSystemInfoSync().deviceType === 'pad'
  } catch {
    return false
  }
}

/** On iOS the server decides whether the parts that depend on a sign-in may show. */
export const isLoginDisplayAllowed = () => !isIosDevice() || isTrue(storage.get('login_display_ios'))

export function setLoginDisplayIos(flag: unknown) {
  if (!isIosDevice()) return
  storage.set('login_display_ios', flag === true)
  emit('loginDisplayIosSynced')
}

/** All that the framework knows of the phone, for an error report. */
export const systemInfo = (): object => uni.getSystemInfoSync()

export const statusBarHeight = () => uni.getWindowInfo().statusBarHeight ?? 0

/** `maxWidth` of pages.json, which holds in a browser only. */
const WEB_COLUMN_PX = 480

/** The room that the app has: on a wide browser window, its column. */
export function windowSize() {
  const { windowWidth, windowHeight } = uni.getWindowInfo()
  return { width: device.system.origin() ? Math.min(windowWidth, WEB_COLUMN_PX) : windowWidth, height: windowHeight }
}

export type ScreenMetrics = ReturnType<typeof screenMetrics>

/** In px. */
export function screenMetrics() {
  const { screenHeight, safeAreaInsets } = uni.getWindowInfo()
  const { width, height } = windowSize()
  return {
    width,
    height: height || screenHeight || 667,
    statusBar: statusBarHeight(),
    bottomInset: safeAreaInsets?.bottom ?? 0,
  }
}

/** The app draws its own tab bar. */
export function hideNativeTabBar() {
  uni.hideTabBar({ fail: ignore })
}
