import { settings } from '@/common/settings'
import { device } from '@/platform/device'
import { isHarmonyOS } from '@/platform/system'
import { ignore } from '@/utils/async'
import { withQuery } from '@/utils/url'

function storeLink() {
  const platform = device.runtime.platform()
  if (platform === 'android') return `market://details?id=${settings.androidPackage}`
  if (platform === 'ios') return `itms-apps://${settings.appStoreHost}/app/${settings.appStoreId}`
  if (!isHarmonyOS()) return undefined
  const query = { id: settings.harmonyBundle, channelId: 'SHARE', source: 'appshare' }
  return withQuery(`https://${settings.appGalleryHost}/app/detail`, query)
}

export async function openStorePage() {
  const link = storeLink()
  if (link) await device.runtime.openStore(link).catch(ignore)
}
