/*
 * Handles what surrounds the chat of a live: banned words, likes, the pinned comment and the
 * check-in of viewers. Likes and the pin sit on one board for each live, which the routes read and
 * change directly. Pins and check-ins are also announced to the room, so viewers need not ask for
 * them.
 */
import type { Id } from '@/api/types/common'
import { MessageType } from '@/utils/imMessage'
import { asNumber } from '@/utils/loose'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { postToGroup } from '../../im'
import { BANNED_WORD, liveBoardOf, managedRoomOf } from '../../seed/live/liveAudience'
import { aLive, liveRoomOf, liveViewerOf } from '../../seed/live/liveRooms'
import { postLiveNotice } from './liveControls'

const CHECKIN_SECONDS = 60

on('wukongMessageCheckBanned', ({ params, user }) => ({
  is_block: params.text.includes(BANNED_WORD) || liveViewerOf(params.live_id, user.id).is_talk_black,
}))

on('getLiveLikeCount', ({ params }) => ({ like_count: liveBoardOf(params.id).likes }))

on('postLiveLike', ({ params }) => {
  const board = liveBoardOf(params.live_id)
  // Adds the count that was sent, so likes may arrive in batches: 12 likes and a count of 5 give
  // 15 + 2 = 17.
  board.likes += asNumber(params.count)
  return { like_count: board.likes }
})

on('getLivePinComment', ({ params }) => liveBoardOf(params.id).pinned ?? null)

on('postLivePinComment', ({ params: { id, nickname, content }, user }) => {
  // managedRoomOf runs before the board is changed, so an error from it leaves the old pin and
  // sends no notice. A new pin replaces the previous one.
  liveBoardOf(managedRoomOf(id, user).id).pinned = { nickname, content }
  postLiveNotice(id, 'pin_comment_pin', { nickname, content })
})

on('deleteLivePinComment', ({ params: { id }, user }) => {
  // The read route turns this undefined into null.
  liveBoardOf(managedRoomOf(id, user).id).pinned = undefined
  postLiveNotice(id, 'pin_comment_unpin')
})

export const startCheckin = control(
  'live/live-checkin',
  "Ask a live's viewers to confirm that they are watching",
  { id: aLive(), duration: ask('Seconds to answer', CHECKIN_SECONDS) },
  ({ id, duration = CHECKIN_SECONDS }: { id: Id; duration?: number }) =>
    void postToGroup(liveRoomOf(id).room_id, { type: MessageType.liveCheckin, duration }),
)

// Passes no duration, so viewers get the default of 60 seconds.
on('postCheckinLiveStreaming', ({ params, user }) => startCheckin({ id: managedRoomOf(params.id, user).id }))

on('postCheckinUserLive', ({ params, user }) => {
  // The mark is kept for each viewer of each live; it is set here and nowhere cleared in this
  // module.
  liveViewerOf(params.id, user.id).checked_in = true
})
