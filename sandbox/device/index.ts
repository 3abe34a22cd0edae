/*
 * Gathers the services beside it, plus three taken from the platform's own modules, into one
 * object that satisfies `Device`. The imports without a name are run for their side effects, as
 * `owner`, `nativeVideo` and `smsBanner` show: dropping one raises no type error, yet its
 * behaviour would be gone.
 */
import type { Device } from '@/platform/device/Device'
import { agentConsole } from '@/platform/web/agentConsole'
import { album } from './album'
import { webView } from '@/platform/web/webView'
import { im } from '@/platform/im/service'
import './callWindow'
import { clipboard } from './clipboard'
import './nativeVideo'
import './owner'
import { documents } from './documents'
import { merchantTransfer } from './merchantTransfer'
import { oauth } from './oauth'
import { payment } from './payment'
import { permissions } from './permissions'
import { shareSheet } from './shareSheet'
import './smsBanner'
import { push } from './push'
import { pusher } from './pusher'
import { runtime } from './runtime'
import { scanner } from './scanner'
import { system } from './system'
import { wechat } from './wechat'

export const implementation: Device = {
  agentConsole,
  album,
  clipboard,
  documents,
  im,
  merchantTransfer,
  oauth,
  payment,
  permissions,
  shareSheet,
  push,
  pusher,
  runtime,
  scanner,
  system,
  webView,
  wechat,
}
