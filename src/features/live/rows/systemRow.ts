import type { LiveChatRow } from '@/api/types/liveChat'
import { SYSTEM_UID } from '@/utils/imUid'
import { SYSTEM_NICK, type RoomMessage } from './message'

/** A line that the room itself says. */
export const buildSystemRow = ({ sender }: RoomMessage, msgKey: string, text: string): LiveChatRow => ({
  id: msgKey,
  fromUid: sender || SYSTEM_UID,
  nick: SYSTEM_NICK,
  text,
  mine: false,
  skipChatListRow: false,
})
