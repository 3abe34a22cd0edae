import { device } from './device'
import { DeviceError } from './device/DeviceError'
import { alert } from './feedback'

/** Asks WeChat for an authorization code. A failure is shown here, unlike a cancel; the caller only stops. */
export async function wechatAuthLogin() {
  try {
    return await device.wechat.authorize()
  } catch (error) {
    const { cancelled, message, code } = DeviceError.from(error)
    if (!cancelled) void alert({ content: JSON.stringify({ errMsg: message, code }) })
    throw error
  }
}
