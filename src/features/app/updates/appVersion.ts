import type { UpdateCheckAnswer } from '@/api/types/app'
import { tryRequest } from '@/common/request'
import { device } from '@/platform/device'
import type { AppVersionInfo } from '@/platform/device/runtime'
import { asRecord } from '@/utils/loose'

/** The installed version. Never fails: what the system does not tell is empty. */
export const getAppVersionInfo = (): Promise<AppVersionInfo> =>
  device.runtime.version().catch(() => ({ version: '', versionCode: '' }))

/** What the server says of the installed version; undefined when the request fails. */
export async function fetchRelease(fallbackVersion = 'H5'): Promise<Partial<UpdateCheckAnswer> | undefined> {
  const version = (await getAppVersionInfo()).version || fallbackVersion
  const answer = await tryRequest('checkApp', { app_type: device.runtime.platform(), version })
  return answer && asRecord(answer.data ?? answer)
}
