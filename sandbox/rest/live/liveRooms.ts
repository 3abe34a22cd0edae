/*
 * Answers what a viewer's page asks about a live room: its details, the viewer's role, bans,
 * counts and watch time. Some of these requests also serve course lessons, so they test isLesson
 * or isCourseBinding first and hand such ids to the course code. For real lives the state sits in
 * the viewer record of that room and user.
 */
import { NO_WATCH_PERMISSION } from '@/utils/liveRoom'
import { asNumber, asText } from '@/utils/loose'
import { refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { streamUrl } from '../../media/streams'
import { liveRoomOf, liveViewerOf } from '../../seed/live/liveRooms'
import { admitToLesson, bindToSharer, isCourseBinding } from '../courses/binding'
import { isLesson, lessonInfo, lessonProgress, noteLessonProgress } from '../courses/rooms'
import { accessToLiveTables } from '../sales/liveTables'

on('getBindLiveInfo', ({ params }) => liveRoomOf(params.id))

on('getLiveInfo', (request) => {
  const { params } = request
  // The spread order matters: admission runs before the lesson's details are read, and the details
  // win where both set a field.
  if (isLesson(params.id)) return { ...admitToLesson(request.user, params), ...lessonInfo(request.user, params.id) }
  // The older viewer page uses the platform's own player, which in a browser cannot read FLV.
  const room = liveRoomOf(params.id)
  // An empty play_url is passed on as it is, so a room without a stream does not get a made-up
  // address.
  return { ...room, play_url: room.play_url && streamUrl(room.id, 'm3u8') }
})

on('getLiveRole', ({ params, user, origin }) => {
  const access = accessToLiveTables(user, params.sharer_id, origin)
  if (isCourseBinding(params)) return { ...bindToSharer(user, params), ...access }
  // The ??= keeps the first sharer: a viewer who comes back through someone else's link stays with
  // the one already recorded.
  if (params.live_id) liveViewerOf(params.live_id, user.id).sharer_id ??= asText(params.sharer_id)
  return access
})

on('liveStreamingWatchCount', ({ params }) => {
  const room = liveRoomOf(params.id)
  return { watch_count: room.view_count, active_count: room.online_count, hot_count: room.heat }
})

on('checkLiveStreamingBlack', ({ params, user }) => {
  const { is_black, is_talk_black } = liveViewerOf(params.id, user.id)
  return { is_black, is_talk_black }
})

on('progressLive', ({ params, user }) =>
  isLesson(params.id) ? lessonProgress(user, params.id) : { watch_time: liveViewerOf(params.id, user.id).watch_time },
)

on('periodicdLive', ({ params, user }) => {
  if (isLesson(params.id)) return noteLessonProgress(user, params)
  const viewer = liveViewerOf(params.id, user.id)
  // A blacklisted viewer is refused before any time is recorded, with a code that sets this
  // refusal apart. Muting alone does not stop watching.
  if (viewer.is_black) refuse('你没有观看权限', { code: NO_WATCH_PERMISSION })
  // Watch time never goes down: with 120 stored, a report of 90 leaves 120 and one of 150 raises
  // it to 150.
  viewer.watch_time = Math.max(viewer.watch_time, asNumber(params.watch_time))
})
