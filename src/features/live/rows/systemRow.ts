import type { LiveChatRow } from '@/api/types/liveChat'
import { SYSTEM_UID } from '@/utils/imUid'
import { liveImRowId } from './keys'
import { SYSTEM_NICK, type RoomMessage } from './message'

/** A line that the room itself says. */
export const buildSystemRow = ({ fields, sender }: RoomMessage, msgKey: string, text: string): LiveChatRow => ({
  id: liveImRowId(fields, msgKey),
  fromUid: sender || SYSTEM_UID,
  nick: SYSTEM_NICK,
  text,
  mine: false,
  skipChatListRow: false,
})
