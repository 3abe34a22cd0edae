/*
 * Plays WeChat's sign-in, sharing and mini programs with sheets, so each call settles as the user
 * decides there.
 */
import { DeviceError } from '@/platform/device/DeviceError'
import type { WechatService } from '@/platform/device/wechat'
import { isOrderPage, runMiniProgram } from './miniProgram'
import { authorizeAs } from './oauth'
import { handOver } from './sheet'

export const wechat: WechatService = {
  isInstalled: () => !sessionStorage.getItem('sandbox-no-wechat'),

  authorize: async () => ({ code: await authorizeAs('wechat.authorize', '微信授权', '微信账号') }),

  async shareMiniProgram(card) {
    await handOver('wechat.shareMiniProgram', card, {
      title: '分享小程序到微信',
      says: `把小程序卡片“${card.title}”发给微信好友。`,
    })
  },

  async shareWebPage(card) {
    await handOver('wechat.shareWebPage', card, {
      title: '分享网页到微信',
      says: `把链接“${card.title}”发给微信好友。`,
    })
  },

  async shareImage(filePath) {
    await handOver(
      'wechat.shareImage',
      { filePath },
      { title: '分享图片到微信', says: '把这张图片发给微信好友。', picture: filePath },
    )
  },

  async launchMiniProgram(page) {
    // Checked before the sheet opens, so without WeChat the call is neither shown nor recorded.
    if (!wechat.isInstalled()) throw new DeviceError('您尚未安装微信', 'no-wechat')
    const says = isOrderPage(page.path)
      ? '离开栖禾健康，到微信小程序里支付订单。'
      : '离开栖禾健康，到微信小程序里继续。'
    await handOver('wechat.launchMiniProgram', page, { title: '打开微信小程序', says })
    // Runs only after “成功”. It returns at once, so the launch resolves while an order's payment
    // may still be open in the background; for other pages it does nothing.
    runMiniProgram(page.path)
  },
}
