import type { Id } from './common'

export interface SmsCodeRequest {
  phone: string
  template?: string
  /** The id of a solved captcha. */
  captcha_id?: Id
}

export interface SmsSignIn {
  phone: string
  code: string
  /** The id that `getSmsCode` answered. */
  id?: Id
}

export interface PhoneChange extends SmsSignIn {
  session_key?: string
}

export interface ExternalSignIn {
  type: 'apple' | 'huawei'
  code: string
  client_id: string
}

export interface Captcha {
  image: string
  captcha_id: string
}

export interface CaptchaAnswer {
  captcha_id: string
  answer: string
  phone: string
}

/** Makes the user a trainee of the employee who shared something. */
export interface SharerBinding {
  sharer_id: Id
  pharmacy_id: Id
  period_id: Id
}

export interface AccountInGroup {
  phone_user_id?: Id
  /** Left out when binding, the server answers the account's own group. */
  group_id?: Id | null
}

export interface BoundAccount {
  phone_user_id: Id
  phone?: string
  mobile?: string
  head_img_url?: string
}

export type DeletionStatus = 'pending' | 'cancelled' | 'approved'
