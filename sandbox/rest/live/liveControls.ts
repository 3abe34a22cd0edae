import type { Id } from '@/api/types/common'
import { MessageType } from '@/utils/imMessage'
import { control } from '../../core/controls'
import { guest, postToGroup, seedMessages } from '../../im'
import { breakStream, restoreStream, streamUrl } from '../../media/streams'
import { LiveId, liveRoomOf } from '../../seed/live/liveRooms'

const CHAT_HISTORY = [
  ['桂花飘香', '林药师好，准时来听课了'],
  ['老周爱下棋', '天一冷血压就高，降压药要加量吗？'],
  ['平安是福', '早上起床量血压是先吃药还是先量？'],
] as const

seedMessages(() => {
  const { room_id } = liveRoomOf(LiveId.live)
  for (const [name, text] of CHAT_HISTORY) postToGroup(room_id, text, { from: guest(name) })
})

/** Sends a notice of the server to everybody in a room, which is named by its entity id or its bind id. */
export function postLiveNotice(liveId: unknown, sub_type: string, fields: object = {}) {
  const { id, room_id } = liveRoomOf(liveId)
  return postToGroup(room_id, { type: MessageType.notice, sub_type, live_id: id, ...fields })
}

export const openLive = control(
  'open-live',
  'Start a live and tell its viewers; with "silent" they have to find out by polling',
  { id: LiveId.draft, silent: false },
  ({ id, silent }: { id: Id; silent?: boolean }) => {
    const room = liveRoomOf(id)
    Object.assign(room, { status: 'live', play_url: streamUrl(room.id) })
    restoreStream(room)
    if (!silent) postLiveNotice(id, 'open_live')
  },
)

export const endLive = control(
  'end-live',
  'End a live and tell its viewers; with "silent" only its stream breaks off',
  { id: LiveId.live, silent: false },
  ({ id, silent }: { id: Id; silent?: boolean }) => {
    const room = liveRoomOf(id)
    Object.assign(room, { status: 'ended', play_url: '' })
    if (silent) breakStream(room)
    else postLiveNotice(id, 'close_live')
  },
)

control(
  'live-notice',
  "Send any notice to a live's viewers",
  { id: LiveId.live, sub_type: 'warn_streamer', fields: { nickname: '林静' } },
  ({ id, sub_type, fields }: { id: Id; sub_type: string; fields?: object }) => postLiveNotice(id, sub_type, fields),
)
