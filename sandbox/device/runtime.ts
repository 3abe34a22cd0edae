import type { RuntimeService, WakeArguments } from '@/platform/device/runtime'
import { versionCode, versionName } from '../../src/manifest.json'
import { handOver } from './sheet'
import { system } from './system'

const VERSION_KEY = 'sandbox-app-version'
const WAKE_LINK_KEY = 'sandbox-wake-link'

const openedWith: WakeArguments = { launchArguments: '', appLink: '' }
let hearTap = () => {}

/** A web link reaches the app as an app link, anything else as launch arguments. */
export function setWakeLink(link: string) {
  openedWith[/^https?:/i.test(link) ? 'appLink' : 'launchArguments'] = link
  hearTap()
}

// /sandbox/enter leaves the link here when the app is to start on one.
setWakeLink(sessionStorage.getItem(WAKE_LINK_KEY) ?? '')
sessionStorage.removeItem(WAKE_LINK_KEY)

function appOpening(url: string) {
  if (url.startsWith('alipays:')) return '打开支付宝'
  return /^https?:/i.test(url) ? `用浏览器打开 ${url.split('/')[2]}` : `由其他应用打开 ${url.split('?')[0]}`
}

export const runtime: RuntimeService = {
  platform: () => system.os(),

  takeWakeArguments() {
    const taken = { ...openedWith }
    openedWith.launchArguments = ''
    return taken
  },

  onLinkTap: (listener) => void (hearTap = listener),
  version: async () => ({
    version: sessionStorage.getItem(VERSION_KEY) ?? versionName,
    versionCode: String(versionCode),
  }),

  // A package of the sandbox holds nothing but its version name.
  async install(filePath) {
    const version = await (await fetch(sessionStorage.getItem(filePath) ?? filePath)).text()
    await handOver('runtime.install', { version }, { title: '安装更新', says: `安装栖禾健康 ${version} 版。` })
    sessionStorage.setItem(VERSION_KEY, version)
  },

  lockPortrait() {},

  restart() {
    history.replaceState(null, '', '/')
    location.reload()
  },

  async openLink(url) {
    await handOver('runtime.openLink', { url }, { title: '打开其他应用', says: `离开栖禾健康，${appOpening(url)}。` })
  },

  async openStore(url) {
    await handOver(
      'runtime.openStore',
      { url },
      { title: '打开应用商店', says: '离开栖禾健康，前往应用商店里的下载页。' },
    )
  },
}
