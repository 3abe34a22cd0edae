import type { Device } from '@/platform/device/Device'
import { album } from './album'
import { clipboard } from './clipboard'
import { permissions } from './permissions'
import { shareSheet } from './shareSheet'
import './smsBanner'
import { system } from './system'
import { wechat } from './wechat'

export const implementation: Device = {
  album,
  clipboard,
  permissions,
  shareSheet,
  system,
  wechat,
}
