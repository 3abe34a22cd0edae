import type { Id } from '@/api/types/common'
import type { EnrolledLesson } from '@/api/types/course'
import { isSignedIn } from '@/common/signIn'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { isIosDevice } from '@/platform/system'
import { useUserStore } from '@/store/user'
import { asList, asNumber, asRecord, asText, firstText, sameId } from '@/utils/loose'
import { LEAD_IN_PATH } from '../enrolment/leadIn'

export interface ScienceCourse {
  live_id: Id
  live_cover: string
  live_name: string
  live_duration: number
  unlock_time: string
}

const FEED_PAGE_SIZE = 6

/** Somebody who came in by "客服登录" gets the staff's desk, whatever roles they hold. */
export const isServiceSession = () => isSignedIn() && sameId(storage.get('service_login'), 1)

/** On iOS, the user's own courses and the complaint entry show only for an account that has bound WeChat. */
export const passesWechatRule = () =>
  !isIosDevice() || !['', '0'].includes(firstText(useUserStore().userInfo?.wechat_user_id))

export function readScienceCourses(answer: unknown): ScienceCourse[] {
  const { data } = asRecord(answer)
  const { list, data: inner, rows } = asRecord(data)
  return asList([answer, data, list, inner, rows].find(Array.isArray))
    .map(asRecord)
    .map((row) => ({
      live_id: asText(row.live_id ?? row.id),
      live_cover: asText(row.live_cover ?? row.cover ?? row.cover_url),
      live_name: asText(row.live_name ?? row.name ?? row.title),
      live_duration: asNumber(row.live_duration ?? row.duration),
      unlock_time: asText(row.unlock_time ?? row.start_time),
    }))
    .filter(({ live_id }) => live_id)
}

export const readEnrolledLessons = (data: unknown) =>
  asList([data, asRecord(data).list].find(Array.isArray)) as EnrolledLesson[]

export const timeText = ({ start_time, end_time, unlock_time }: EnrolledLesson) =>
  firstText(start_time) && firstText(end_time) ? `${start_time} - ${end_time}` : asText(unlock_time)

export function openEnrolledLesson({ live_id, sharer_id, period_id, period_name, unlock_time }: EnrolledLesson) {
  storage.set('live_id', live_id)
  storage.set('live_sharer_id', sharer_id ?? null)
  storage.set('live_campPeriod', period_id ?? null)
  // A null would reach the page as the text "null".
  return toPath(LEAD_IN_PATH, {
    id: live_id,
    comp_name: period_name ?? undefined,
    pid: period_id ?? undefined,
    unlock_time: unlock_time ?? undefined,
    home_page: true,
  })
}

/** The feed pages through the same list, and starts at this course. */
export function openScienceCourse({ live_id, live_cover }: ScienceCourse, courses: readonly ScienceCourse[]) {
  const at = courses.findIndex((course) => course.live_id === live_id)
  return toPath('/pages/mine/subPackages/detailsHealthLectureHall/index', {
    id: live_id,
    page: Math.floor(at / FEED_PAGE_SIZE) + 1,
    page_size: FEED_PAGE_SIZE,
    index: at % FEED_PAGE_SIZE,
    cover: live_cover,
    list_source: 'popular_science',
  })
}
