import { sleep } from '@/utils/async'
import { callUni } from '../callUni'
import { compressPicture } from '../compressPicture'
import { DeviceError } from '../device/DeviceError'
import type { MiniProgramPage, WechatService } from '../device/wechat'
import { askWechat } from './askWechat'
import { refuseOnHarmony, system } from './system'

const RELEASED_VERSION = 0
const PREVIEW_VERSION = 2
const REFUSAL_WAIT_MS = 1000
/** 100 kB in the base64 form in which it is handed over. */
const HARMONY_PICTURE_BYTES = 76_800
const WEB_PAGE = 0
const IMAGE = 2
const MINI_PROGRAM = 5
// The framework's types list only the scopes of mini programs.
const USER_INFO_SCOPE = 'snsapi_userinfo' as UniApp.LoginOptions['scopes']

/** WeChat takes a page's path only without a leading "/". */
const withBarePath = ({ id, path, webUrl = '' }: MiniProgramPage) => ({ id, path: path.replace(/^\/+/, ''), webUrl })

async function shareToChat(content: Omit<UniApp.ShareOptions, 'provider'>) {
  await callUni((callbacks) => uni.share({ provider: 'weixin', scene: 'WXSceneSession', ...content, ...callbacks }))
}

/** On HarmonyOS WeChat takes no large picture. The quality goes down before the size, to keep a code readable. */
async function shrinkForHarmony(src: string) {
  for (const [quality, maxWidth] of [
    [70, 750],
    [45, 750],
    [45, 540],
    [30, 420],
  ] as const) {
    const { path, size } = await compressPicture(src, quality, maxWidth)
    if (size <= HARMONY_PICTURE_BYTES) return path
  }
  throw new DeviceError('图片过大，请保存后再分享')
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
    callUni<{ code: string }>(({ success, fail }) => {
      const login = { provider: 'weixin', scopes: USER_INFO_SCOPE, onlyAuthorize: true } as const
      const ask = () => callUni<{ code: string }>((callbacks) => uni.login({ ...login, ...callbacks }))
      return askWechat(ask, () => fail('login:fail cancel')).then(success, fail)
    }),

  shareMiniProgram: ({ title, imageUrl, preview, ...page }) =>
    shareToChat({
      type: MINI_PROGRAM,
      title,
      imageUrl,
      miniProgram: { ...withBarePath(page), type: preview ? PREVIEW_VERSION : RELEASED_VERSION },
    }),

  shareWebPage: ({ link, title, description, imageUrl }) =>
    shareToChat({ type: WEB_PAGE, href: link, title, summary: description, imageUrl }),

  async shareImage(filePath) {
    await shareToChat({
      type: IMAGE,
      imageUrl: system.os() === 'harmony' ? await shrinkForHarmony(filePath) : filePath,
    })
  },

  async launchMiniProgram(page) {
    refuseOnHarmony('打开微信小程序')
    const service = await findShareService()
    const launch = callUni(({ success, fail }) =>
      service.launchMiniProgram({ ...withBarePath(page), type: RELEASED_VERSION }, success, fail),
    )
    // A refusal comes at once, but success only if the mini program hands control back.
    await Promise.race([launch, sleep(REFUSAL_WAIT_MS)])
  },
}
