import { validationRules } from '@/utils/validationRules'

// Each check gives what to tell the user, or "" when all is well.

export function phoneProblem(phone: string) {
  if (!phone) return '请输入手机号'
  return validationRules.phone.validate(phone) ? '' : '手机号格式不正确'
}

export const smsFormProblem = (phone: string, code: string) => phoneProblem(phone) || (code ? '' : '请输入验证码')

export const passwordFormProblem = (phone: string, password: string) =>
  phoneProblem(phone) || (password ? '' : '请输入密码')
