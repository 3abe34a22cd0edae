/*
 * Attaches the user to the student record named by a course link, then signs in as that student.
 * `check` opens the consent page, and a later call reads the result that was left in storage.
 * Agreement leads through `proceed`, with a stop for the profile if needed, to `bind`.
 * `pendingCode`, `awaitsProfile` and `registering` record how far this has come.
 */
import { reactive, ref } from 'vue'
import type { UserRecord } from '@/api/types/user'
import { apiRequest, tryRequest } from '@/common/request'
import { beginSession } from '@/common/session'
import { usePageTimer } from '@/composables/usePageTimer'
import { BindResult } from '@/features/courses/enrolment/bindResult'
import { alert, toastSuccess } from '@/platform/feedback'
import { toPath } from '@/platform/navigation'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store/user'
import { failureText, hasCode, ignoreApiError } from '@/utils/failure'
import { asText } from '@/utils/loose'

const RESULT_WAIT_MS = 300
const NO_PERMISSION = 400111

interface StudentBindOptions {
  /** The student record that a course link asks to attach the user to. */
  bindCode?: string
  pharmacyId?: string
  /** Asks for avatar and nickname; `bind` follows once they are saved. */
  askProfile(): void
  onSignedIn(): void
}

export function useStudentBind({ bindCode, pharmacyId, askProfile, onSignedIn }: StudentBindOptions) {
  const timer = usePageTimer()
  const registering = ref(false)
  /** A new WeChat user has yet to accept the privacy policy. They are asked once no binding is under way. */
  const isNewWechatUser = ref(false)
  let pendingCode = bindCode
  let awaitsProfile = false

  const noteNewWechatUser = () => (isNewWechatUser.value = Boolean(useUserStore().userInfo?.new_wechat_user))

  function check() {
    // While the profile sheet is open only `bind` moves things on, so a check in between must not
    // open the consent page again.
    if (awaitsProfile) return
    // `registering` still set means that the consent page was opened before, so its result is read
    // after a short wait.
    if (registering.value || !pendingCode) return void timer.after(RESULT_WAIT_MS, readResult)
    registering.value = true
    void toPath('/pages/live/files/qhLiveRoom/bindStudent', { pharmacy_id: pharmacyId, bindCode: pendingCode })
  }

  function readResult() {
    const result = asText(storage.get('bindEvent'))
    if (result === BindResult.agreed) return proceed()
    if (result === BindResult.declined) {
      pendingCode = undefined
      storage.remove('bindEvent')
    }
    // Without any result the code is kept, so the next `check` opens the consent page again.
    registering.value = false
    noteNewWechatUser()
  }

  function proceed() {
    // Removed at once, so that the same agreement is not read twice.
    storage.remove('bindEvent')
    if (asText(storage.get('bindEventDomain')) !== BindResult.profileNeeded) return bind()
    storage.remove('bindEventDomain')
    // Remove the mask, which would cover the profile sheet.
    registering.value = false
    awaitsProfile = true
    askProfile()
  }

  async function bind() {
    const id = pendingCode
    awaitsProfile = false
    // Cleared before the request, so a second call finds no code and sends nothing; a failed
    // binding is therefore not repeated by a later `check`.
    pendingCode = undefined
    if (!id) return
    registering.value = true
    try {
      await apiRequest('bindUserWX', { id, noMessageFor: [NO_PERMISSION] }).finally(() => (registering.value = false))
      toastSuccess('绑定成功')
      const { data: student } = await apiRequest('userWxLogin', { student_id: id, noMessageFor: [NO_PERMISSION] })
      if (student) await finishAs(student)
    } catch (error) {
      // The missing permission is kept out of the request's own messages because it is explained
      // here, in an alert that must be closed before the new-user flag is updated.
      if (!hasCode(error, NO_PERMISSION)) return ignoreApiError(error)
      await alert({ content: failureText(error, '你没有观看权限') })
      noteNewWechatUser()
    }
  }

  async function finishAs(student: UserRecord) {
    // The session must begin first, so that the profile request below goes out as the student.
    beginSession(student)
    const profile = await tryRequest('getUserInfo')
    if (!profile) return
    const user = useUserStore()
    // The profile is laid over the stored user, so fields that it lacks survive.
    user.SET_USERINFO({ ...user.userInfo, ...profile.data })
    onSignedIn()
    noteNewWechatUser()
  }

  return reactive({ registering, isNewWechatUser, check, bind })
}
