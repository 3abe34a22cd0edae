import { device } from '@/platform/device'
import type { AppVersionInfo } from '@/platform/device/runtime'

/** The installed version. Never fails: what the system does not tell is empty. */
export const getAppVersionInfo = (): Promise<AppVersionInfo> =>
  device.runtime.version().catch(() => ({ version: '', versionCode: '' }))
