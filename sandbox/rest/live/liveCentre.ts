/*
 * Runs a pharmacy's view of its lives: listing them, binding them to course periods and counting
 * their viewers. A binding is a row that pairs a period with a live, and the lists of bound lives
 * are built from those rows. The pharmacy routes check first that the user is staff of the
 * pharmacy named in the request. Customers get the bound lives through the exported list, filtered
 * by category and title.
 */
import type { BoundLiveRecord, PharmacyLiveRecord } from '@/api/types/liveCentre'
import { isTrue, sameId } from '@/utils/loose'
import { requireStaffOf } from '../../core/access'
import { paged, refuse } from '../../core/answers'
import { on } from '../../core/rest'
import { matches } from '../../core/search'
import { userOfPhone } from '../../seed/account/users'
import { columnOfPeriod, lessons, periods } from '../../seed/courses/courses'
import { liveLessons, liveViewersOf, type LiveLesson } from '../../seed/live/liveLessons'
import { liveRoomOf, liveRooms, pushUrlOf } from '../../seed/live/liveRooms'
import { daysAgo } from '../../seed/time'

/** A pharmacy's topics are its recorded lessons. */
function topicsOf(pharmacyId: unknown): PharmacyLiveRecord[] {
  // A lesson knows only its period, so its pharmacy is found through the period's column.
  const own = lessons().rows.filter(({ period_id }) => sameId(columnOfPeriod(period_id).pharmacy_id, pharmacyId))
  // The creation date is derived from the position: the first topic is dated 10 days ago, the
  // third 12.
  return own.map(({ id, name, cover, live_type, unlock_time, period_id }, index) => ({
    id,
    title: name,
    cover,
    type: live_type,
    start_time: unlock_time,
    column_name: columnOfPeriod(period_id).title,
    date_created: daysAgo(10 + index),
  }))
}

on('getLiveList', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  // The flag picks the source: the live rooms of one column, or the pharmacy's topics. Both have a
  // title, so one search and one paging serve both.
  const lives = isTrue(params.is_live)
    ? liveRooms()
        .rows.filter(({ column_id }) => sameId(column_id, params.column_id))
        .map((room) => ({ ...room, date_created: daysAgo(3) }))
    : topicsOf(params.pharmacy_id)
  return paged(
    lives.filter(({ title }) => matches(params.search, title)),
    params,
  )
})

on('bindLiveToColumn', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  // Both ids are resolved through their rows first, so a live named in another form ends up as its
  // room's own id. The strict comparison below depends on that.
  const binding = { period_id: periods().get(params.id).id as number, live_id: liveRoomOf(params.live_id).id }
  const isBound = liveLessons().rows.some(
    (row) => row.period_id === binding.period_id && row.live_id === binding.live_id,
  )
  // The same pair is refused, but a live may be bound to several periods and a period to several
  // lives.
  if (isBound) refuse('该营期已绑定此直播')
  liveLessons().insert(binding)
})

/**
 * Joins the room with the names of its column and period; the room's desc goes out as description.
 */
function boundLiveRecord({ live_id, period_id }: LiveLesson) {
  const { bind_id, title, cover, desc, status, start_time } = liveRoomOf(live_id)
  return {
    live_id,
    bind_id,
    title,
    cover,
    description: desc,
    status,
    start_time,
    column_name: columnOfPeriod(period_id).title,
    period_name: periods().get(period_id).name,
  } satisfies BoundLiveRecord
}

/** Each bound live once, under the first period that it was bound to. */
const boundLives = () =>
  liveRooms().rows.flatMap((room) => {
    // find stops at the earliest binding, so a live bound to periods 3 and 5 in that order appears
    // once, under 3. A room without a binding yields an empty array, which flatMap drops.
    const lesson = liveLessons().rows.find(({ live_id }) => live_id === room.id)
    return lesson ? [{ room, record: boundLiveRecord(lesson) }] : []
  })

on('getLiveBeBind', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  // The room travels beside its record because the record lacks the pharmacy and the push address,
  // which are needed here.
  return boundLives()
    .filter(({ room }) => sameId(room.pharmacy_id, params.pharmacy_id))
    .map(({ room, record }) => ({ ...record, push_url: pushUrlOf(room) }))
})

/** The lives that a customer finds in one category. */
export const listedLives = ({ category = '', search }: { category?: string; search?: string }) =>
  boundLives()
    .filter(({ room }) => room.categories.includes(category) && matches(search, room.title))
    .map(({ record }) => record)

on('getPeriodUserCount', ({ params, user }) => {
  requireStaffOf(user, params.pharmacy_id)
  // The id names the binding, not the period or the live. count covers the viewers of that
  // binding, while online_count belongs to the whole room and is 0 unless it is live.
  const lesson = liveLessons().get(params.id)
  const { status, online_count } = liveRoomOf(lesson.live_id)
  return { count: liveViewersOf(lesson).length, online_count: status === 'live' ? online_count : 0 }
})

on('getEncryptUser', ({ params }) => {
  liveRoomOf(params.live_id)
  const user = userOfPhone(params.phone)
  // The answer is a list of one user or none, so an unknown phone number gives an empty list.
  return user ? [{ id: user.id, nick_name: user.nick_name, head_img_url: user.head_img_url, phone: user.phone }] : []
})
