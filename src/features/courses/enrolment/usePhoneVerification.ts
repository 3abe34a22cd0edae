/*
 * Signs a user in with a code sent by SMS. `askCaptcha` fetches a captcha, and `sendCode` takes
 * the id of the solved one, closes the dialog and requests the SMS. `signIn` then sends the phone,
 * the code and the remembered id. Signing in and skipping both emit `loginUpdata`, on which
 * listening pages load again.
 */
import { reactive, ref, shallowRef } from 'vue'
import type { Captcha } from '@/api/types/auth'
import type { Id } from '@/api/types/common'
import { apiRequest, tryRequest } from '@/common/request'
import { beginSession } from '@/common/session'
import { useBusy } from '@/composables/useBusy'
import { useSmsCode } from '@/composables/useSmsCode'
import { useSubmit } from '@/composables/useSubmit'
import { phoneProblem } from '@/features/account/session/credentials'
import { attemptSignIn } from '@/features/account/session/signIn'
import { emit } from '@/platform/events'
import { toast } from '@/platform/feedback'
import { goBackOrHome } from '@/platform/navigation'
import { failureText } from '@/utils/failure'

/** A captcha guards the SMS code, and the code signs the user in. */
export function usePhoneVerification() {
  const phone = ref('')
  const code = ref('')
  /** Set while the captcha's dialog is open. */
  const captcha = shallowRef<Captcha>()
  const sms = useSmsCode({ describeFailure: (error) => failureText(error, '发送验证码失败，请重试') })
  const asking = useBusy()
  const skipping = useBusy()
  let solvedId: Id = ''

  async function askCaptcha() {
    // While the seconds of the last code still count down, a request does nothing, not even fetch
    // a captcha.
    if (sms.secondsLeft) return
    const problem = phoneProblem(phone.value)
    if (problem) return toast(problem)
    const fresh = (await tryRequest('getCaptchaV2'))?.data
    if (fresh) captcha.value = fresh
    else toast('获取验证码失败，请重试')
  }

  function sendCode(captcha_id: Id) {
    captcha.value = undefined
    solvedId = captcha_id
    return sms.send({ phone: phone.value, captcha_id })
  }

  const signIn = useSubmit({
    check: () => !(phone.value && code.value) && '请填写完整信息',
    async send() {
      // The id of the captcha solved here goes first, then the one that `sms` holds, and 0 when
      // there is neither.
      const form = { phone: phone.value, code: code.value, id: solvedId || sms.requestId || 0 }
      const user = await attemptSignIn(() => apiRequest('verifyCode', form), { loading: '登录中...' })
      if (!user) return false
      // The session must begin before the event, because listeners check at once whether the user
      // is signed in.
      beginSession(user, { binding: true })
      return emit('loginUpdata')
    },
  })

  // Back first, so that the page below hears the event.
  const skip = () => skipping.run(() => goBackOrHome().then(() => emit('loginUpdata')))

  return reactive({ phone, code, captcha, sms, requestCode: () => asking.run(askCaptcha), sendCode, signIn, skip })
}
