import { ignore } from '@/utils/async'
import { asRecord, asText, firstText } from '@/utils/loose'
import { callUni } from '../callUni'
import type { RuntimeService } from '../device/runtime'
import { refuseOnHarmony, system } from './system'
import { unlessRefused } from './unlessRefused'

declare global {
  interface Plus {
    globalEvent: { addEventListener(event: 'newintent', listener: () => void): void }
  }
}

export const runtime: RuntimeService = {
  // HarmonyOS calls itself "harmonyos"; the server knows it by its short name.
  platform: () => uni.getSystemInfoSync().platform.replace('harmonyos', 'harmony'),

  takeWakeArguments() {
    const { appScheme, appLink } = asRecord(uni.getEnterOptionsSync())
    // HarmonyOS names the scheme link in the enter options; its launch arguments are a record of the runtime's own.
    if (system.os() === 'harmony') return { launchArguments: asText(appScheme), appLink: asText(appLink) }
    const launchArguments = asText(plus.runtime.arguments)
    // Where they cannot be changed, an assignment would throw, and no link would be followed.
    Reflect.set(plus.runtime, 'arguments', '')
    return { launchArguments, appLink: asText(appLink) }
  },

  onLinkTap(listener) {
    if (system.os() !== 'harmony') plus.globalEvent.addEventListener('newintent', listener)
  },

  async version() {
    if (system.os() === 'harmony') {
      const info = await callUni<UniApp.GetSystemInfoResult>((callbacks) => uni.getSystemInfo(callbacks))
      return { version: asText(info.appVersion), versionCode: firstText(info.appVersionCode, info.appWgtVersion) }
    }
    const { appid } = plus.runtime
    if (!appid) return { version: '', versionCode: '' }
    const info = await callUni<PlusRuntimeWidgetInfo>(({ success }) => plus.runtime.getProperty(appid, success))
    return { version: asText(info.version), versionCode: asText(info.versionCode) }
  },

  async install(filePath) {
    refuseOnHarmony('应用内安装')
    await callUni(({ success, fail }) => plus.runtime.install(filePath, { force: true }, success, fail))
  },

  lockPortrait() {
    if (system.os() !== 'harmony') plus.screen.lockOrientation('portrait-primary')
  },

  restart: () => plus.runtime.restart(),

  // The system calls back only when it could not open the link, so that is not waited for.
  async openStore(url) {
    refuseOnHarmony('跳转，请到应用市场搜索并更新')
    if (system.os() === 'ios') plus.runtime.launchApplication({ action: url }, ignore)
    else plus.runtime.openURL(url)
  },

  async openLink(url) {
    refuseOnHarmony('打开其他应用')
    await unlessRefused((fail) => plus.runtime.openURL(url, fail))
  },
}
