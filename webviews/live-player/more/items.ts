/*
 * Holds the entries of the "more" sheet and picks those that a given standing may see. The picked
 * entries keep the order of the table, so moving a row moves it on the sheet.
 */
import {
  CalendarCheck,
  Gift,
  MessageSquareOff,
  MessageSquareWarning,
  PartyPopper,
  ShieldCheck,
  UserRoundX,
  UsersRound,
  X,
} from 'lucide-static'
import { liveUserListTitles as titles } from '@/utils/liveUserList'

export type Standing = 'viewer' | 'manager' | 'administrator'

const MANAGERS: Standing[] = ['manager', 'administrator']
const EVERYBODY: Standing[] = ['viewer', ...MANAGERS]

/**
 * `as const` keeps the keys literal, and `MoreSheetKey` is derived from them.
 */
const ITEMS = [
  { key: 'managers', label: titles.managers, icon: ShieldCheck, shownTo: ['administrator'] },
  { key: 'audience', label: titles.audience, icon: UsersRound, shownTo: MANAGERS },
  { key: 'blacklist', label: titles.blacklist, icon: UserRoundX, shownTo: MANAGERS },
  { key: 'mute', label: titles.mute, icon: MessageSquareOff, shownTo: MANAGERS },
  { key: 'checkin', label: '发起打卡', icon: CalendarCheck, shownTo: MANAGERS },
  { key: 'complain', label: '投诉', icon: MessageSquareWarning, shownTo: ['viewer'] },
  { key: 'activity_list', label: '活动列表', icon: PartyPopper, shownTo: EVERYBODY },
  { key: 'my_prizes', label: '我的奖品', icon: Gift, shownTo: EVERYBODY },
  { key: 'cancel', label: '取消', icon: X, shownTo: EVERYBODY },
] as const

export type MoreSheetKey = (typeof ITEMS)[number]['key']

/**
 * `some` with a comparison accepts any standing, whereas `includes` on the narrow literal lists
 * would not type-check. A viewer gets four entries, starting with the complaint.
 */
export const moreSheetItemsFor = (standing: Standing) =>
  ITEMS.filter(({ shownTo }) => shownTo.some((allowed) => allowed === standing))
