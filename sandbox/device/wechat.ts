import { DeviceError } from '@/platform/device/DeviceError'
import type { WechatService } from '@/platform/device/wechat'
import { handOver } from './sheet'

export const wechat: WechatService = {
  isInstalled: () => !sessionStorage.getItem('sandbox-no-wechat'),

  // The sandbox's server takes the name of a demo account as the authorization code.
  async authorize() {
    const options = ['customer', 'newcomer', 'wechatOnly', 'manager', 'service', 'admin']
    return { code: await handOver('wechat.authorize', '微信授权', {}, { field: { label: '微信账号', options } }) }
  },

  async shareMiniProgram(card) {
    await handOver('wechat.shareMiniProgram', '分享小程序到微信', card)
  },

  async shareImage(filePath) {
    await handOver('wechat.shareImage', '分享图片到微信', { filePath }, { picture: filePath })
  },

  async launchMiniProgram(page) {
    if (!wechat.isInstalled()) throw new DeviceError('您尚未安装微信', 'no-wechat')
    await handOver('wechat.launchMiniProgram', '打开微信小程序', page)
  },
}
