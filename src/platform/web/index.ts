/*
 * Gathers the browser's answer to each device service into one object. Services without a browser
 * counterpart are present too and refuse when called, so callers need not test whether a member
 * exists. The clipboard and `im` come from outside this folder.
 */
import type { Device } from '../device/Device'
import { clipboard } from '../uniClipboard'
import { agentConsole } from './agentConsole'
import { album } from './album'
import { im } from '../im/service'
import { documents } from './documents'
import { merchantTransfer } from './merchantTransfer'
import { oauth } from './oauth'
import { payment } from './payment'
import { permissions } from './permissions'
import { shareSheet } from './shareSheet'
import { push } from './push'
import { pusher } from './pusher'
import { runtime } from './runtime'
import { scanner } from './scanner'
import { system } from './system'
import { webView } from './webView'
import { wechat } from './wechat'

/**
 * The `Device` type makes a service that is left out here a compile error.
 */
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
