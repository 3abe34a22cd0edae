/*
 * Picks the rows of the broadcaster's menu by testing three flags against one fixed table. The row
 * type is derived from what the function returns, so a key added to the table reaches the code
 * typed by it without a second list.
 */
import {
  CalendarCheck,
  MessageSquareOff,
  MessageSquareWarning,
  Power,
  ShieldCheck,
  UserRoundX,
  UsersRound,
  X,
} from 'lucide-static'
import { liveUserListTitles } from '@/utils/liveUserList'

export type MoreMenuRow = ReturnType<typeof moreMenuRows>[number]

export function moreMenuRows({
  isManager,
  isAdmin,
  isPushing,
}: Record<'isManager' | 'isAdmin' | 'isPushing', boolean>) {
  // The const assertion keeps each key a literal type. A manager who is neither admin nor pushing
  // gets audience, blacklist, mute, checkin and cancel, in that order.
  const rows = [
    { key: 'managers', label: liveUserListTitles.managers, icon: ShieldCheck, shown: isManager && isAdmin },
    { key: 'audience', label: liveUserListTitles.audience, icon: UsersRound, shown: isManager },
    { key: 'blacklist', label: liveUserListTitles.blacklist, icon: UserRoundX, shown: isManager },
    { key: 'mute', label: liveUserListTitles.mute, icon: MessageSquareOff, shown: isManager },
    { key: 'checkin', label: '发起打卡', icon: CalendarCheck, shown: isManager },
    { key: 'complain', label: '投诉', icon: MessageSquareWarning, shown: !isManager },
    { key: 'stopLive', label: '停播', icon: Power, shown: isPushing },
    { key: 'cancel', label: '取消', icon: X, shown: true },
  ] as const
  return rows.filter(({ shown }) => shown)
}
