import { hasAnyRole } from '@/utils/roles'
import type { MineMenuEntry } from './menus'

export interface MenuViewer {
  signedIn: boolean
  ios: boolean
  hasWechatId: boolean
  hasPendingRedPackets: boolean
  roles: readonly string[]
}

function isVisible(entry: MineMenuEntry, viewer: MenuViewer) {
  if (entry.requireRedPackets) return viewer.hasPendingRedPackets && !viewer.ios
  if (entry.role?.length) return hasAnyRole(viewer.roles, entry.role)
  if (entry.requireLogin && !viewer.signedIn) return false

  const lacksWechat = entry.requireWechatOnIos && viewer.ios && !viewer.hasWechatId
  return !lacksWechat || hasAnyRole(viewer.roles, entry.iosStaffRoles ?? [])
}

/** The entries of a menu that this user sees, in the menu's order. */
export const computeMenuVisibility = (menu: readonly MineMenuEntry[], viewer: MenuViewer) =>
  menu.filter((entry) => isVisible(entry, viewer))
