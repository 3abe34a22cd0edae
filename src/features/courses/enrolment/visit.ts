import type { Id } from '@/api/types/common'
import type { LiveSharerBinding } from '@/api/types/live'
import { mergeUserInfo } from '@/common/pharmacyStorage'
import { tryRequest } from '@/common/request'
import { endExpiredSession } from '@/features/app/links/funnel'
import type { MpShare } from '@/features/sharing/share/mpShare'
import { createSceneCode, JUMPER_PAGE } from '@/features/sharing/share/sceneCodes'
import { alert } from '@/platform/feedback'
import { hasPreviousPage } from '@/platform/navigation'
import { useUserStore } from '@/store/user'
import { failureText, ignoreApiError } from '@/utils/failure'
import { WATCH_REFUSALS } from '@/utils/liveRoom'
import { asList, asRecord, firstText } from '@/utils/loose'
import { withQuery } from '@/utils/url'

/** The server's code for a visitor whose application is still being reviewed. */
export const UNDER_REVIEW = 401106

/** The properties of an `ErrorPage`. */
export interface PageFailure {
  title?: string
  message: string
  additionalInfo: Record<string, unknown>
  onRetry?: () => unknown
}

/**
 * The web may open such a page by its own address. Then it stands alone, and takes a visitor with an expired session as a
 * guest.
 */
export const endStaleVisit = () => !hasPreviousPage() && endExpiredSession()

/** The words for a failed request. Anything else is a bug, and is thrown on. */
export function reasonOf(error: unknown) {
  ignoreApiError(error)
  return failureText(error, firstText(asRecord(error).message, '网络异常，请稍后重试'))
}

/** Alerts the user to each id that the link did not bring. The caller sends its request anyway. */
export function warnIfMissing(step: string, ids: Partial<Record<'分享者id' | '课程id', Id>>) {
  for (const [name, id] of Object.entries(ids)) if (!id) void alert({ content: `${step}：缓存没有${name}` })
}

export const reportVisit = ({ sharer_id, live_id, period_id }: Omit<LiveSharerBinding, 'code_id'>) =>
  void tryRequest('postLiveAccess', {
    _url: withQuery('', { sharer_id, live_id, period_id }),
    noMessageFor: WATCH_REFUSALS,
  })

/** The user's roles, which are asked for when the record has no such list. None when that fails. */
export async function ownRoles() {
  const stored = useUserStore().userInfo?.roles
  if (stored) return [stored].flat()
  const answer = await tryRequest('getUserInfo')
  return answer ? asList(mergeUserInfo(answer.data).roles) : []
}

/** Anybody can write "a staff visit" into a link, so it counts only for a user who holds a role. */
export const isStaffVisit = async (claim?: string) => Boolean(claim) && (await ownRoles()).length > 0

/** A card that leads to the page `value` by a fresh scene code, for `setMpShare`; nothing when there is no code. */
export async function createShareCard(value: string, expire: number, card: Partial<MpShare>) {
  const scene = await createSceneCode(value, { is_new: true, expire }).catch(ignoreApiError)
  return scene && { ...card, path: withQuery(`/${JUMPER_PAGE}`, { scene }) }
}
