/*
 * Turns a password, an SMS code or a grant from Apple, Huawei or WeChat into a user record.
 * Password and SMS go straight to the server, while Apple and Huawei first get a code from the
 * device and then exchange it at a shared endpoint. WeChat has a request of its own and also
 * serves bindings.
 */
import type { ExternalSignIn } from '@/api/types/auth'
import { apiRequest, tryRequest } from '@/common/request'
import { settings } from '@/common/settings'
import { device } from '@/platform/device'
import { toast } from '@/platform/feedback'
import { wechatAuthLogin } from '@/platform/wechat'
import { ignore } from '@/utils/async'
import { attemptSignIn, checkWechatInstalled, reasonOf, SIGN_IN_FAILED } from '../signIn'

// Every sign-in method shows its own outcome, and resolves with the user record only if the server accepted it.

export const signInWithPassword = (phone: string, password: string) =>
  attemptSignIn(() => apiRequest('appUserPwdLogin2', { phone, password }))

/**
 * Each `cj_` is cut out of the code, so 'cj_1234' is sent as '1234'.
 */
export const signInWithSms = (phone: string, code: string) =>
  attemptSignIn(() => apiRequest('verifyCode2', { phone, code: code.replace(/cj_/g, '') }))

/**
 * Returns undefined, so a caller can show the reason and end without a user in one statement.
 */
function giveUp(reason: string): undefined {
  toast(reason)
}

const exchangeCode = (grant: ExternalSignIn, failure: string) =>
  attemptSignIn(() => apiRequest('externalLogin', grant), { failure })

export async function signInWithApple() {
  const providers = await device.oauth.providers().catch(ignore)
  if (!providers?.includes('apple')) return giveUp('当前环境不支持苹果登录')

  const code = await device.oauth
    .authorizeWithApple()
    .catch((error: unknown) => giveUp(reasonOf(error) || '苹果登录取消或失败'))
  // Undefined means that `giveUp` has already shown the reason. An empty code has not been
  // reported yet and gets its own message below.
  if (code === undefined) return undefined
  if (!code) return giveUp('未获取到授权码')
  return exchangeCode({ type: 'apple', code, client_id: settings.appleClientId }, '苹果登录失败')
}

export async function signInWithHuawei() {
  const code = await device.oauth.authorizeWithHuawei().catch(ignore)
  if (!code) return giveUp(SIGN_IN_FAILED)
  return exchangeCode({ type: 'huawei', code, client_id: settings.huaweiClientId }, '华为登录失败，请重试')
}

export async function signInWithWechat({ binding }: { binding: boolean }) {
  if (!checkWechatInstalled()) return undefined
  const providers = await device.oauth.providers().catch(ignore)
  if (!providers) return undefined
  if (!providers.includes('weixin')) return giveUp('当前环境不支持微信登录')

  const grant = await wechatAuthLogin().catch(ignore)
  const answer = grant && (await tryRequest('appUserLogin', { code: grant.code }))
  if (!answer) return undefined
  if (!answer.data) return giveUp(SIGN_IN_FAILED)
  // A binding gets no toast here, because the login page passes '绑定成功' to `returnAfterBinding`.
  if (!binding) toast('登录成功', { mask: true })
  return answer.data
}
