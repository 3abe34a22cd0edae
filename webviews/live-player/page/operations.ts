import { isListedManager } from '@/utils/liveRoom'
import { showModal, toast } from '../../shared/feedback'
import { hasHost, livePlayerNavigateBack, postMessageToLiveShell } from '../bridge'
import type { RoomState } from '../room/state'
import type { LivePlayerEntry } from './entry'

export const navigateBackOrHome = livePlayerNavigateBack

/** Tells the viewer why they cannot stay, and leaves the room once they have read it. */
export async function leaveWithNotice(content: string) {
  await showModal({ content, showCancel: false })
  navigateBackOrHome()
}

export const showViewerBlacklistedModal = () => leaveWithNotice('你已被拉黑')

/** For a chain of preconditions: says why when this one does not hold. */
export function holdsOrToast(condition: unknown, reason: string) {
  if (!condition) toast(reason)
  return Boolean(condition)
}

/** Outside the app a request would only wait for its time-out. */
export const requireHostOrToast = () => holdsOrToast(hasHost(), 'liveAppRequest 不可用（需在 App web-view 内）')

/** These checks read the reactive room state, so templates and computed values may call them. */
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

    requireLiveIdOrToast: () => holdsOrToast(room.liveId, '缺少直播间信息'),
    requireLiveImChannelIdOrToast: () => holdsOrToast(room.liveImChannelId, '缺少群频道信息，请稍后重试'),
  }
}
