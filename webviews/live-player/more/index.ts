/*
 * Runs the "more" sheet of the live page: which entries it offers to this viewer, whether it is
 * open, and what a tap on an entry does. User lists, the activity list and prizes are opened
 * through the given links, while check-in and the complaint are handled from here. Actions that
 * need a live id or the host check for them first and stop if it is missing.
 */
import { computed, reactive, ref } from 'vue'
import { ignoreApiError } from '@/utils/failure'
import { liveUserListTitles, type LiveUserListKind } from '@/utils/liveUserList'
import { toast } from '../../shared/feedback'
import { liveAppRequest } from '../bridge'
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { requireHostOrToast } from '../page/operations'
import { createComplaint } from './complaint'
import { moreSheetItemsFor, type MoreSheetKey } from './items'

const ACTIVITY_LIST_DELAY_MS = 50

/** What the sheet opens in other modules. */
interface MoreSheetLinks {
  openUserListPanel(kind: LiveUserListKind): unknown
  openActivityList(): unknown
  openMyPrizes(): unknown
}

export type MoreSheet = ReturnType<typeof initLiveMoreSheet>

/**
 * Whatever has a title in `liveUserListTitles` counts as a list, so a new title there also changes
 * how a key is routed.
 */
const isUserList = (key: string): key is LiveUserListKind => key in liveUserListTitles

export function initLiveMoreSheet(page: LivePlayerPage, links: MoreSheetLinks) {
  const { entry, room, clock } = page
  const isOpen = ref(false)
  const complaint = createComplaint(page)

  // Full management comes from the entry and outranks the manager check.
  const items = computed(() => {
    if (entry.viewerFullManage) return moreSheetItemsFor('administrator')
    return moreSheetItemsFor(page.checkIsLiveManager() ? 'manager' : 'viewer')
  })

  async function startCheckin() {
    // The checks run from left to right and stop at the first that fails, so at most one of them
    // complains.
    if (!page.requireLiveIdOrToast() || !page.requireLiveImChannelIdOrToast() || !requireHostOrToast()) return
    // `room_id` takes the IM channel id, not the live id.
    const payload = { id: room.liveId, room_id: room.liveImChannelId }
    if (await liveAppRequest('postCheckinLiveStreaming', payload).catch(ignoreApiError)) toast('打卡已发起')
  }

  function openLiveActivityList() {
    // Refreshed first, so the list opens against the current watch time.
    page.watchGate.refresh()
    links.openActivityList()
  }

  const openMoreSheet = () => void (isOpen.value = true)
  const closeMoreSheet = () => void (isOpen.value = false)

  function onMoreSheetAction(key: MoreSheetKey) {
    // The sheet stays open under a list, so that going back from the list returns to it.
    if (isUserList(key)) return links.openUserListPanel(key)

    closeMoreSheet()
    // `cancel` has no case of its own: closing the sheet above is its whole effect.
    switch (key) {
      case 'checkin':
        return startCheckin()
      case 'complain':
        return complaint.openLiveComplainFromSheet()
      case 'activity_list':
        // The delay runs on the page's clock, so leaving the page within it drops the opening.
        return page.requireLiveIdOrToast() && clock.after(ACTIVITY_LIST_DELAY_MS, openLiveActivityList)
      case 'my_prizes':
        return links.openMyPrizes()
    }
  }

  return reactive({ isOpen, items, complaint, openMoreSheet, closeMoreSheet, onMoreSheetAction })
}
