import type { LiveManager } from '@/api/types/live'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { isListedManager } from '@/utils/liveRoom'
import { asText, firstText } from '@/utils/loose'
import { hasAnyRole } from '@/utils/roles'

// Facts about the signed-in user, read anew each time: a sign-in may change them while a room is open.

const userRecord = () => useUserStore().userInfo

/** Some servers send a single role as a text. */
const userRoles = () => [userRecord()?.roles].flat().map(asText)

/** An administrator of any kind manages every room. */
export const isAdminRole = () => userRoles().some((role) => /admin/i.test(role))

export const canViewerShareLive = () => hasAnyRole(userRoles(), ['manager', 'customer_service'])

export const getUserPhone = () => firstText(userRecord()?.phone)

export const getUserUnionId = () => firstText(userRecord()?.union_id)

export const isViewerLiveManager = (managers: readonly LiveManager[] | null | undefined) =>
  isAdminRole() || isListedManager(getUserPhone(), managers)

export function isWechatLoggedIn() {
  const wechatUserId = firstText(storage.get('wechat_user_id'), userRecord()?.wechat_user_id)
  return wechatUserId !== '' && getUserUnionId() !== ''
}
