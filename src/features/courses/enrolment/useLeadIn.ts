/*
 * Takes a visitor from a course link to a lesson that can be watched. `enter` runs on mount and
 * again after `loginUpdata`, and stops at `askSignIn` while the user has no WeChat id. Staff are
 * reported at once and then load the lesson. Other visitors load it first, and are reported and
 * bound to the sharer only if it can be watched. What the page shows comes from the shared refs:
 * `notice` for states to wait out or accept, `failure` for errors, `prompt` for an answer to the
 * binding.
 */
import { computed, onMounted, reactive, ref, shallowRef } from 'vue'
import type { BindingAnswer, LeadInLesson } from '@/api/types/enrolment'
import { apiRequest } from '@/common/request'
import { useAppEvent } from '@/composables/useAppEvent'
import { useLeave } from '@/composables/useLeave'
import { usePageReturn } from '@/composables/usePageShow'
import { useLinkIds } from '@/features/app/links/useLinkIds'
import { defaultSharePicture } from '@/features/sharing/share/defaultPictures'
import { setMpShare } from '@/features/sharing/share/mpShare'
import { toast } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { enableShareMenu } from '@/platform/page'
import { storage } from '@/platform/storage'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { failureText, hasCode } from '@/utils/failure'
import { COURSE_EXPIRED, NO_WATCH_PERMISSION, WATCH_REFUSALS } from '@/utils/liveRoom'
import { firstText, parseJson } from '@/utils/loose'
import { hasAnyRole } from '@/utils/roles'
import { decodeValue, withQuery } from '@/utils/url'
import { lifetimeHours } from '../cards/lessonCard'
import { LEAD_IN_PATH, UNSUPPORTED_LESSON } from './leadIn'
import {
  createShareCard,
  endStaleVisit,
  isStaffVisit,
  ownRoles,
  reasonOf,
  reportVisit,
  UNDER_REVIEW,
  warnIfMissing,
  type PageFailure,
} from './visit'

export type LeadInQuery = Partial<
  Record<
    'live_id' | 'sharer_id' | 'campPeriod' | 'pid' | 'is_admin' | 'home_page' | 'unlock_time' | 'shareImage',
    string
  >
>

const PAGE_NAME = '直播前导页'

function sharePicture(shareImage = '') {
  // The link carries the picture's address as encoded JSON, so it is decoded before it is parsed.
  // The ending and the width are added here, and the default picture serves when no address comes
  // out.
  const address = firstText(parseJson(decodeValue(shareImage)))
  return address ? `${address}.png?width=160` : defaultSharePicture
}

/** The way from a course link to the course room: sign in with WeChat, load the lesson, be bound to the sharer. */
export function useLeadIn(query: LeadInQuery, askSignIn: () => unknown) {
  // A non-empty `pid` wins over `campPeriod`: with `pid` 7 and `campPeriod` 3 the period is 7, and
  // with an empty `pid` it is 3.
  const link = useLinkIds({ ...query, campPeriod: query.pid || query.campPeriod })
  const { live_id, live_sharer_id: sharer_id, live_campPeriod, live_scene } = link
  const visit = { sharer_id, live_id, period_id: live_campPeriod || undefined }
  const code_id = query.home_page ? 0 : live_scene

  const user = useUserStore()
  const page = useLeave()
  const hasWechat = computed(() => Boolean(user.userInfo?.union_id))
  const lesson = shallowRef<LeadInLesson>()
  const notice = ref<string>()
  const failure = shallowRef<PageFailure>()
  const binding = ref(false)
  const prompt = shallowRef<BindingAnswer>()

  function explainRefusal(error: unknown) {
    const additionalInfo = { 页面: PAGE_NAME, 直播Id: live_id, code_id: live_scene }
    // An expired course and a pending review become a notice, which replaces no error page. A
    // missing permission and whatever else goes wrong fill `failure`.
    if (hasCode(error, COURSE_EXPIRED)) notice.value = failureText(error, '该课程已过期请联系客服')
    else if (hasCode(error, UNDER_REVIEW)) notice.value = failureText(error, '等待审核')
    else if (hasCode(error, NO_WATCH_PERMISSION)) {
      failure.value = { title: failureText(error, '你没有观看权限'), message: 'getLiveInfo接口', additionalInfo }
    } else failure.value = { message: `getLiveInfo接口：${reasonOf(error)}`, additionalInfo }
  }

  async function prepareStaffShare({ title, allow_share }: LeadInLesson) {
    // Outside `wxwork` the lesson must allow sharing, and the menu is then enabled for visitors
    // too. Inside it `allow_share` is not consulted. The card further down is for the two staff
    // roles in both cases.
    if (storage.get('environment') !== 'wxwork') {
      if (!allow_share) return
      enableShareMenu()
    }
    if (!hasAnyRole(await ownRoles(), ['manager', 'customer_service'])) return

    // The card names the current user as the sharer, not the one whose link was opened, so
    // visitors who follow it are bound to this member of staff.
    const link = { sharer_id: user.userId ?? '', live_id, campPeriod: query.pid || query.campPeriod || '' }
    const value = withQuery(LEAD_IN_PATH.slice(1), link)
    const card = { title, imageUrl: sharePicture(query.shareImage) }
    const share = await createShareCard(value, lifetimeHours(query.unlock_time), card)
    // Requests have been awaited since the lesson loaded. If another page is on top by now, the
    // card of this lesson must not be set there.
    if (!share || !page.isOnTop()) return
    setMpShare(share)
    toast('企微分享环境已设置')
  }

  /** Resolves with whether the lesson can be watched. */
  async function loadLesson({ asStaff }: { asStaff: boolean }) {
    warnIfMissing('LiveInfo', { 课程id: live_id })
    // The code 0 is sent for everybody, although it is falsy, and a real code only for visitors.
    // With code 12 a visitor sends 12 and staff send none, while with `home_page` both send 0.
    const sendsCode = code_id === 0 || (code_id && !asStaff)
    const scene = sendsCode ? code_id : undefined
    const params = { id: live_id, sharer_id, period_id: visit.period_id, code_id: scene, noMessageFor: WATCH_REFUSALS }
    const forget = () => void (failure.value = notice.value = undefined)
    const request = withLoading(() => apiRequest('getLiveInfo', params))
    // `finally` comes before `catch`, so the old messages are cleared first and `explainRefusal`
    // can set a new one. The other order would wipe the new message. After a refusal `answer` is
    // undefined.
    const answer = await request.finally(forget).catch(explainRefusal)
    if (!answer) return false

    lesson.value = answer.data ?? {}
    // The lesson is set along with this notice, so coming back to the page does not load it again.
    // The result is false, and a visitor is therefore neither reported nor bound.
    if (lesson.value.live_type === 'vzan') notice.value = UNSUPPORTED_LESSON
    else void prepareStaffShare(lesson.value)
    return lesson.value.live_type !== 'vzan'
  }

  function report() {
    warnIfMissing('LiveAccess', { 分享者id: sharer_id, 课程id: live_id })
    reportVisit(visit)
  }

  async function bindToSharer() {
    warnIfMissing('bindSeriver', { 分享者id: sharer_id, 课程id: live_id })
    binding.value = true
    try {
      const { data } = await apiRequest('getLiveRole', { ...visit, code_id, noMessageFor: WATCH_REFUSALS })
      if (data?.bind_user_prompt) prompt.value = data
    } catch (error) {
      // The lesson stays loaded when the binding fails, and only `failure` tells of it.
      failure.value = {
        title: `抱歉,${failureText(error, '绑定失败')}`,
        message: 'getLiveRole接口',
        additionalInfo: { 页面: PAGE_NAME, 直播Id: live_id, 营期Id: live_campPeriod, 分享者Id: sharer_id, code_id },
      }
    } finally {
      binding.value = false
    }
  }

  async function enter() {
    if (!hasWechat.value) return askSignIn()
    if (await isStaffVisit(query.is_admin)) {
      report()
      await loadLesson({ asStaff: true })
    } else if (await loadLesson({ asStaff: false })) {
      report()
      await bindToSharer()
    }
  }

  const watchLesson = () => toPath('/pages/live/files/txLiveRoom/index', { id: live_id, period_id: live_campPeriod })

  onMounted(() => {
    endStaleVisit()
    return enter()
  })
  // `enter` does not wait for the sign-in it asks for. This event starts it again from the top.
  useAppEvent('loginUpdata', enter)
  // Staff may have approved a visitor who waits for review.
  usePageReturn(() => notice.value && !lesson.value && enter())

  return reactive({ enter, hasWechat, lesson, notice, failure, binding, prompt, watchLesson })
}
