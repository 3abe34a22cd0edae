import { computed, getCurrentScope, nextTick, reactive, ref } from 'vue'
import type { CourseVideoRecord } from '@/api/types/courseRoom'
import { apiRequest } from '@/common/request'
import { alert } from '@/platform/feedback'
import { topPage } from '@/platform/navigation'
import { setPageTitle } from '@/platform/page'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { failureText, hasCode, ignoreApiError } from '@/utils/failure'
import { NO_WATCH_PERMISSION, WATCH_REFUSALS } from '@/utils/liveRoom'
import { asRecord } from '@/utils/loose'
import { hasAnyRole, type RoleName } from '@/utils/roles'
import type { RoomRules } from './roomRules'

/** For requests behind the user's back, whose overlay would also replace a toast. */
export const QUIET = { noMessage: true } as const
export type Quiet = typeof QUIET

const STAFF_ROLES: RoleName[] = ['admin', 'pharmacy_admin', 'manager', 'customer_service', 'shop']

export interface RoomQuery {
  id?: string
  period_id?: string
  /** Set when the sign-up page opened the room. */
  fromSign?: string
}

/** The properties of its `ErrorPage`. */
interface CourseFailure {
  title?: string
  message: string
  additionalInfo: Record<string, string>
  onRetry?: () => unknown
}

export type Course = ReturnType<typeof useCourse>

/** The course of a room, and the failure that replaces the room with the error page. */
export function useCourse(rules: RoomRules, { id = '', period_id: periodId = '', fromSign }: RoomQuery) {
  const scope = getCurrentScope()
  const page = topPage()
  const user = useUserStore()
  const record = ref<CourseVideoRecord>({})
  const failure = ref<CourseFailure>()
  const isStaff = computed(() => hasAnyRole(user.userRoles, STAFF_ROLES))

  function fail(message: string, more: Pick<CourseFailure, 'title' | 'onRetry'>) {
    failure.value = { ...more, message, additionalInfo: { 页面: rules.labels.page, [rules.labels.id]: id } }
  }

  const refuse = (apiName: string, error: unknown) =>
    fail(`${apiName}接口`, { title: failureText(error, '你没有观看权限') })

  /**
   * Sends a request with the course's parameters, under the loading overlay unless it is a quiet one. A missing id is
   * only alerted: the server decides.
   */
  function ask<T>(request: (course: { id: string; period_id: string } & Partial<Quiet>) => Promise<T>, quiet?: Quiet) {
    const send = () => request({ id, period_id: periodId, ...quiet })
    if (quiet) return send()
    if (!id) void alert({ content: 'LiveInfo：缓存没有课程id' })
    return withLoading(send)
  }

  async function fetchRecord(quiet?: Quiet) {
    const { data } = await ask(
      (params) => apiRequest('getLiveInfo', { ...params, noMessageFor: WATCH_REFUSALS }),
      quiet,
    )
    if (scope?.active === false) return false
    const received: CourseVideoRecord = asRecord(data)
    record.value = { ...record.value, ...received }
    if (rules.hasSafeguards && !received.play_url) void alert({ content: '缺少play_url' })
    if (rules.takesTitle && received.title && topPage() === page) setPageTitle(received.title)
    await nextTick()
    return true
  }

  /**
   * Loads the course and waits for it to be rendered. Resolves with false when the room cannot go on; the error page then
   * offers `retry`, unless the viewer was refused.
   */
  async function load(retry: () => unknown) {
    failure.value = undefined
    try {
      return await fetchRecord()
    } catch (error) {
      ignoreApiError(error)
      if (hasCode(error, NO_WATCH_PERMISSION)) refuse('getLiveInfo', error)
      else fail(`getLiveInfo接口：${failureText(error, '加载失败')}`, { onRetry: retry })
      return false
    }
  }

  return reactive({
    rules,
    id,
    periodId,
    fromSign: Boolean(fromSign),
    record,
    failure,
    isStaff,
    isFakeLive: computed(() => record.value.topic_type === 'fake_live'),
    hasControls: computed(() => rules.hasControls(record.value.topic_type, isStaff.value)),
    ask,
    load,
    /** Leaves the room as it is when the server fails. */
    refresh: () => fetchRecord(QUIET).catch(ignoreApiError),
    refuse,
  })
}
