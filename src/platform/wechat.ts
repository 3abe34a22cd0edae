import { device } from './device'
import { DeviceError } from './device/DeviceError'
import { alert } from './feedback'

/** Asks WeChat for an authorization code. A failure is shown here; the caller only stops its sign-in. */
export async function wechatAuthLogin() {
  try {
    return await device.wechat.authorize()
  } catch (error) {
    const { message, code } = DeviceError.from(error)
    void alert({ content: JSON.stringify({ errMsg: message, code }) })
    throw error
  }
}
