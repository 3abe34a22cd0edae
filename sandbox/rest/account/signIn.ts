import type { SmsSignIn } from '@/api/types/auth'
import { maskPhone } from '@/utils/phone'
import { refuse } from '../../core/answers'
import { ask, control } from '../../core/controls'
import { on } from '../../core/rest'
import { defineState } from '../../core/state'
import { redeemSmsCode, sendSmsCode } from '../../seed/account/sms'
import {
  accounts,
  signIn,
  signOut,
  userOf,
  userOfPhone,
  users,
  type Account,
  type User,
} from '../../seed/account/users'

const review = defineState(() => ({ display: true }))

export const setLoginDisplay = control(
  'account/login-display',
  'Allow or hide WeChat sign-in and the message tab on iOS',
  { display: ask('Allowed', false) },
  ({ display }: { display: boolean }) => void (review().display = display),
)

on('loginDisplay', () => review())

on('getSmsCode', ({ params }) => {
  const digits = params.template === 'change_phone' ? 4 : 6
  return { id: sendSmsCode(params.phone, digits).id }
})

/** An unknown number is bound to a signed-in user who has none, and otherwise opens a new account. */
function signInBySms(form: SmsSignIn, viewer?: User) {
  redeemSmsCode(form)
  const known = userOfPhone(form.phone)
  if (known) return signIn(known)

  const newUser = { nick_name: maskPhone(form.phone), head_img_url: '', rolesByPharmacy: {} }
  const user = viewer && !viewer.phone ? viewer : users().insert(newUser)
  const phone_user_id = 100 + user.id
  const answer = signIn(Object.assign(user, { phone: form.phone, phone_user_id }))
  // A binding may be answered with the id of the phone's own account.
  return user === viewer ? { ...answer, id: phone_user_id } : answer
}

on('verifyCode', ({ params, viewer }) => signInBySms(params, viewer))
on('verifyCode2', ({ params, viewer }) => signInBySms(params, viewer))

on('appUserPwdLogin2', ({ params }) => {
  const user = userOfPhone(params.phone)
  return user?.password && user.password === params.password ? signIn(user) : refuse('账号或密码错误')
})

/** The stand-ins of WeChat, Apple and Huawei give the name of a demo account as the authorization code. */
const userOfCode = (code: string) => (Object.hasOwn(accounts, code) ? userOf(code as Account) : refuse('授权已失效'))

on('appUserLogin', ({ params, viewer }) => {
  if (!viewer || viewer.union_id) return signIn(userOfCode(params.code))
  return signIn(Object.assign(viewer, { union_id: `union-${viewer.id}`, wechat_user_id: 200 + viewer.id }))
})

on('externalLogin', ({ params }) => signIn(userOfCode(params.code)))

on('bindWechatUser', () => null)

on('userLogout', ({ headers }) => signOut(headers.authorization?.replace('Bearer ', '')))
