import type { Device } from '@/platform/device/Device'
import { clipboard } from './clipboard'
import { permissions } from './permissions'
import { system } from './system'
import { wechat } from './wechat'

export const implementation: Device = {
  clipboard,
  permissions,
  system,
  wechat,
}
