import { computed, getCurrentScope, nextTick, reactive, ref } from 'vue'
import type { CourseVideoRecord } from '@/api/types/courseRoom'
import { apiRequest, unasked } from '@/common/request'
import { alert } from '@/platform/feedback'
import { topPage } from '@/platform/navigation'
import { setPageTitle } from '@/platform/page'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { failureText, hasCode, ignoreApiError } from '@/utils/failure'
import { NO_WATCH_PERMISSION, WATCH_REFUSALS } from '@/utils/liveRoom'
import { asRecord } from '@/utils/loose'
import { hasAnyRole, type RoleName } from '@/utils/roles'
import type { PageFailure } from '../enrolment/visit'
import type { RoomRules } from './roomRules'

const STAFF_ROLES: RoleName[] = ['admin', 'pharmacy_admin', 'manager', 'customer_service', 'shop']

export interface RoomQuery {
  id?: string
  period_id?: string
  /** Set when the sign-up page opened the room. */
  fromSign?: string
}

export type Course = ReturnType<typeof useCourse>

/** The course of a room, and the failure that replaces the room with the error page. */
export function useCourse(rules: RoomRules, { id = '', period_id: periodId = '', fromSign }: RoomQuery) {
  const scope = getCurrentScope()
  const page = topPage()
  const user = useUserStore()
  const record = ref<CourseVideoRecord>({})
  const failure = ref<PageFailure>()
  const isStaff = computed(() => hasAnyRole(user.userRoles, STAFF_ROLES))

  function fail(message: string, more: Pick<PageFailure, 'title' | 'onRetry'>) {
    failure.value = { ...more, message, additionalInfo: { 页面: rules.labels.page, [rules.labels.id]: id } }
  }

  const refuse = (apiName: string, error: unknown) =>
    fail(`${apiName}接口`, { title: failureText(error, '你没有观看权限') })

  const params = { id, period_id: periodId }

  /** Covers the room while it loads. A missing id is only alerted: the server decides. */
  function covered<T>(load: () => Promise<T>) {
    if (!id) void alert({ content: 'LiveInfo：缓存没有课程id' })
    return withLoading(load)
  }

  async function fetchRecord() {
    const { data } = await apiRequest('getLiveInfo', { ...params, noMessageFor: WATCH_REFUSALS })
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
      return await covered(fetchRecord)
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
    params,
    covered,
    load,
    /** Leaves the room as it is when the server fails. */
    refresh: () => unasked(fetchRecord).catch(ignoreApiError),
    refuse,
  })
}
