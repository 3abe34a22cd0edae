/*
 * Opens the page named in a message and shows a toast if that does not succeed; complaint pages
 * are first given a sharer.
 */
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { firstText, type LooseRecord } from '@/utils/loose'
import { splitAddress } from '@/utils/url'

const COMPLAINT_PAGES = '/pages/live/files/complain/'

/** A complaint names the sharer through whom the viewer came. */
async function openComplainPage(url: string) {
  // A sharer_id in the address wins, even an empty one, since only the presence of the key is
  // tested. The stored one is used otherwise.
  const namesSharer = 'sharer_id' in splitAddress(url).query
  const sharerId = namesSharer ? '' : firstText(storage.get('live_sharer_id'))
  if (!(await toPath(url, { sharer_id: sharerId || undefined }))) toast('打开投诉页失败')
}

export async function navigateForPage(message: LooseRecord) {
  const url = firstText(message.url)
  if (!url) return
  if (url.startsWith(COMPLAINT_PAGES)) return openComplainPage(url)
  // Anything but redirectTo becomes navigateTo, so a message can choose between these two ways
  // only.
  const method = message.method === 'redirectTo' ? 'redirectTo' : 'navigateTo'
  if (!(await toPath(url, {}, { method }))) toast('打开页面失败')
}
