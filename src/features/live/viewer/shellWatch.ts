import { apiRequest } from '@/common/request'
import { alert } from '@/platform/feedback'
import { goBackOrHome } from '@/platform/navigation'
import { isWechatLoggedIn } from '@/features/live/room/viewer'
import type { HostedRoom } from './room'
import { fetchWatchTime } from './standing'
import { createWatchReporter } from './watchReporter'

async function turnViewerAway(content: string) {
  await alert({ title: '提示', content, confirmText: '确定' })
  await goBackOrHome()
}

/** The host page's reporter for a room that was live when the viewer came in. */
export function createShellWatchReporter(
  room: HostedRoom,
  credited: number | undefined,
  onReported: (seconds: number) => void,
) {
  const subject = { id: room.liveId, period_id: room.periodId || undefined }
  return createWatchReporter({
    credited,
    fetchCredited: async () => (await fetchWatchTime(room)) ?? 0,
    isReporter: isWechatLoggedIn,
    // Not by `noMessage`: once the session has ended, the viewer has to sign in again, or would watch for nothing.
    send: (watch_time) => apiRequest('periodicdLive', { ...subject, watch_time, noMessageFor: ['refused', 'dropped'] }),
    onReported,
    onRefused: turnViewerAway,
  })
}
