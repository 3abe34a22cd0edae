import type { Id } from '@/api/types/common'
import type { CampPeriod, ClassWindow, PeriodLesson } from '@/api/types/course'
import { defaultSharePicture } from '@/features/sharing/share/defaultPictures'
import type { PosterStage } from '@/features/sharing/share/poster/stage'
import { shareLink, type ShareChannel } from '@/features/sharing/share/systemShare'
import { DeviceError } from '@/platform/device/DeviceError'
import { alert } from '@/platform/feedback'
import { userHasLeft } from '@/platform/whileHere'
import { createLogger } from '@/utils/logger'

/** What is shared and by whom. It is fixed at the first tap, so a later choice of period changes nothing. */
export interface ShareSubject {
  pharmacyId: Id
  columnId: Id
  sharerId: Id
  period: CampPeriod
  /** Without one, the period's enrolment is shared. */
  lesson?: PeriodLesson
}

/** What the time dialog settles for a lesson. An enrolment has no terms: its links never expire. */
export interface ShareTerms {
  window?: ClassWindow
  /** How long the scene code is valid. */
  hours?: number
}

export interface Share extends ShareSubject, ShareTerms {
  channel: ShareChannel
  stage: PosterStage
}

export const log = createLogger('courseShare')

/** Thrown to end a share. It shows as a toast, or with `asModal` as a modal, for what only an administrator can fix. */
export class ShareFailure extends Error {
  asModal = false
}

export function fail(text: string, { asModal = false } = {}): never {
  throw Object.assign(new ShareFailure(text), { asModal })
}

/** For `.catch(failWith('…'))`. */
export const failWith = (text: string) => (error: unknown) => {
  if (userHasLeft(error)) throw error
  log.warn(text, error)
  return fail(text)
}

export const displayOf = ({ lesson, period }: ShareSubject) => ({
  name: (lesson ? lesson.name : period.enroll_live_name || period.name) || '精彩内容',
  cover: (lesson ? lesson.cover : period.enroll_live_cover || period.cover) || defaultSharePicture,
})

/** Does not wait for WeChat, which never answers when the user stays there. */
export function deliverLink(share: Share, link: string, title = displayOf(share).name) {
  shareLink(share.channel, { link, title, imageUrl: displayOf(share).cover }).catch((failure: unknown) => {
    const { cancelled, message, code } = DeviceError.from(failure)
    if (!cancelled) void alert({ content: JSON.stringify({ errMsg: message, code }) })
  })
}
