import type { RuntimeService } from '../device/runtime'
import { unavailable } from './unavailable'

/** A web page is opened by its own address and is always the newest version. */
export const runtime: RuntimeService = {
  platform: () => 'web',
  takeWakeArguments: () => ({ launchArguments: '', appLink: '' }),
  onLinkTap() {},
  version: async () => ({ version: '', versionCode: '' }),
  install: unavailable('安装更新'),
  lockPortrait() {},
  restart: () => location.reload(),
  openLink: unavailable('打开其他应用'),
  openStore: unavailable('打开应用商店'),
}
