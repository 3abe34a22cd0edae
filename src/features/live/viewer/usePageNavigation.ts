import { usePageReturn } from '@/composables/usePageShow'
import { toast } from '@/platform/feedback'
import { goBackOrHome, HOME_PATH, reLaunch, toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { firstText, type LooseRecord } from '@/utils/loose'
import { splitAddress } from '@/utils/url'

const COMPLAINT_PAGES = '/pages/live/files/complain/'

/** A complaint names the sharer through whom the viewer came. */
async function openComplainPage(url: string) {
  const namesSharer = 'sharer_id' in splitAddress(url).query
  const sharerId = namesSharer ? '' : firstText(storage.get('live_sharer_id'))
  const opened = await toPath(url, { sharer_id: sharerId || undefined })
  if (!opened) toast('打开投诉页失败')
  return opened
}

async function openPage(message: LooseRecord) {
  const url = firstText(message.url)
  if (!url) return false
  if (url.startsWith(COMPLAINT_PAGES)) return openComplainPage(url)
  const opened = await toPath(url, {}, { method: message.method === 'redirectTo' ? 'redirectTo' : 'navigateTo' })
  if (!opened) toast('打开页面失败')
  return opened
}

/**
 * Navigates for the viewer page, and ignores repeats. Its messages arrive some time after the taps, so a double tap
 * would otherwise open a page twice, or also close the page under the room.
 */
export function usePageNavigation() {
  let isAway = false
  usePageReturn(() => (isAway = false))

  async function goAway(navigate: () => Promise<boolean>) {
    if (isAway) return
    isAway = true
    if (!(await navigate())) isAway = false
  }

  return {
    navigateForPage: (message: LooseRecord) => goAway(() => openPage(message)),
    leaveRoom: () => goAway(async () => (await goBackOrHome()) || reLaunch(HOME_PATH)),
  }
}
