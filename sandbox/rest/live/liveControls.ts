/*
 * Starts and ends lives, sends notices to their rooms and disturbs their streams on demand. The
 * room's status and play address are changed first, then its stream, then its viewers are told, so
 * whoever reacts to a notice finds the new state. Other modules reuse the notice function and the
 * open and end controls. A silent change sends no notice, which leaves viewers to notice it by
 * themselves.
 */
import type { Id } from '@/api/types/common'
import { MessageType } from '@/utils/imMessage'
import { ask, control } from '../../core/controls'
import { floodGroup, guest, postToGroup, seedMessages } from '../../im'
import { breakStream, closeStream, restoreStream, stallStream, streamUrl } from '../../media/streams'
import { aLive, LiveId, liveRoomOf } from '../../seed/live/liveRooms'
import { beijingClock } from '../../seed/time'

const CHAT_HISTORY = [
  ['桂花飘香', '林药师好，准时来听课了'],
  ['老周爱下棋', '天一冷血压就高，降压药要加量吗？'],
  ['平安是福', '早上起床量血压是先吃药还是先量？'],
] as const

// Gives the default live a few lines of chat, each from its own guest, so that a viewer does not
// enter an empty room.
seedMessages(() => {
  const { room_id } = liveRoomOf(LiveId.live)
  for (const [name, text] of CHAT_HISTORY) postToGroup(room_id, text, { from: guest(name) })
})

/** Sends a notice of the server to everybody in a room, which is named by its entity id or its bind id. */
export function postLiveNotice(liveId: unknown, sub_type: string, fields: object = {}) {
  // The lookup accepts either id, but the notice carries the entity id. The extra fields are
  // spread last, so a field called live_id or sub_type would replace the one set here.
  const { id, room_id } = liveRoomOf(liveId)
  return postToGroup(room_id, { type: MessageType.notice, sub_type, live_id: id, ...fields })
}

export const openLive = control(
  'live/open-live',
  'Start a live',
  { id: aLive(LiveId.draft), silent: ask('Without a notice, so that viewers find out by polling', false) },
  ({ id, silent }: { id: Id; silent?: boolean }) => {
    const room = liveRoomOf(id)
    Object.assign(room, { status: 'live', play_url: streamUrl(room.id), start_time: beijingClock(0) })
    // A silent end leaves the stream broken. Restoring it here lets the same live be opened again.
    restoreStream(room)
    if (!silent) postLiveNotice(id, 'open_live')
  },
)

export const endLive = control(
  'live/end-live',
  'End a live',
  { id: aLive(), silent: ask('Without a notice, so that its stream just breaks off', false) },
  ({ id, silent }: { id: Id; silent?: boolean }) => {
    const room = liveRoomOf(id)
    // The empty address takes the stream away from viewers who load the room from now on.
    Object.assign(room, { status: 'ended', play_url: '' })
    // A silent end cuts the stream, as that is the only sign viewers get. Otherwise the notice is
    // the sign and the stream is left alone.
    if (silent) breakStream(room)
    else postLiveNotice(id, 'close_live')
  },
)

// Sends kinds of notice that have no control of their own; the fields are merged into the notice
// as given.
control(
  'live/live-notice',
  "Send any notice to a live's viewers",
  {
    id: aLive(),
    sub_type: ask('Kind of notice', 'warn_streamer'),
    fields: ask('Its fields, as JSON', { nickname: '林静' }),
  },
  ({ id, sub_type, fields }: { id: Id; sub_type: string; fields?: object }) => postLiveNotice(id, sub_type, fields),
)

control(
  'live/flood-chat',
  "Let a crowd write in a live's chat",
  { id: aLive(), count: ask('How many lines', 100) },
  ({ id, count }: { id: Id; count: number }) => floodGroup({ group: liveRoomOf(id).room_id, count }),
)

// The stream functions are passed directly and get the control's whole input, an object with the
// live's id. They act on the stream alone: the room keeps its status and play address.
control('faults/break-stream', "Cut a live's stream and refuse new players", { id: aLive() }, breakStream)
control(
  'faults/close-stream',
  'End the stream in good order, as a server does that restarts',
  { id: aLive() },
  closeStream,
)
control('faults/stall-stream', 'Keep the players connected but send them nothing', { id: aLive() }, stallStream)
control('faults/restore-stream', 'Let a broken or stalled stream flow again', { id: aLive() }, restoreStream)
