/*
 * Links three lives to a camp period and shapes them as lessons with their viewers. A lesson row
 * holds ids only; title, cover, status and start time are read from the live room on every call,
 * so they follow its changes. Past viewers are one shared list, to which each lesson adds its own
 * entry times.
 */
import type { PeriodLesson } from '@/api/types/course'
import { defineState, defineTable } from '../../core/state'
import { picture } from '../../media/pictures'
import { arrivalAt } from '../time'
import { liveAudience } from './liveAudience'
import { LiveId, liveRoomOf } from './liveRooms'

/** A live that is bound to a camp period. */
export interface LiveLesson {
  id: number
  period_id: number
  live_id: number
}

const STATUS_TEXTS = { draft: '未开播', live: '进行中', ended: '已结束', stopped: '已结束' }
const DURATIONS = { draft: 3600, live: 1525, ended: 4210, stopped: 4210 }
const VIEWERS = 60

export const LiveLessonId = { live: 601, draft: 602, ended: 603 } as const

export const liveLessons = defineTable((): LiveLesson[] =>
  (['live', 'draft', 'ended'] as const).map((room) => ({
    id: LiveLessonId[room],
    period_id: 101,
    live_id: LiveId[room],
  })),
)

export function liveLessonRecord({ id, live_id }: LiveLesson) {
  const { bind_id, title, cover, status, start_time } = liveRoomOf(live_id)
  // The format string serves only for its length, 16, which cuts the seconds off the start time.
  return {
    id,
    bind_id,
    name: title,
    cover,
    unlock_time: start_time?.slice(0, 'YYYY-MM-DD HH:mm'.length),
    duration: DURATIONS[status],
    live_status: STATUS_TEXTS[status],
  } satisfies PeriodLesson
}

/** Who has watched a live that has begun, the latest first. */
export const pastViewers = defineState(() =>
  Array.from({ length: VIEWERS }, (_, index) => {
    // The audience has 45 people, so places 45 to 59 fall back to a numbered name.
    const nickname = liveAudience()[index]?.nickname ?? `健康之友${index}`
    return {
      wechat_user_id: 3001 + index,
      nickname,
      avatar: picture('avatar', nickname),
      phone: `1370571${2001 + index}`,
    }
  }),
)

export function liveViewersOf({ live_id }: LiveLesson) {
  const { status, start_time } = liveRoomOf(live_id)
  const viewers = status === 'draft' ? [] : pastViewers()
  // The second argument counts down from 60 at the first place to 1 at the last, which keeps the
  // latest arrival on top.
  return viewers.map((viewer, index) => ({ ...viewer, in_time: arrivalAt(start_time, viewers.length - index) }))
}
