import type { ClipboardService } from './clipboard'
import type { PermissionService } from './permissions'
import type { SystemService } from './system'
import type { WechatService } from './wechat'

/** Everything that differs between a phone, a browser and the sandbox. A failed call rejects with a `DeviceError`. */
export interface Device {
  clipboard: ClipboardService
  permissions: PermissionService
  system: SystemService
  wechat: WechatService
}
