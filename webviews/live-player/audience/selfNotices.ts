import type { LiveChatRow } from '@/api/types/liveChat'
import { isListedManager } from '@/utils/liveRoom'
import { toast } from '../../shared/feedback'
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { createOnceGuard } from '../page/onceGuard'

/**
 * Applies the moderation notices that name this very viewer. The first history is older than the page's own query; a
 * later one brings what the viewer has missed on another page, of which only the mute still matters.
 */
export function followSelfNotices(page: Pick<LivePlayerPage, 'entry' | 'room' | 'events' | 'blacklistViewer'>) {
  const { entry, room } = page
  const isNew = createOnceGuard()
  let histories = 0

  function handleLiveSelfApply({ liveSelfApply: notice }: LiveChatRow, replace: boolean) {
    if (!notice || !isNew(notice.msgKey) || (replace && histories === 1)) return
    if (notice.kind === 'im_muted' || notice.kind === 'im_unmuted') {
      room.viewerIsTalkBlack = notice.kind === 'im_muted'
      return
    }
    if (replace) return
    switch (notice.kind) {
      case 'im_blacklisted':
        return page.blacklistViewer()
      case 'im_removed_live_manager':
        room.liveManagersBrief = room.liveManagersBrief.filter((one) => !isListedManager(entry.viewerPhone, [one]))
        return toast('你已被移除直播间管理员角色')
    }
  }

  page.events.on('chatBatch', (_, replace) => void (replace && histories++))
  page.events.on('chatRow', handleLiveSelfApply)
}
