/*
 * Builds the routes from the staff's desk to a lesson, its figures, a period's sign-up page and
 * the sign-up figures, and the way back to the desk. Most take their ids from the period and
 * lesson at hand, and the sign-up link also names the current user as sharer.
 */
import type { Id } from '@/api/types/common'
import type { CampPeriod, PeriodLesson } from '@/api/types/course'
import { toast } from '@/platform/feedback'
import { goBack, hasPreviousPage, redirectTo, toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { LEAD_IN_PATH, UNSUPPORTED_LESSON } from '../enrolment/leadIn'

// The pages that staff open from the desk.

export function openLesson({ id, live_type, live_sort, unlock_time }: PeriodLesson, period: CampPeriod) {
  // Both entries are stored before the kind of lesson is checked, so they change even when no page
  // opens.
  storage.set('live_id', id)
  storage.set('live_sharer_id', useUserStore().userId)
  if (live_type === 'vzan') toast(UNSUPPORTED_LESSON)
  // Only these two kinds open the lead-in page. A vzan lesson has shown its toast by now, and
  // other kinds end here silently.
  if (live_type !== 'volc' && live_type !== 'tencentcloud') return
  void toPath(LEAD_IN_PATH, { id, is_admin: true, live_sort, comp_name: period.name, pid: period.id, unlock_time })
}

export const openLessonFigures = (lesson: PeriodLesson, period: CampPeriod, storeid?: Id) =>
  toPath('/pages/live/files/column/data', { pid: period.id, liveid: lesson.id, storeid, pname: period.name })

export const openSignUp = (period: CampPeriod) =>
  toPath('/pages/live/files/liveRoom/signUp', { pid: period.id, isAdmin: true, sharer_id: useUserStore().userId ?? '' })

/**
 * An empty enrolment name falls back to the period's name, and two empty ones to undefined.
 */
export const openSignUpFigures = ({ id, enroll_live_name, name }: CampPeriod, storeid?: Id) =>
  toPath('/pages/live/files/enrollmentData/index', { pid: id, storeid, name: enroll_live_name || name || undefined })

/** A new desk would begin with its first period, and not with the one that staff have just looked at. */
export const returnToDesk = () => (hasPreviousPage() ? goBack() : redirectTo('/pages/live/files/column/index'))
