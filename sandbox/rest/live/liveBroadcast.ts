/*
 * Serves the side of the person who broadcasts: the push address, the start and the end of a live,
 * and the endpoint that a phone pushes to. Starting and ending go through the controls of the
 * live, so a route and a tester change the room in the same way. A fault control can make the next
 * pushes fail.
 */
import { requireStaffOf } from '../../core/access'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import { web } from '../../core/web'
import { imUidOf } from '../../seed/account/users'
import { managedRoomOf } from '../../seed/live/liveAudience'
import { liveRoomOf, pushUrlOf } from '../../seed/live/liveRooms'
import { endLive, openLive, postLiveNotice } from './liveControls'

const ingest = defineState(() => ({ refusals: 0 }))

export const failPusher = control(
  'faults/fail-pusher',
  "Make the next start of a phone's broadcast fail",
  { times: ask('How many times', 1) },
  ({ times }: { times: number }) => void (ingest().refusals = times),
)

// Compares before it counts down: with refusals at 2, two pushes get 503 and the third gets 204.
// Below zero the test simply stays false.
web.post('/media/push', (context) => context.body(null, ingest().refusals-- > 0 ? 503 : 204))

on('getOnLineInfo', ({ params, user }) => {
  const room = managedRoomOf(params.id, user)
  return { ...room, push_url: pushUrlOf(room) }
})

on('openLiveObs', ({ params, user }) => {
  const { id } = managedRoomOf(params.id, user)
  // Opened silently, because the notice below replaces the usual one and adds who is streaming;
  // otherwise viewers would get open_live twice.
  openLive({ id, silent: true })
  postLiveNotice(id, 'open_live', { streamer_uid: imUidOf(user), streamer_union_id: user.union_id })
})

// Whoever works for the pharmacy may close it: the anchor may have lost the manager's role while on air.
on('stopLiveObs', ({ params, user }) => {
  const { id, pharmacy_id } = liveRoomOf(params.id)
  requireStaffOf(user, pharmacy_id)
  endLive({ id })
})
