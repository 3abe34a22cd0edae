/*
 * Takes the user to this app's page in the store that belongs to the phone's platform. The link is
 * built first, and a platform without one ends the attempt quietly; a failed opening goes to
 * `explain`, which alerts only for the code 'unavailable'.
 */
import { settings } from '@/common/settings'
import { device } from '@/platform/device'
import type { DeviceError } from '@/platform/device/DeviceError'
import { alert } from '@/platform/feedback'
import { isHarmonyOS } from '@/platform/system'
import { withQuery } from '@/utils/url'

function storeLink() {
  const platform = device.runtime.platform()
  if (platform === 'android') return `market://details?id=${settings.androidPackage}`
  if (platform === 'ios') return `itms-apps://${settings.appStoreHost}/app/${settings.appStoreId}`
  // Asked last, so a HarmonyOS phone that reports 'android' gets the market link.
  if (!isHarmonyOS()) return undefined
  const query = { id: settings.harmonyBundle, channelId: 'SHARE', source: 'appshare' }
  return withQuery(`https://${settings.appGalleryHost}/app/detail`, query)
}

async function explain({ code, message }: DeviceError) {
  if (code === 'unavailable') await alert({ title: '提示', content: message })
}

export async function openStorePage() {
  const link = storeLink()
  if (link) await device.runtime.openStore(link).catch(explain)
}
