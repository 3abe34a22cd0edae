/*
 * Runs the sign-up page of a camp period. `enter` clears the messages, loads the period and then,
 * except on a staff visit, reports the visit and binds the visitor to the sharer. `refresh` runs
 * when the page is shown again and keeps what is on screen. The outside page answers through
 * storage: an `agreed` in `bindEvent` opens the profile sheet, and `confirmSignUp` follows it.
 * `bindState`, the two staff flags and the period together decide which button is shown.
 */
import { computed, nextTick, onMounted, reactive, ref, shallowRef } from 'vue'
import type { EnrollingPeriod } from '@/api/types/enrolment'
import { apiRequest, unasked } from '@/common/request'
import { isSignedIn } from '@/common/signIn'
import { useAppEvent } from '@/composables/useAppEvent'
import { useLeave } from '@/composables/useLeave'
import { usePageShow } from '@/composables/usePageShow'
import { useResourceOnce } from '@/composables/useResource'
import { defaultSharePicture } from '@/features/sharing/share/defaultPictures'
import { setMpShare } from '@/features/sharing/share/mpShare'
import { alert, toastError, toastSuccess } from '@/platform/feedback'
import { goBack, hasPreviousPage, toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { withLoading } from '@/platform/withLoading'
import { useUserStore } from '@/store/user'
import { failureText, hasCode } from '@/utils/failure'
import { WATCH_REFUSALS } from '@/utils/liveRoom'
import { sameId } from '@/utils/loose'
import { hasAnyRole } from '@/utils/roles'
import { signUpPath } from '../cards/lessonCard'
import { BindResult } from './bindResult'
import { signUpForPeriod } from './signUpForPeriod'
import {
  createShareCard,
  endStaleVisit,
  isStaffVisit,
  reasonOf,
  reportVisit,
  UNDER_REVIEW,
  warnIfMissing,
  type PageFailure,
} from './visit'

export type SignUpQuery = Partial<Record<'pid' | 'isAdmin' | 'sharer_id', string>>

interface Sheets {
  askSignIn(): unknown
  /** Asks for avatar and nickname; `confirmSignUp` follows once they are saved. */
  askProfile(): unknown
}

const PAGE_NAME = '直播报名页'

/** Signing up for a camp period. The outside page does that, and this page learns of it by loading the period again. */
export function useSignUp({ pid, isAdmin, sharer_id }: SignUpQuery, sheets: Sheets) {
  const id = pid ?? ''
  // The stored sharer stands in for reporting and binding. Loading the period, signing up and the
  // authorization page take the link's own `sharer_id`, which may be missing.
  const sharer = sharer_id || storage.get('live_sharer_id') || ''
  const code_id = storage.get('live_scene_signUp') ?? ''

  const user = useUserStore()
  const page = useLeave()
  const detail = useResourceOnce(async () => (await apiRequest('getColumPerDetail', { id, sharer_id })).data ?? {}, {
    immediate: false,
    onFailure: explainFailedLoad,
  })
  const period = computed((): Partial<EnrollingPeriod> => detail.data?.live_column_period ?? {})
  // The link claims a staff visit and the user holds a role. Such a visit is neither reported nor
  // bound, and its button does not ask to sign up.
  const staffVisit = ref(false)
  // Wider than `staffVisit`, since a staff role found on mount turns it on too. It prepares the
  // share card and shows a button before the binding is done, but a user without the link's claim
  // is still bound and still signs up.
  const staffMode = ref(false)
  // Apart from `bound`, each state is also the text of the button.
  const bindState = ref<'加载中' | '绑定中' | '绑定失败' | 'bound'>('加载中')
  const reviewText = ref('')
  const failure = shallowRef<PageFailure>()
  /** The outside page has been opened, on which the visitor may have signed up. */
  let mayHaveSignedUp = false

  // A pending review shows its text and removes the error page. For other errors `otherwise`
  // decides, so passing the current failure leaves the page as it is.
  function showRefusal(error: unknown, otherwise?: PageFailure) {
    const isUnderReview = hasCode(error, UNDER_REVIEW)
    if (isUnderReview) reviewText.value = failureText(error, '等待审核')
    failure.value = isUnderReview ? undefined : otherwise
  }

  async function prepareStaffShare() {
    const value = signUpPath(period.value.id ?? id, user.userId ?? '')
    const card = { title: period.value.enroll_name, imageUrl: defaultSharePicture }
    const share = await createShareCard(value, 0, card)
    if (share) await page.now(() => setMpShare(share))
  }

  function announceStatus() {
    const { enroll_status } = period.value
    if (enroll_status === '未开始') toastError('当前营期未开始', { duration: 4000 })
    if (enroll_status !== '已结束') return
    // A page that was opened directly has nothing below it, and stays open after the alert.
    void alert({ content: '当前营期已结束' }).then(() => page.now(() => hasPreviousPage() && goBack()))
  }

  /** A period that is on screen stays there when it cannot be loaded again. */
  function explainFailedLoad(error: unknown) {
    if (detail.data) return
    const additionalInfo = { 页面: PAGE_NAME, 营期Id: pid, 分享者Id: sharer_id }
    failure.value = { message: `getColumPerDetail接口：${reasonOf(error)}`, additionalInfo }
  }

  async function loadPeriod(load = detail.load) {
    await withLoading(load)
    // Data from an earlier load can outlive a failed one, so having data does not prove that this
    // load succeeded.
    if (detail.failed || !detail.data) return false
    if (period.value.has_enroll) reviewText.value = ''
    if (staffMode.value) void prepareStaffShare()
    if (page.isOnTop()) announceStatus()
    return true
  }

  // Built at each call, because the live id is known only once the period has loaded.
  const visit = () => ({ sharer_id: sharer, live_id: period.value.enroll_live_id ?? '', period_id: pid })

  async function bind() {
    try {
      await apiRequest('getLiveRole', { ...visit(), code_id, noMessageFor: WATCH_REFUSALS })
      bindState.value = 'bound'
      reviewText.value = ''
      failure.value = undefined
    } catch (error) {
      // Worked out before the state is looked at, so an error that is no failed request is thrown
      // on in both cases below.
      const message = `getLiveRole接口：${reasonOf(error)}`
      // A repeated binding that fails does not undo the first one: the state stays `bound`, and at
      // most the review text appears.
      if (bindState.value === 'bound') return showRefusal(error, failure.value)
      bindState.value = '绑定失败'
      const additionalInfo = { 页面: PAGE_NAME, 营期Id: pid, 分享者Id: sharer, code_id }
      showRefusal(error, { title: '绑定失败', message, additionalInfo })
    }
  }

  async function reportAndBind() {
    warnIfMissing('LiveAccess', { 分享者id: sharer })
    reportVisit(visit())

    warnIfMissing('bindSeriver', { 分享者id: sharer })
    bindState.value = '绑定中'
    await bind()
  }

  async function enter() {
    failure.value = undefined
    reviewText.value = ''
    bindState.value = '加载中'
    staffVisit.value = await isStaffVisit(isAdmin)
    staffMode.value ||= staffVisit.value
    // A failed load ends here with `bindState` still at 加载中, since reporting and binding need the
    // period's live id.
    if ((await loadPeriod(detail.reload)) && !staffVisit.value) await reportAndBind()
  }

  async function refresh() {
    // Staff may have approved the visitor meanwhile, or hold what was signed up for on the outside page.
    const isUnsettled = mayHaveSignedUp || reviewText.value !== '' || bindState.value === '绑定失败'
    // Cleared before the request, so one trip to the outside page causes one more binding. When
    // nothing is unsettled, only the period is loaded again.
    mayHaveSignedUp = false
    if (!staffVisit.value && isUnsettled) await unasked(bind)
    await loadPeriod()
  }

  async function confirmSignUp() {
    try {
      await withLoading(() => signUpForPeriod({ id, sharer_id, code_id, noMessageFor: WATCH_REFUSALS }))
    } catch (error) {
      const additionalInfo = { 页面: '营期报名页H5', 营期Id: pid, 分享者Id: sharer_id, code_id }
      // Returns before `has_enroll` is set, so the button still offers to sign up.
      return showRefusal(error, { title: failureText(error, '报名失败'), message: 'postColumPer接口', additionalInfo })
    }
    // Said here too, in case the reload fails: nobody should sign up twice.
    Object.assign(period.value, { has_enroll: true })
    // Toast only after the reload, whose loading overlay would replace it.
    await loadPeriod()
    toastSuccess('报名成功', { duration: 2000 })
  }

  function authorize() {
    // Without this mark a visitor who is already `bound` would count as settled, and coming back
    // would not bind again.
    mayHaveSignedUp = true
    const pharmacy_id = detail.data?.live_column?.pharmacy_id
    return toPath('/pages/live/files/liveRoom/authorization', { sharer_id, pid, pharmacy_id })
  }

  const watchTrailer = () =>
    toPath('/pages/live/files/txLiveRoom/index', { id: period.value.enroll_live_id, fromSign: 1 })

  const button = computed((): { text: string; press?: () => unknown } | undefined => {
    const { has_enroll, is_watch_live } = period.value
    // The order of the checks matters. A visitor who is not bound yet sees the state as text
    // without a press. Once bound, 报名课程 shows until `has_enroll` is set. After that 观看预告 shows if
    // `is_watch_live` is set, and otherwise there is no button.
    if (bindState.value !== 'bound' && !(staffMode.value && detail.data)) return { text: bindState.value }
    if (!staffVisit.value && !has_enroll) return { text: '报名课程', press: authorize }
    return is_watch_live ? { text: '观看预告', press: watchTrailer } : undefined
  })

  onMounted(() => {
    endStaleVisit()
    if (!isSignedIn()) return sheets.askSignIn()
    staffMode.value = hasAnyRole(user.userRoles, ['manager', 'shop', 'pharmacy_admin', 'customer_service'])
    return enter()
  })
  useAppEvent('loginUpdata', enter)

  usePageShow(async () => {
    // Until a first load has succeeded there is nothing to refresh, and loading is left to
    // `enter`.
    if (!detail.data) return
    if (sameId(storage.get('bindEvent'), BindResult.agreed)) {
      // Removed before the sheet opens, or the next return would ask for the profile again. This
      // branch skips `refresh`, so `mayHaveSignedUp` stays set for a later return.
      storage.remove('bindEvent')
      await nextTick(sheets.askProfile)
    } else await withLoading(refresh)
  })

  return reactive({
    period,
    materials: computed(() => ({
      ...detail.data?.live_column,
      manager_entity_image: detail.data?.manager_entity_image,
    })),
    signedUp: computed(() => period.value.has_enroll && !period.value.is_watch_live),
    button,
    reviewText,
    failure,
    enter,
    confirmSignUp,
  })
}
