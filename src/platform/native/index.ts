/*
 * Joins four native services into one object, which the `Device` type checks for completeness.
 */
import type { Device } from '../device/Device'
import { clipboard } from '../uniClipboard'
import { permissions } from './permissions'
import { system } from './system'
import { wechat } from './wechat'

export const implementation: Device = {
  clipboard,
  permissions,
  system,
  wechat,
}
