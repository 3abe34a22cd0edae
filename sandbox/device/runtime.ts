import type { RuntimeService, WakeArguments } from '@/platform/device/runtime'
import { versionCode, versionName } from '../../src/manifest.json'
import { handOver } from './sheet'
import { system } from './system'

const VERSION_KEY = 'sandbox-app-version'

const openedWith: WakeArguments = { launchArguments: '', appLink: '' }

/** A web link reaches the app as an app link, anything else as launch arguments. */
export function setWakeLink(link: string) {
  openedWith[/^https?:/i.test(link) ? 'appLink' : 'launchArguments'] = link
}

export const runtime: RuntimeService = {
  platform: () => system.os(),
  wakeArguments: () => ({ ...openedWith }),
  version: async () => ({
    version: sessionStorage.getItem(VERSION_KEY) ?? versionName,
    versionCode: String(versionCode),
  }),

  // A package of the sandbox holds nothing but its version name.
  async install(filePath) {
    const version = await (await fetch(filePath)).text()
    await handOver('runtime.install', '安装更新', { version })
    sessionStorage.setItem(VERSION_KEY, version)
  },

  lockPortrait() {},

  restart() {
    history.replaceState(null, '', '/')
    location.reload()
  },

  async openLink(url) {
    await handOver('runtime.openLink', '打开其他应用', { url })
  },

  async openStore(url) {
    await handOver('runtime.openStore', '打开应用商店', { url })
  },
}
