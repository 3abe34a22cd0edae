/*
 * Prepares the app at launch: restores the restart snapshot before the storage reads below, sets
 * up the device and logs the cached pharmacy.
 */
import { restoreRestartSnapshot } from '@/common/appRestartPersist'
import { currentPharmacy, getCurrentPharmacyId } from '@/common/pharmacyStorage'
import { device } from '@/platform/device'
import { storage } from '@/platform/storage'
import { isInEnterpriseWechat } from '@/platform/system'
import { createLogger } from '@/utils/logger'
import { onLinkTap } from './visibility'

const NONE = '(空)'

export function onAppLaunch() {
  restoreRestartSnapshot()
  device.runtime.lockPortrait()
  device.runtime.onLinkTap(onLinkTap)
  if (storage.get('live_on_air'))
    void import('@/features/live/broadcast/streamNotices').then((live) => live.endLeftLive())

  // Written or removed at every launch, so an entry left by an earlier launch inside enterprise
  // WeChat does not linger.
  if (isInEnterpriseWechat()) storage.set('environment', 'wxwork')
  else storage.remove('environment')

  const name = currentPharmacy().name
  createLogger('💊 药店ID').warn('当前缓存', 'app-launch', getCurrentPharmacyId() || NONE, name || NONE)
}
