import { readSmsCode } from '../../sandbox/seed/account/sms'
import type { App } from './App'

/** Types the number, asks for a code and types the one that arrives. */
export async function enterSmsCode(app: App, phone: string, { field = '手机号', button = '获取验证码' } = {}) {
  await app.fill(field, phone)
  await app.tap(button)
  await app.seesToast('验证码已发送')
  await app.fill('验证码', readSmsCode({ phone }))
}
