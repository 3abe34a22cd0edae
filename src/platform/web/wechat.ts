/*
 * Reports WeChat as not installed and rejects each action with an `unavailable` `DeviceError` that
 * names the service.
 */
import type { WechatService } from '../device/wechat'
import { unavailable } from './unavailable'

export const wechat: WechatService = {
  isInstalled: () => false,
  authorize: unavailable('微信登录'),
  shareMiniProgram: unavailable('微信分享'),
  shareWebPage: unavailable('微信分享'),
  shareImage: unavailable('微信分享'),
  launchMiniProgram: unavailable('打开小程序'),
}
