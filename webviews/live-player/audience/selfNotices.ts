import type { LiveChatRow } from '@/api/types/liveChat'
import { isListedManager } from '@/utils/liveRoom'
import { toast } from '../../shared/feedback'
import type { LivePlayerPage } from '../page/createLivePlayerPage'
import { createOnceGuard } from '../page/onceGuard'

/** Applies the moderation notices that name this very viewer. Those in the history are over and done with. */
export function followSelfNotices(page: Pick<LivePlayerPage, 'entry' | 'room' | 'events' | 'blacklistViewer'>) {
  const { entry, room } = page
  const isNew = createOnceGuard()

  function handleLiveSelfApply({ liveSelfApply: notice }: LiveChatRow, replace: boolean) {
    if (replace || !notice || !isNew(notice.msgKey)) return
    switch (notice.kind) {
      case 'im_blacklisted':
        return page.blacklistViewer()
      case 'im_muted':
      case 'im_unmuted':
        room.viewerIsTalkBlack = notice.kind === 'im_muted'
        return
      case 'im_removed_live_manager':
        room.liveManagersBrief = room.liveManagersBrief.filter((one) => !isListedManager(entry.viewerPhone, [one]))
        return toast('你已被移除直播间管理员角色')
    }
  }

  page.events.on('chatRow', handleLiveSelfApply)
}
