import { reactive, ref, shallowRef } from 'vue'
import type { LivePlayerQuery, LiveRoomInfo } from '@/api/types/live'
import { useLatest } from '@/composables/useLatest'
import { useOnScreen } from '@/composables/useOnScreen'
import { toast } from '@/platform/feedback'
import { redirectTo } from '@/platform/navigation'
import { failureText, hasCode } from '@/utils/failure'
import { NO_WATCH_PERMISSION } from '@/utils/liveRoom'
import { log } from '@/features/live/room/log'
import { LIVE_PUSHER_PATH } from '@/features/live/room/paths'
import { getUserUnionId, isViewerLiveManager } from '@/features/live/room/viewer'
import { buildHtmlQuery } from './playerQuery'
import { isFedByEncoder, toHostedRoom, type HostedRoom } from './room'
import { bindLiveSharer, fetchRoomRecord } from '@/features/live/room/roomRequests'
import type { LiveEntry } from './shellQuery'
import { fetchViewerStanding, type ViewerStanding } from './standing'
import { useWatchOnlyPoll } from './useWatchOnlyPoll'

/** One opening of the viewer page; a reload of the room makes another. */
export interface ViewerOpening {
  serial: number
  room: HostedRoom
  standing: ViewerStanding
  query: LivePlayerQuery
}

/** Loads the room and decides where this viewer goes: to the sign-in, to the broadcasting page or into the viewer. */
export function useRoomLoader(entry: LiveEntry, onNeedsLogin: () => void) {
  const loading = ref(false)
  const errorText = ref('')
  const opening = shallowRef<ViewerOpening>()
  const latest = useLatest()
  const poll = useWatchOnlyPoll(entry.bindId)
  // A sign-in on a page above reloads the room. Opened under that page, the web view would play unseen
  // and, in a browser, never get its size; and a redirect would replace the wrong page.
  const untilOnScreen = useOnScreen()

  async function openLiveViewer(record: LiveRoomInfo, isLatest: () => boolean) {
    const room = toHostedRoom(record, entry.bindId)
    const standing = await fetchViewerStanding(room)
    await untilOnScreen()
    if (!isLatest()) return
    const serial = (opening.value?.serial ?? 0) + 1
    opening.value = { serial, room, standing, query: buildHtmlQuery(record, room, standing) }
  }

  async function admit(record: LiveRoomInfo, isLatest: () => boolean) {
    const { managers, status } = toHostedRoom(record, entry.bindId)
    const isManager = isViewerLiveManager(managers)
    if (!isManager && !getUserUnionId()) return onNeedsLogin()

    if (isManager && status === 'draft' && !entry.watchOnly && !isFedByEncoder(record)) {
      if (!(await redirectTo(LIVE_PUSHER_PATH, { live_id: entry.bindId }))) toast('打开推流页失败')
      return
    }

    await openLiveViewer(record, isLatest)
    if (entry.watchOnly && status === 'draft' && isLatest()) {
      void poll.pollWatchOnlyDraftStatus().then((started) => started && openLiveViewer(started, isLatest))
    }
  }

  function showFailure(error: unknown) {
    log.warn('getBindLiveInfo', error)
    if (hasCode(error, NO_WATCH_PERMISSION)) {
      errorText.value = failureText(error, '加载失败')
    } else {
      errorText.value = '加载失败，请稍后重试'
      toast('加载失败')
    }
  }

  async function loadLiveRoom() {
    const isLatest = latest.begin()
    poll.stop()
    loading.value = true
    errorText.value = ''
    // What was opened for the last sign-in is about to go, and with it whatever the viewer would still type there.
    opening.value = undefined
    if (!entry.skipBind) bindLiveSharer(entry.link)
    try {
      const record = await fetchRoomRecord(entry.bindId)
      await untilOnScreen()
      if (isLatest()) await admit(record, isLatest)
    } catch (error) {
      if (isLatest()) showFailure(error)
    } finally {
      if (isLatest()) loading.value = false
    }
  }

  return reactive({ loading, errorText, opening, loadLiveRoom })
}
