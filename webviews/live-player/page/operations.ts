import { isListedManager } from '@/utils/liveRoom'
import { showModal, toast } from '../../shared/feedback'
import { livePlayerNavigateBack, postMessageToLiveShell } from '../bridge'
import type { RoomState } from '../room/state'
import type { LivePlayerEntry } from './entry'

export const navigateBackOrHome = livePlayerNavigateBack

/** Tells the viewer why they cannot stay, and leaves the room once they have read it. */
export async function leaveWithNotice(content: string) {
  await showModal({ content, showCancel: false })
  navigateBackOrHome()
}

export const showViewerBlacklistedModal = () => leaveWithNotice('你已被拉黑')

/** The tests follow the room's state, so templates and computed values may call them. */
export function createPermissions(entry: LivePlayerEntry, room: RoomState) {
  const hasViewerWechatLogin = () => entry.viewerUnionId !== ''

  return {
    checkIsLiveManager: () => entry.viewerFullManage || isListedManager(entry.viewerPhone, room.liveManagersBrief),
    checkCanShareLive: () => entry.viewerCanShareLive,
    hasViewerWechatLogin,

    /** Without the login the host offers it; the action that asked is dropped. */
    requireViewerWechatLogin() {
      if (!hasViewerWechatLogin()) postMessageToLiveShell({ type: 'liveWechatLoginRequest' })
      return hasViewerWechatLogin()
    },

    requireLiveImChannelIdOrToast() {
      if (!room.liveImChannelId) toast('缺少群频道信息，请稍后重试')
      return room.liveImChannelId !== ''
    },
  }
}
