import type { Os } from '@/platform/device/system'
import type { Identity } from '../userRecords'

/** The values are those of the query key `loginType`. */
export const LoginMethod = { wechat: 0, password: 1, sms: 2, apple: 5, huawei: 6 } as const
export type LoginMethod = (typeof LoginMethod)[keyof typeof LoginMethod]

/** What the login page is showing. */
export interface LoginFace {
  /** What is being bound to the signed-in account; nothing for a sign-in. */
  binding?: Identity
  /** Customer-service mode, in which staff sign in. */
  service: boolean
  method: LoginMethod
}

const FIRST_IOS_WITH_APPLE_SIGN_IN = 13

export function supportsAppleSignIn(os: Os, version: string) {
  const major = (/ios\s*(\d+)/i.exec(version) ?? /(\d+)/.exec(version))?.[1]
  return os === 'ios' && Number(major) >= FIRST_IOS_WITH_APPLE_SIGN_IN
}

function bindingOf(act?: string) {
  if (act === 'bind-wx') return 'wechat'
  return act === 'bind-phone' ? 'phone' : undefined
}

function leadingMethod(service: boolean, os: Os) {
  if (service) return LoginMethod.sms
  return os === 'harmony' ? LoginMethod.huawei : LoginMethod.wechat
}

export function openingFace(query: { act?: string; loginType?: string }, os: Os, wasService: boolean): LoginFace {
  const binding = bindingOf(query.act)
  if (query.loginType) {
    const asked = Object.values(LoginMethod).find((method) => method === Number(query.loginType))
    return { binding, service: false, method: asked ?? LoginMethod.wechat }
  }
  if (binding) return { binding, service: false, method: binding === 'phone' ? LoginMethod.sms : LoginMethod.wechat }

  const service = wasService || os === 'ios'
  return { service, method: leadingMethod(service, os) }
}

export function withOtherMode({ binding, service, method }: LoginFace, os: Os): LoginFace {
  return { binding, service: !service, method: binding ? method : leadingMethod(!service, os) }
}

/** The sign-in methods offered besides the one that the page shows. */
export function otherMethods({ binding, service, method }: LoginFace, phone: { apple: boolean; huawei: boolean }) {
  if (!service && (binding || !(phone.apple || phone.huawei))) return []

  const offered: LoginMethod[] = []
  if (!service) offered.push(LoginMethod.wechat)
  else if (binding !== 'wechat') offered.push(LoginMethod.sms, LoginMethod.password)
  if (phone.huawei) offered.push(LoginMethod.huawei)
  if (phone.apple) offered.push(LoginMethod.apple)
  return offered.filter((other) => other !== method)
}
