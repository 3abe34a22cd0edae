import { callUni } from '../callUni'
import { DeviceError } from '../device/DeviceError'
import type { WechatService } from '../device/wechat'
import { system } from './system'

const RELEASED_VERSION = 0
const IMAGE = 2
const MINI_PROGRAM = 5
// The framework's types list only the scopes of mini programs.
const USER_INFO_SCOPE = 'snsapi_userinfo' as UniApp.LoginOptions['scopes']

async function shareToChat(content: Omit<UniApp.ShareOptions, 'provider'>) {
  await callUni((callbacks) => uni.share({ provider: 'weixin', scene: 'WXSceneSession', ...content, ...callbacks }))
}

export const wechat: WechatService = {
  isInstalled() {
    // HarmonyOS has no way to ask; there a missing WeChat shows as a failed authorization.
    if (system.os() === 'harmony') return true
    return Boolean(plus.runtime.isApplicationExist({ pname: 'com.tencent.mm', action: 'weixin://' }))
  },

  authorize: () =>
    callUni<{ code: string }>((callbacks) =>
      uni.login({ provider: 'weixin', scopes: USER_INFO_SCOPE, onlyAuthorize: true, ...callbacks }),
    ),

  shareMiniProgram: ({ id, path, webUrl = '', title, imageUrl }) =>
    shareToChat({ type: MINI_PROGRAM, title, imageUrl, miniProgram: { id, path, webUrl, type: RELEASED_VERSION } }),

  shareImage: (imageUrl) => shareToChat({ type: IMAGE, imageUrl }),

  async launchMiniProgram(page) {
    const services = await callUni<PlusShareShareService[]>(({ success, fail }) =>
      plus.share.getServices(success, fail),
    )
    const service = services.find(({ id }) => String(id) === 'weixin')
    if (!service) throw new DeviceError('您尚未安装微信', 'no-wechat')
    // The success callback fires only if the mini program hands control back, so it is not waited for.
    service.launchMiniProgram({ ...page, type: RELEASED_VERSION })
  },
}
