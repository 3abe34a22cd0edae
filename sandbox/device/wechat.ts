import { DeviceError } from '@/platform/device/DeviceError'
import type { WechatService } from '@/platform/device/wechat'
import { runMiniProgram } from './miniProgram'
import { authorizeAs } from './oauth'
import { handOver } from './sheet'

export const wechat: WechatService = {
  isInstalled: () => !sessionStorage.getItem('sandbox-no-wechat'),

  authorize: async () => ({ code: await authorizeAs('wechat.authorize', '微信授权', '微信账号') }),

  async shareMiniProgram(card) {
    await handOver('wechat.shareMiniProgram', '分享小程序到微信', card)
  },

  async shareWebPage(card) {
    await handOver('wechat.shareWebPage', '分享网页到微信', card)
  },

  async shareImage(filePath) {
    await handOver('wechat.shareImage', '分享图片到微信', { filePath }, { picture: filePath })
  },

  async launchMiniProgram(page) {
    if (!wechat.isInstalled()) throw new DeviceError('您尚未安装微信', 'no-wechat')
    await handOver('wechat.launchMiniProgram', '打开微信小程序', page)
    runMiniProgram(page.path)
  },
}
