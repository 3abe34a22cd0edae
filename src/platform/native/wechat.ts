import { sleep } from '@/utils/async'
import { callUni } from '../callUni'
import { DeviceError } from '../device/DeviceError'
import type { WechatService } from '../device/wechat'
import { system } from './system'

const RELEASED_VERSION = 0
const REFUSAL_WAIT_MS = 1000
const WEB_PAGE = 0
const IMAGE = 2
const MINI_PROGRAM = 5
// The framework's types list only the scopes of mini programs.
const USER_INFO_SCOPE = 'snsapi_userinfo' as UniApp.LoginOptions['scopes']

async function shareToChat(content: Omit<UniApp.ShareOptions, 'provider'>) {
  await callUni((callbacks) => uni.share({ provider: 'weixin', scene: 'WXSceneSession', ...content, ...callbacks }))
}

/** The platform's types leave out the callbacks. */
interface WechatShareService extends PlusShareShareService {
  launchMiniProgram(options: PlusShareWeixinMiniProgramOptions, ...callbacks: ((result: unknown) => void)[]): void
}

async function findShareService(): Promise<WechatShareService> {
  const services = await callUni<PlusShareShareService[]>(({ success, fail }) =>
    plus.share.getServices(success, fail),
  ).catch(({ message }: DeviceError) => Promise.reject(new DeviceError(message, 'no-share-services')))
  const service = services.find(({ id }) => String(id) === 'weixin')
  if (!service) throw new DeviceError('您尚未安装微信', 'no-wechat')
  return service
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

  shareWebPage: ({ link, title, description, imageUrl }) =>
    shareToChat({ type: WEB_PAGE, href: link, title, summary: description, imageUrl }),

  shareImage: (imageUrl) => shareToChat({ type: IMAGE, imageUrl }),

  async launchMiniProgram(page) {
    const service = await findShareService()
    const launch = callUni(({ success, fail }) =>
      service.launchMiniProgram({ ...page, type: RELEASED_VERSION }, success, fail),
    )
    // A refusal comes at once, but success only if the mini program hands control back.
    await Promise.race([launch, sleep(REFUSAL_WAIT_MS)])
  },
}
