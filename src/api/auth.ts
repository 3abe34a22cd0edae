import { entry, signed } from './entry'
import type { Captcha, CaptchaAnswer, ExternalSignIn, SmsCodeRequest, SmsSignIn } from './types/auth'
import type { Id, NoParams } from './types/common'
import type { LegalContentNode } from './types/legal'
import type { UserRecord } from './types/user'

/** Signing in and out, with the SMS codes and captchas that guard it. */
export const authApi = {
  loginDisplay: entry<NoParams, { display?: boolean }>({ method: 'get', url: '/api/v1/mp/user/login_display' }),

  getPrivacyPolicyAndUserAgreement: entry<{ type: number; app_name: string }, LegalContentNode[]>({
    method: 'get',
    url: '/api/v1/mp/user/privacy_policy',
  }),

  getSmsCode: entry<SmsCodeRequest, { id?: Id }>({ method: 'get', url: '/api/v1/mp/user/sms_code' }),

  verifyCode: entry<SmsSignIn, UserRecord>({ method: 'post', url: '/api/v1/mp/user/verify_code' }),

  verifyCode2: entry<SmsSignIn, UserRecord>({ method: 'post', url: '/api/v1/mp/user/market/verify_code' }),

  getCaptchaV2: entry<NoParams, Captcha>({ method: 'get', url: '/api/v1/admin/captcha/digital' }),

  postCaptchaV2: entry<CaptchaAnswer, { id?: Id }>({ method: 'post', url: '/api/v1/admin/captcha/digital' }),

  appUserLogin: entry<{ code: string }, UserRecord>({ method: 'post', url: '/api/v1/mp/user/login', isAuth: true }),

  userLogin: entry({ method: 'post', url: '/api/v1/mp/user/login' }),

  appUserPwdLogin: entry({ method: 'post', url: '/api/v1/mp/user/password/login', isAuth: true }),

  appUserPwdLogin2: entry<{ phone: string; password: string }, UserRecord>({
    method: 'post',
    url: '/api/v1/mp/user/market/password/login',
    isAuth: true,
  }),

  appPerceivedLogin: entry({ method: 'post', url: '/api/v1/mp/user/perceived/login', isAuth: true }),

  appHuaweiLogin: entry({ method: 'post', url: '/api/v1/mp/user/huawei/login', isAuth: true }),

  externalLogin: entry<ExternalSignIn, UserRecord>({ method: 'post', url: '/api/v1/mp/user/external/login' }),

  oaWebLogin: entry({ method: 'post', url: '/api/v1/mp/user/oa/login', isAuth: true }),

  getOaAuth: entry({ method: 'get', url: '/api/v1/mp/user/oa_auth/info', isAuth: true, reload: true }),

  userWxLogin: entry<{ student_id: Id }, UserRecord>({
    method: 'post',
    url: '/api/v1/mp/user/login/student',
    isAuth: true,
  }),

  applogin: entry({ method: 'post', url: '/api/v1/mp/user/admin/login' }),

  adminlogin: entry({ method: 'post', url: '/api/v1/mp/user/admin/login' }),

  userLogout: signed<NoParams>('post /api/v1/mp/user/logout'),

  // Paths not confirmed with the server yet.
  captcha: entry({ method: 'get', url: '/api/v1/admin/captcha' }),

  verifyCaptcha: entry({ method: 'post', url: '/api/v1/admin/captcha' }),
}
