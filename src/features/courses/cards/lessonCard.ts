import dayjs from 'dayjs'
import type { ShareCard } from '@/api/types/chat'
import type { Id } from '@/api/types/common'
import type { PeriodLesson } from '@/api/types/course'
import { createSceneCode } from '@/features/sharing/share/sceneCodes'
import { parseServerTime } from '@/utils/date'
import { withQuery } from '@/utils/url'

const DAY_HOURS = 24

export interface LessonShare {
  lesson: PeriodLesson
  periodId: Id
  sharerId: Id
}

export const hasEnded = (lesson: PeriodLesson) => lesson.live_status === '已结束'

/** Such a lesson has not unlocked, but may be shared already. */
export const isPreShare = ({ live_status = '' }: PeriodLesson) => live_status === '下一课' || /预分享/.test(live_status)

export const signUpPath = (periodId: Id, sharerId: Id) =>
  withQuery('pages/live/files/liveRoom/signUp', { pid: periodId, sharer_id: sharerId })

/** The page that a card leads to; "" for a kind of lesson that this version cannot open. */
export function landingPath({ lesson, periodId, sharerId }: LessonShare) {
  const query = { sharer_id: sharerId, live_id: lesson.id, campPeriod: periodId }
  switch (lesson.live_type) {
    case 'vzan':
      return withQuery('pages/live/files/liveRoom/index', { ...query, h5_url: lesson.mini_qrcode ?? '' })
    case 'volc':
    case 'tencentcloud':
      return withQuery('pages/live/files/qhLiveRoom/certif', query)
    default:
      return ''
  }
}

/** A card is valid for 24 hours or, if its lesson unlocks on a later day, until the end of that day. */
export function lifetimeHours(unlockTime: string | undefined, nowMs = Date.now()) {
  const unlock = dayjs(parseServerTime(unlockTime) ?? nowMs)
  return unlock.isAfter(nowMs, 'day') ? unlock.endOf('day').diff(nowMs, 'hour') : DAY_HOURS
}

/** Rejects rather than make a card that leads nowhere. */
export async function createLessonCard(share: LessonShare): Promise<ShareCard> {
  const { lesson, periodId, sharerId } = share
  const path = landingPath(share)
  if (!path) throw new Error(`no landing page for the live type "${lesson.live_type}"`)
  const qrCodeId = await createSceneCode(path, { is_new: true, expire: lifetimeHours(lesson.unlock_time) })
  if (!qrCodeId) throw new Error('the answer holds no scene code')

  return {
    businessID: 'share_class',
    shareType: 'class',
    live_id: lesson.id,
    pid: periodId,
    sharer_id: sharerId,
    qrCodeId,
    title: lesson.name,
    live_type: lesson.live_type,
    live_status: lesson.live_status,
    image: lesson.cover,
    timestamp: Date.now(),
  }
}
