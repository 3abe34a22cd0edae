/*
 * Keeps the table that turns a short scene number into a page path or a query string, with an
 * expiry for each. The seeded codes have fixed ids in `SceneId`, while `mapScene` inserts further
 * ones and returns the id that the table gives them. An expiry is a point in time, so a code for 2
 * hours is stored as the present plus 7,200,000 ms, and one that never ends as `Infinity`, which
 * is later than any clock time.
 */
import { ask, control } from '../../core/controls'
import { defineTable } from '../../core/state'
import { RoomLessonId } from '../courses/recordings'
import { ENROLLING_PERIOD_ID, LessonId } from '../courses/courses'
import { LiveBindId } from '../live/liveRooms'
import { accounts } from '../account/users'

export interface SceneCode {
  id: number
  value: string
  /** Milliseconds since the epoch. */
  expiresAt: number
}

const HOUR_MS = 3_600_000
const LIVE_INVITATION = `pages/live/files/livePlayer/indexHybrid?live_id=${LiveBindId.live}&sharer_id=${accounts.service.id}`

const SHARER = `sharer_id=${accounts.service.id}`
/**
 * Each key must also be a key of `SceneId`, because the table looks up the id by it. The cast
 * there hides a missing one from the type checker, and the row would get an undefined id.
 */
const COURSE_SHARES = {
  lesson: `pages/live/files/qhLiveRoom/certif?${SHARER}&live_id=12&campPeriod=101`,
  enrolment: `pages/live/files/liveRoom/signUp?pid=${ENROLLING_PERIOD_ID}&${SHARER}`,
  fullChain: `pharmacy_id=1&${SHARER}&period_id=${ENROLLING_PERIOD_ID}&live_id=${LessonId.opening}`,
}

export const SceneId = {
  valid: 100001,
  expired: 100002,
  liveRoom: 100003,
  scienceRoom: 100031,
  legacyRoom: 100032,
  lesson: 100011,
  enrolment: 100012,
  fullChain: 100013,
} as const

/**
 * The expired code is dated one hour before the table is built, so it is out of date from the
 * start.
 */
export const sceneCodes = defineTable((): SceneCode[] => [
  { id: SceneId.valid, value: 'pages/index/consultation/index?keyword=孙', expiresAt: Infinity },
  { id: SceneId.expired, value: 'pages/index/consultation/index', expiresAt: Date.now() - HOUR_MS },
  { id: SceneId.liveRoom, value: LIVE_INVITATION, expiresAt: Infinity },
  {
    id: SceneId.scienceRoom,
    value: `pages/live/files/txLiveRoom/scienceVideo?id=${RoomLessonId.science}`,
    expiresAt: Infinity,
  },
  { id: SceneId.legacyRoom, value: `pages/live/files/qhLiveRoom/index?id=${RoomLessonId.legacy}`, expiresAt: Infinity },
  ...Object.entries(COURSE_SHARES).map(([name, value]) => ({
    id: SceneId[name as keyof typeof COURSE_SHARES],
    value,
    expiresAt: Infinity,
  })),
])

/** Returns the new code. `expire` is in hours, and 0 means never. */
export const mapScene = control(
  'sharing/map-scene',
  'Make a scene code, the number by which a link or a share code names a page',
  { value: ask('Page', 'pages/mine/subPackages/address/index'), expire: ask('Hours until it expires (0: never)', 0) },
  ({ value, expire = 0 }: { value: string; expire?: number }) =>
    sceneCodes().insert({ value, expiresAt: expire ? Date.now() + expire * HOUR_MS : Infinity }).id,
)
