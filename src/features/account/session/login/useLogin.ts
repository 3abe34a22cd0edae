/*
 * Holds the state of the login page and takes a submit from the form check through consent and
 * sign-in to either a login or a finished binding. `face` drives most of it: the form that is
 * checked, the sign-in that runs, the logo and the other methods on offer. It is one reactive
 * object changed in place, so the computed values follow every switch of mode or method.
 */
import { computed, nextTick, reactive, ref } from 'vue'
import { syncLoginDisplay } from '@/common/loginDisplay'
import { saveWxBindReturnUrl } from '@/common/signIn'
import { useBusy } from '@/composables/useBusy'
import { useLeave } from '@/composables/useLeave'
import { usePageTimer } from '@/composables/usePageTimer'
import { device } from '@/platform/device'
import { confirm, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { isIosDevice } from '@/platform/system'
import { sameId } from '@/utils/loose'
import { userToExtend } from '../userRecords'
import { passwordFormProblem, smsFormProblem } from '../credentials'
import { completeBinding, completeLogin, returnAfterBinding } from './completeLogin'
import { LoginMethod, openingFace, otherMethods, supportsAppleSignIn, withOtherMode } from './loginFace'
import { signInWithApple, signInWithHuawei, signInWithPassword, signInWithSms, signInWithWechat } from './signInMethods'

const ASK_AGAIN_MS = 3000

export function useLogin(query: { act?: string; loginType?: string; return?: string }) {
  const os = device.system.os()
  const available = { apple: supportsAppleSignIn(os, device.oauth.osVersion()), huawei: os === 'harmony' }
  // Read once at setup. It influences the opening mode and rules out a mode switch during a WeChat
  // binding.
  const wasService = sameId(storage.get('service_login'), 1)

  const face = reactive(openingFace(query, os, wasService))
  const form = reactive({ phone: '', password: '', code: '' })
  // A binding starts with consent given, so `submitLogin` does not ask for it.
  const consent = ref(Boolean(face.binding))
  /** The page asks for a binding and has not signed in another account instead. */
  const isBinding = ref(Boolean(face.binding))
  /** Somebody else was signed in, whose pages lie beneath. */
  const isStranger = ref(false)
  /** Signed in, until the user's record and pharmacy have loaded. */
  const isLeaving = ref(false)
  // iOS devices start without the mode switch and others with it, until `askForToggle` overwrites
  // this with the answer.
  const toggleAllowed = ref(!isIosDevice())
  const busy = useBusy()
  const page = useLeave()
  const timers = usePageTimer()

  saveWxBindReturnUrl(query.return)
  void askForToggle()

  async function askForToggle() {
    const allowed = await syncLoginDisplay()
    // Undefined means that no answer came. The switch is then off and the question is repeated
    // after three seconds, while true or false ends the repetition.
    toggleAllowed.value = allowed === true
    if (allowed === undefined) timers.after(ASK_AGAIN_MS, askForToggle)
  }

  /** The sign-in provider whose logo and main button the page shows. */
  const provider = computed(() => {
    if (face.method === LoginMethod.password || face.method === LoginMethod.sms) return 'app'
    if (face.method === LoginMethod.apple && available.apple) return 'apple'
    return face.method === LoginMethod.huawei && available.huawei ? 'huawei' : 'wechat'
  })

  function formProblem() {
    if (face.method === LoginMethod.password) return passwordFormProblem(form.phone, form.password)
    return face.method === LoginMethod.sms ? smsFormProblem(form.phone, form.code) : ''
  }

  async function askConsent() {
    consent.value = await confirm({ title: '温馨提示', content: '请您确认查看并同意《用户服务协议》和《隐私政策》' })
  }

  function signIn() {
    if (face.method === LoginMethod.password) return signInWithPassword(form.phone, form.password)
    if (face.method === LoginMethod.sms) return signInWithSms(form.phone, form.code)
    if (face.method === LoginMethod.apple) return signInWithApple()
    // Follows `provider` rather than the method: with `loginType` 6 on Android, Huawei is not
    // available, `provider` is 'wechat' and the WeChat sign-in runs.
    return provider.value === 'huawei' ? signInWithHuawei() : signInWithWechat({ binding: Boolean(face.binding) })
  }

  async function submitLogin() {
    const problem = formProblem()
    if (problem) return toast(problem)
    // Agreeing only sets `consent`. This submit ends here either way, and the user has to submit
    // again.
    if (!consent.value) return askConsent()

    const user = await signIn()
    if (!user) return
    // A password proves an account, but binds nothing to the signed-in one.
    const binding = face.method !== LoginMethod.password
    // An ordinary login follows when no binding was asked for, or when an account is stored that
    // the answer does not extend. A binding without any stored account goes on to
    // `completeBinding`.
    if (!face.binding || (storage.get('userinfo') && !userToExtend(user, { binding }))) {
      // The pages beneath are the last account's. The pharmacy selection leads away from them, once it listens.
      isBinding.value = false
      // Compared with the account in storage before `completeLogin` runs. `binding` is false here
      // because the answer is now treated as a plain sign-in.
      isStranger.value = Boolean(storage.get('userinfo')) && !userToExtend(user, { binding: false })
      isLeaving.value = true
      // Vue renders the changed flags only in its next flush. Without this wait, `completeLogin`
      // would start before anything that the page shows because of them exists.
      await nextTick()
      return completeLogin(user, face)
    }
    completeBinding(user, face.binding, face)
    await page.now(() => returnAfterBinding('绑定成功', query.return))
  }

  return reactive({
    face,
    form,
    consent,
    isBinding,
    isStranger,
    isLeaving,
    provider,
    otherMethods: computed(() => otherMethods(face, available)),
    canSwitchMode: computed(() => toggleAllowed.value && !(face.binding === 'wechat' && wasService)),
    // The new fields are copied into `face`, since the computed values and `signIn` depend on that
    // very object.
    switchMode: () => void Object.assign(face, withOtherMode(face, os)),
    submit: () => busy.run(submitLogin),
    leave: page.now,
  })
}
